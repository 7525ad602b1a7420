namespace Quenvar.Relay;

/// <summary>Somebody in a relay room: a fighter, or a spectator who only watches.</summary>
/// <param name="Rules">A hash of the rules by which his game plays.</param>
public readonly record struct RelayActor(int Number, bool IsObserver, int Rules);

/// <summary>
/// The way to the others of a match. Everything arrives inside <see cref="Service"/>, on the caller's thread. Offline, a
/// room is open at once and holds nobody else; all the rest stays the same.
/// </summary>
public interface IRelayClient
{
    bool Connected { get; }
    bool InRoom { get; }

    bool Offline { get; }

    /// <summary>Counts from 1 in each room, in the order in which they came.</summary>
    int LocalActor { get; }

    /// <summary>The fighter who came first; he leads the match.</summary>
    int MasterActor { get; }

    /// <summary>To the relay and back.</summary>
    int RoundTripMs { get; }

    /// <summary>Everybody in the room, in the order in which they came.</summary>
    IReadOnlyList<RelayActor> Actors { get; }

    bool IsMaster => InRoom && LocalActor == MasterActor;
    bool IsObserver => Actors.Any(actor => actor.Number == LocalActor && actor.IsObserver);
    IEnumerable<RelayActor> Fighters => Actors.Where(actor => !actor.IsObserver);

    /// <summary>The other fighter's number; 0 while there is none.</summary>
    int OpponentActor => Fighters.FirstOrDefault(actor => actor.Number != LocalActor).Number;

    /// <summary>Games with other cards, moves or figures would go apart in the first exchange of blows. Those of other spectators don't count.</summary>
    bool HasSameRules => Actors.Where(actor => !actor.IsObserver || actor.Number == LocalActor).Select(actor => actor.Rules).Distinct().Count() <= 1;

    /// <summary>Everybody is there whom a battle needs.</summary>
    bool IsRoomFullForBattle => InRoom && Fighters.Count() == (Offline ? 1 : 2);

    /// <summary>An event of another actor: its code, its content and who raised it.</summary>
    event Action<byte, object?, int>? Received;

    /// <summary>Tells the others something, in the next <see cref="Service"/>.</summary>
    /// <param name="content">Nothing, an int, an int[], a string or a byte[].</param>
    /// <param name="reliable">Arrives for certain, and in order.</param>
    /// <param name="targets">None for all others.</param>
    /// <param name="cache">Who comes later hears it too.</param>
    void Raise(byte code, object? content = null, bool reliable = true, int[]? targets = null, bool cache = false);

    /// <summary>Sends what was raised and hands out what has arrived.</summary>
    void Service();
}
