namespace Quenvar.Lirra.Locations;

/// <summary>
/// Leads to the places that news, messages and banners name. Each feature says how its own places are opened:
/// <c>GameLocations.Instance.Add(GameLocation.Inbox, _ => ...)</c>.
/// </summary>
public sealed class GameLocations : Singleton<GameLocations>
{
    readonly Dictionary<GameLocation, Action<string>> places = new() { [GameLocation.MainMenu] = _ => LirraDialogHelper.ShowUniqueDialog<MainMenuDialog>() };

    /// <summary>Where a notification wants to lead as soon as there is a main menu; empty for nowhere.</summary>
    public string NotificationTargetLocation { get; set; } = "";

    /// <param name="open">Gets what was given along with the place, such as the id of an offer.</param>
    public void Add(GameLocation location, Action<string> open) => places[location] = open;

    /// <summary>Whether the feature is there.</summary>
    public bool Has(GameLocation location) => places.ContainsKey(location);

    /// <summary>Opens a place, or says that it is still closed: notifications and advice name all of them.</summary>
    public void GoToLocation(GameLocation? location, string extra = "")
    {
        if (location == null || !Check.That(location != GameLocation.None, $"GameLocation ID {location.Value} missing handle"))
            return;
        if (places.TryGetValue(location, out var open))
            open(extra);
        else
            LirraDialogHelper.ShowMessage("common/buttons/coming-soon".Get(), "");
    }
}
