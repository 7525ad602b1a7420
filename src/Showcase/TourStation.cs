namespace Quenvar.Lirra.Showcase;

/// <summary>
/// A station of the game's main road. "lirra tour DIR" walks from one to the next and leaves a picture of each. Derived classes
/// are found wherever they stand, and visited in their order.
/// </summary>
public abstract class TourStation(int order, string picture) : Component
{
    public int Order => order;

    /// <summary>The name of its picture, such as "main-menu".</summary>
    public string Picture => picture;

    /// <summary>False where this player does not come by.</summary>
    public virtual bool IsOnTheWay => true;

    /// <summary>Goes on from the station before, as a player would, and ends when this one is in view.</summary>
    public abstract IEnumerator Walk();

    /// <summary>Waits until a button can be pressed, and presses it.</summary>
    protected IEnumerator Press(string button)
    {
        yield return Wait.Until(() => World.FindButton(button)?.Click() == true);
    }

    /// <summary>Waits until a button can be pressed.</summary>
    protected IEnumerator Find(string button)
    {
        yield return Wait.Until(() => World.FindButton(button) != null);
    }
}
