using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>A point in a player's life. Each has everything of those before it.</summary>
enum Life
{
    /// <summary>Just registered.</summary>
    Fresh,

    /// <summary>Named and past the tutorial, but with hardly more than he began with.</summary>
    PastTutorial,

    /// <summary>Level 27, with money and something of every feature.</summary>
    Rich,

    InClan,
}

/// <summary>
/// What one feature gives a made-up player who has reached a point of his life. Derived classes are found by themselves, and run in the
/// order of those points, inside a transaction of the server.
/// </summary>
abstract class Belongings(Life from = Life.Rich) : ServerRules
{
    public Life From => from;

    /// <summary>Lower ones run first among those of one point of life.</summary>
    public virtual int Order => 0;

    public abstract void Give(Account player);
}
