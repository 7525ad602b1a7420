namespace Quenvar.Lirra.SignIn;

/// <summary>Applies the server's changes of the game data while the game runs.</summary>
public sealed class GameDataLiveManager : GameFeature<GameDataLiveManager>
{
    /// <summary>The live configuration was replaced.</summary>
    public Signal GameConfigLiveUpdated { get; } = new();

    /// <summary>Products for real money were changed. Carries the new ones.</summary>
    public Signal<IReadOnlyList<GameProduct>> GameProductsUpdated { get; } = new();

    protected override void OnSignedIn()
    {
        Listen<UpdatedData<GameConfigLive>>(LiveOpsEvent.GameConfig, update =>
        {
            GameData.Current.UpdateGameConfigLive(update.Data);
            GameConfigLiveUpdated.Raise();
        });
        Listen<UpdatedData<GameProduct[]>>(LiveOpsEvent.GameProducts, update =>
            GameProductsUpdated.Raise(GameData.Current.UpdateGameProducts(update.Data ?? [])));
        Listen<UpdatedData<EventCalendar>>(LiveOpsEvent.Events, update => GameData.Current.UpdateEvents(update.Data ?? new()));
        Listen<UpdatedData<UserSegmentData[]>>(LiveOpsEvent.UserSegments, update =>
        {
            if (Check.That(update.Data != null, "User segment ServerEvent incorrect data"))
                CurrentPlayer.UserSegmentManager.Refresh(update.Data!);
        });
    }
}
