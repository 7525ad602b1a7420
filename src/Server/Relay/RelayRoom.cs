using System.Diagnostics;
using Quenvar.Relay;

namespace Quenvar.Lirra.Server;

/// <summary>The room of one match: its guests, and the events that are repeated to guests who join later.</summary>
sealed class RelayRoom
{
    const int MaxActors = 12, MaxRemembered = 64;

    readonly NetworkWriter writer = new();
    readonly List<RelayGuest> guests = [];
    readonly Queue<byte[]> remembered = [];

    /// <summary>The numbers of the fighters who were ready to fight.</summary>
    readonly HashSet<int> ready = [];
    int lastNumber;
    long emptySince = Stopwatch.GetTimestamp();

    /// <summary>Who may still enter, and whether he only watches, by his unused ticket.</summary>
    public Dictionary<string, (string PlayerID, bool IsObserver)> Invitations { get; } = [];

    /// <summary>By player, when he was last heard before he left; null while he is there.</summary>
    public Dictionary<string, DateTime?> Departures { get; } = [];
    public bool IsEmpty => guests.Count == 0;
    public bool HasFightBegun => ready.Count == 2;

    int Master => guests.FirstOrDefault(guest => !guest.Actor.IsObserver)?.Actor.Number ?? 0;

    public TimeSpan GetIdleTime() => IsEmpty ? Stopwatch.GetElapsedTime(emptySince) : TimeSpan.Zero;

    public void Enter(RelayGuest guest, string ticket, int rules)
    {
        if (guests.Count == MaxActors)
        {
            guest.Refuse("The room is full");
            return;
        }
        guest.Room = this;
        Invitations.Remove(ticket, out var invitation);
        (guest.PlayerID, guest.Actor) = (invitation.PlayerID, new(++lastNumber, invitation.IsObserver, rules));
        Departures[guest.PlayerID] = null;
        guests.Add(guest);
        Begin(RelayNotice.Joined);
        writer.WritePackedInt32(lastNumber);
        WriteActors();
        guest.Send(writer.Written);
        foreach (var message in remembered)
            guest.Send(message);
        TellActors(guest);
    }

    public void Leave(RelayGuest guest, DateTime lastHeard)
    {
        Departures[guest.PlayerID] = lastHeard;
        guests.Remove(guest);
        guest.Room = null;
        emptySince = Stopwatch.GetTimestamp();
        if (IsEmpty)
            remembered.Clear();
        TellActors(except: null);
    }

    void TellActors(RelayGuest? except)
    {
        Begin(RelayNotice.Actors);
        WriteActors();
        foreach (var other in guests)
            if (other != except)
                other.Send(writer.Written);
    }

    void WriteActors()
    {
        writer.WritePackedInt32(Master);
        RelayProtocol.Write(writer, [.. guests.Select(guest => guest.Actor)]);
    }

    /// <summary>Passes an event on to the other guests, if the sender's role may raise it.</summary>
    public void Pass(RelayGuest sender, NetworkReader reader, bool isReliable)
    {
        var code = reader.ReadByte();
        var isRemembered = reader.ReadByte() == 1;
        var targets = new int[reader.ReadByte()];
        for (var i = 0; i < targets.Length; i++)
            targets[i] = reader.ReadPackedInt32();
        var content = reader.Read(reader.Left);
        var role = sender.Actor.IsObserver ? RelayRole.Observer : sender.Actor.Number == Master ? RelayRole.Master : RelayRole.Fighter;
        if (content.IsEmpty || !EventCodes.IsAllowed(code, role, (RelayContentKind)content[0], content.Length))
        {
            sender.WarnOnce($"raised event {code}, which is not for him");
            return;
        }
        if (code == EventCodes.Acknowledgement)
            ready.Add(sender.Actor.Number);
        Begin(RelayNotice.Event);
        writer.WriteByte(code);
        writer.WritePackedInt32(sender.Actor.Number);
        writer.Write(content);
        if (isRemembered)
        {
            if (remembered.Count == MaxRemembered)
                remembered.Dequeue();
            remembered.Enqueue(writer.ToArray());
        }
        foreach (var guest in guests)
            if (guest != sender && (targets.Length == 0 || targets.Contains(guest.Actor.Number)) && (guest.TakesEvents || !isReliable))
                guest.Send(writer.Written, isReliable);
    }

    void Begin(RelayNotice notice)
    {
        writer.Reset();
        writer.WriteByte((byte)notice);
    }
}
