namespace Quenvar.Relay;

/// <summary>A participant of a relay room: a fighter or a spectator.</summary>
/// <param name="Rules">A hash of the rules of the participant's game.</param>
public readonly record struct RelayActor(int Number, bool IsObserver, int Rules);

/// <summary>
/// The connection to the other participants of a match. Everything arrives inside <see cref="Service"/>, on the caller's thread. Offline, a
/// room is open at once and holds nobody else; all the rest stays the same.
/// </summary>
public interface IRelayClient
{
    bool Connected { get; }
    bool InRoom { get; }

    bool Offline { get; }

    /// <summary>This client's number in the room, counted from 1 in the order of arrival.</summary>
    int LocalActor { get; }

    /// <summary>The number of the fighter who came first and leads the match.</summary>
    int MasterActor { get; }

    /// <summary>To the relay and back.</summary>
    int RoundTripMs { get; }

    /// <summary>The relay itself has stopped answering, so that nothing can be known about the others.</summary>
    bool IsSilent => false;

    /// <summary>Everybody in the room, in the order in which they came.</summary>
    IReadOnlyList<RelayActor> Actors { get; }

    bool IsMaster => InRoom && LocalActor == MasterActor;
    bool IsObserver => Actors.Any(actor => actor.Number == LocalActor && actor.IsObserver);
    IEnumerable<RelayActor> Fighters => Actors.Where(actor => !actor.IsObserver);

    /// <summary>The other fighter's number; 0 while there is none.</summary>
    int OpponentActor => Fighters.FirstOrDefault(actor => actor.Number != LocalActor).Number;

    /// <summary>
    /// Whether the fighters and this client play by the same rules. A fight between games with different rules would diverge.
    /// </summary>
    bool HasSameRules =>
        Actors.Where(actor => !actor.IsObserver || actor.Number == LocalActor).Select(actor => actor.Rules).Distinct().Count() <= 1;

    /// <summary>Whether all fighters that a battle needs are present.</summary>
    bool IsRoomFullForBattle => InRoom && Fighters.Count() == (Offline ? 1 : 2);

    /// <summary>An event of another actor: its code, its content and who raised it.</summary>
    event Action<byte, object?, int>? Received;

    /// <summary>Sends an event to the others, in the next <see cref="Service"/>.</summary>
    /// <param name="content">Nothing, an int, an int[], a string or a byte[].</param>
    /// <param name="reliable">Arrives for certain, and in order.</param>
    /// <param name="targets">None for all others.</param>
    /// <param name="cache">Also sent to participants who join later.</param>
    void Raise(byte code, object? content = null, bool reliable = true, int[]? targets = null, bool cache = false);

    /// <summary>Sends what was raised and hands out what has arrived.</summary>
    void Service();
}
