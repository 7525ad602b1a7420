using Quenvar.Relay;

/// <summary>One end of a relay room in which the first actor is the master and the second one watches.</summary>
sealed class RelayLine(int number) : IRelayClient
{
    public RelayLine? Other { get; set; }
    public bool Connected => true;
    public bool InRoom => true;
    public bool Offline => false;
    public int LocalActor => number;
    public int MasterActor => 1;
    public int RoundTripMs { get; set; } = 1;
    public IReadOnlyList<RelayActor> Actors => [new(1, false, 0), new(2, true, 0)];
    public event Action<byte, object?, int>? Received;

    public void Raise(byte code, object? content, bool reliable, int[]? targets, bool cache) =>
        Other!.Received?.Invoke(code, content, number);

    public void Service() { }
}
