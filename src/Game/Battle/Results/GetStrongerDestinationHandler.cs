namespace Quenvar.Lirra.BattleUI;

/// <summary>Stores the location that the player has chosen, and opens it once when the main menu is back.</summary>
public sealed class GetStrongerDestinationHandler : Singleton<GetStrongerDestinationHandler>
{
    GameLocation? destination;

    public static bool HasDestination => Instance.destination != null;
    public static void SetDestination(GameLocation? location) => Instance.destination = location;

    public static void GoToDestination()
    {
        var chosen = Instance.destination;
        Instance.destination = null;
        GameLocations.Instance.GoToLocation(chosen);
    }
}
