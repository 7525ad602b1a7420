namespace Quenvar.Lirra.SignIn;

/// <summary>Takes over what the server changes in the game data while the game runs.</summary>
public sealed class GameDataLiveManager : Singleton<GameDataLiveManager>
{
    /// <summary>Another live configuration holds.</summary>
    public event Action? GameConfigLiveUpdated;

    /// <summary>Products for real money were changed; names those that are new.</summary>
    public event Action<IReadOnlyList<GameProduct>>? GameProductsUpdated;

    /// <summary>Listens from the moment in which there is a player.</summary>
    internal void Init()
    {
        BackendService.Instance.Listen<UpdatedData<GameConfigLive>>(LiveOpsEvent.GameConfig, update =>
        {
            GameData.Current.UpdateGameConfigLive(update.Data);
            GameConfigLiveUpdated?.Invoke();
        });
        BackendService.Instance.Listen<UpdatedData<GameProduct[]>>(LiveOpsEvent.GameProducts, update =>
            GameProductsUpdated?.Invoke(GameData.Current.UpdateGameProducts(update.Data ?? [])));
        BackendService.Instance.Listen<UpdatedData<UserSegmentData[]>>(LiveOpsEvent.UserSegments, update =>
        {
            if (Check.That(update.Data != null, "User segment ServerEvent incorrect data"))
                CurrentPlayer.UserSegmentManager.Refresh(update.Data!);
        });
    }
}
