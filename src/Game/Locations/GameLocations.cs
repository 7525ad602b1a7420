namespace Quenvar.Lirra.Locations;

/// <summary>
/// Leads to the places that news, messages and banners name. Each feature says how its own places are opened:
/// <c>GameLocations.Instance.Add(GameLocation.Inbox, _ => ...)</c>.
/// </summary>
public sealed class GameLocations : Singleton<GameLocations>
{
    readonly Dictionary<GameLocation, Action<string>> places = [];

    /// <summary>Where a notification wants to lead as soon as there is a main menu; empty for nowhere.</summary>
    public string Pending { get; set; } = "";

    /// <param name="open">Gets what was given along with the place, such as the id of an offer.</param>
    public void Add(GameLocation location, Action<string> open) => places[location] = open;

    /// <summary>Whether the feature is there.</summary>
    public bool Has(GameLocation location) => places.ContainsKey(location);

    public void GoToLocation(GameLocation? location, string extra = "")
    {
        if (location != null && Check.That(places.TryGetValue(location, out var open), $"GameLocation ID {location.Value} missing handle"))
            open!(extra);
    }
}
