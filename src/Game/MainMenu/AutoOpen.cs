namespace Quenvar.Lirra.MainMenu;

/// <summary>The features that may greet the player when he comes home, in the order in which they are asked.</summary>
public enum AutoOpenStep
{
    CharacterCreation, Matchmaking, GetStronger, Quests, FriendlyMatch, Replay, LobbyRoom, News, Tournament, BossFight, Campaign, RateUs,

    /// <summary>Asked in any case, after one of the others.</summary>
    SubscriptionClaims,

    /// <summary>Asked whenever the player sees the menu again, with nothing over it.</summary>
    DailyLoginRewards,
}

/// <summary>
/// Opens a feature's dialog by itself when there is a reason. The main menu finds every class derived from this one; the first
/// that opens something keeps the later ones for the next visit.
/// </summary>
public abstract class AutoOpen(AutoOpenStep step)
{
    public AutoOpenStep Step => step;

    /// <summary>Whether there was a reason.</summary>
    public abstract bool TryOpen();

    static IEnumerable<AutoOpen> All => typeof(AutoOpen).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(AutoOpen)))
        .Select(type => (AutoOpen)Activator.CreateInstance(type)!).OrderBy(one => one.Step);

    /// <summary>The player has come home.</summary>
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
