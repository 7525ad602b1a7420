namespace Quenvar.Lirra.BattleUI;

/// <summary>Remembers where the player wants to go until the main menu is back, and leads there once.</summary>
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
