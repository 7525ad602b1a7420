namespace Quenvar.Lirra.MainMenu;

/// <summary>When a feature may open a dialog by itself.</summary>
public enum AutoOpenMoment
{
    /// <summary>The main menu's scene starts. The first feature that opens something keeps the later ones for the next visit.</summary>
    Arrival,

    /// <summary>Right after that, whatever has opened.</summary>
    AfterArrival,

    /// <summary>The main menu has become the top dialog.</summary>
    OnTop,
}

/// <summary>Opens a feature's dialog by itself when there is a reason. The main menu finds every class derived from this one.</summary>
/// <param name="order">The lowest number comes first. Steps of ten leave room for others in between.</param>
public abstract class AutoOpen(AutoOpenMoment moment = AutoOpenMoment.Arrival, int order = 0)
{
    /// <summary>True when it has opened something.</summary>
    public abstract bool TryOpen();

    static IEnumerable<AutoOpen> Find(AutoOpenMoment moment) => typeof(AutoOpen).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(AutoOpen))).Select(type => (AutoOpen)Activator.CreateInstance(type)!)
        .Where(one => one.Moment == moment).OrderBy(one => one.Order);

    AutoOpenMoment Moment => moment;
    int Order => order;

    /// <summary>Runs when the main menu's scene starts.</summary>
    internal static void Arrive()
    {
        _ = Find(AutoOpenMoment.Arrival).Any(one => one.TryOpen());
        Run(AutoOpenMoment.AfterArrival);
    }

    internal static void Run(AutoOpenMoment moment)
    {
        foreach (var one in Find(moment))
            one.TryOpen();
    }
}
