namespace Quenvar.Lirra.Locations;

/// <summary>
/// Opens the locations that news, messages and banners name. Each feature adds its own:
/// <c>GameLocations.Instance.Add(GameLocation.Inbox, _ => ...)</c>.
/// </summary>
public sealed class GameLocations : Singleton<GameLocations>
{
    readonly Dictionary<GameLocation, Action<string>> places = new()
    {
        [GameLocation.MainMenu] = _ => LirraDialogHelper.ShowUniqueDialog<MainMenuDialog>(),
    };

    /// <summary>The target of a notification, opened as soon as the main menu is there; empty for none.</summary>
    public string NotificationTargetLocation { get; set; } = "";

    /// <param name="open">Gets the value that was given with the location, such as the id of an offer.</param>
    public void Add(GameLocation location, Action<string> open) => places[location] = open;

    /// <summary>Whether a feature has added the location.</summary>
    public bool Has(GameLocation location) => places.ContainsKey(location);

    /// <summary>Opens a location; null opens nothing.</summary>
    public void GoToLocation(GameLocation? location, string extra = "")
    {
        if (location != null && Check.That(places.TryGetValue(location, out var open), $"GameLocation ID {location.Value} missing handle"))
            open!(extra);
    }
}
