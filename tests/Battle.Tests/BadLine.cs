using Quenvar.Relay;

/// <summary>
/// One end of an unreliable connection between two games, with a clock of its own: it loses, delays, repeats and reorders packets.
/// </summary>
sealed class BadLine(int number, int seed) : IRelayClient
{
    readonly Random random = new(seed);
    readonly PriorityQueue<(byte Code, object? Content), double> arriving = new();
    double lastReliable;

    public event Action<byte, object?, int>? Received;

    public BadLine Other { get; set; } = null!;
    public double Now { get; set; }
    public int Lost { get; private set; }

    /// <summary>Nothing gets through any more.</summary>
    public bool IsCut { get; set; }
    public bool Connected => true;
    public bool InRoom => true;
    public bool Offline => false;
    public int LocalActor => number;
    public int MasterActor => 1;
    public int RoundTripMs => 160;
    public IReadOnlyList<RelayActor> Actors => [new(1, false, 0), new(2, false, 0)];

    public void Raise(byte code, object? content, bool reliable, int[]? targets, bool cache)
    {
        // One in five gets lost; reliable events then come late, and all that follow them.
        var isLost = random.Next(5) == 0;
        var arrival = Now + 0.04 + 0.08 * random.NextDouble();
        if (IsCut || isLost && !reliable)
            Lost++;
        else if (reliable)
            Other.arriving.Enqueue((code, content), lastReliable = Math.Max(lastReliable + 0.001, arrival + (isLost ? 0.3 : 0)));
        else
            for (var copies = random.Next(10) == 0 ? 2 : 1; copies > 0; copies--)
                Other.arriving.Enqueue((code, content), arrival + (copies - 1) * random.NextDouble());
    }

    public void Service()
    {
        while (arriving.TryPeek(out var message, out var arrival) && arrival <= Now)
        {
            arriving.Dequeue();
            Received?.Invoke(message.Code, message.Content, Other.LocalActor);
        }
    }
}
