namespace Quenvar.Lirra.Server;

/// <summary>The events of one kind: those whose end is still to be handled, and those whose end was handled.</summary>
[Stored("event_ends")]
sealed class EventEnds
{
    [JsonPropertyName("pending")] public Dictionary<string, DateTime> Pending { get; init; } = [];
    [JsonPropertyName("handled")] public HashSet<string> Handled { get; init; } = [];

    public IReadOnlyList<string> TakeEnded(IEnumerable<(string ID, DateTime End)> events, DateTime now)
    {
        foreach (var (id, end) in events.Where(known => !Handled.Contains(known.ID)))
            Pending[id] = end;
        string[] ended =
            [.. Pending.Where(pending => pending.Value <= now).OrderBy(pending => pending.Value).Select(pending => pending.Key)];
        foreach (var id in ended)
            Pending.Remove(id);
        Handled.UnionWith(ended);
        return ended;
    }
}
