namespace Quenvar.Lirra.Server;

/// <summary>
/// The rules of a feature that run without a request of its own. The server finds these classes by reflection and keeps one object of each.
/// State belongs in documents: a field does not roll back with a refused action.
/// </summary>
abstract class ServerFeature : ServerRules
{
    /// <summary>Runs at each start of the server, before any action that may need the feature.</summary>
    public virtual void Start() { }

    /// <summary>Runs about once a second, in a transaction of its own. Compare stored times with the clock; never count ticks.</summary>
    public virtual void Tick() { }

    /// <summary>The last tick did only a part of a long job. The next one follows as soon as the waiting requests are answered.</summary>
    public virtual bool IsBehind => false;

    /// <summary>Runs for an account's first action of a day, once however many days have passed, and never twice for one day.</summary>
    public virtual void BeginDay(Account player) { }

    /// <summary>Brings an account to the present: at sign-in and before each of its actions, after <see cref="BeginDay"/>.</summary>
    public virtual void CatchUp(Account player) { }

    /// <summary>What is wrong with the feature's content, for "lirra check".</summary>
    public virtual IEnumerable<string> CheckContent() => [];
}

/// <summary>Something that a player did, or that happened to an account.</summary>
abstract record Deed;

/// <summary>A <see cref="ServerFeature"/> that hears of one kind of deed, or of all, inside the transaction that reports it.</summary>
interface IListener<in TDeed> where TDeed : Deed
{
    void On(Account player, TDeed deed);
}
