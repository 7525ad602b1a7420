namespace Quenvar.Lirra.MainMenu;

/// <summary>The features that may open a dialog when the main menu's scene starts, in the order of their priority.</summary>
public enum AutoOpenStep
{
    CharacterCreation, Matchmaking, GetStronger, Quests, FriendlyMatch, Replay, LobbyRoom, News, Tournament, BossFight, Campaign, RateUs,

    /// <summary>Asked in any case, after one of the others.</summary>
    SubscriptionClaims,

    /// <summary>Asked each time the main menu becomes the top dialog.</summary>
    DailyLoginRewards,
}

/// <summary>
/// Opens a feature's dialog by itself when there is a reason. The main menu finds every class derived from this one; the first
/// that opens something keeps the later ones for the next visit.
/// </summary>
public abstract class AutoOpen(AutoOpenStep step)
{
    public AutoOpenStep Step => step;

    /// <summary>True when it has opened something.</summary>
    public abstract bool TryOpen();

    static IEnumerable<AutoOpen> All => typeof(AutoOpen).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(AutoOpen)))
        .Select(type => (AutoOpen)Activator.CreateInstance(type)!).OrderBy(one => one.Step);

    /// <summary>Runs when the main menu's scene starts.</summary>
    internal static void Run()
    {
        _ = All.Any(one => one.Step < AutoOpenStep.SubscriptionClaims && one.TryOpen());
        Run(AutoOpenStep.SubscriptionClaims);
    }

    internal static void Run(AutoOpenStep step)
    {
        foreach (var one in All.Where(one => one.Step == step))
            one.TryOpen();
    }
}
