using Quenvar.Json;

namespace Quenvar.Lirra.Shop;

/// <summary>Counts, for five tabs of the shop, the items that have not been seen on this machine.</summary>
public sealed class ShopNotificationManager : Singleton<ShopNotificationManager>
{
    readonly Dictionary<ShopPanelType, ShopNotificationHandler> handlers = new()
    {
        [ShopPanelType.Promotion] = new LocalNotificationHandler("promotion_shop_seen_items", PromotionShopPanel.GetOfferIDs),
        [ShopPanelType.DailyOffering] = new ShelfNotificationHandler<GetDailyOfferShopModel>(
            "daily_offer_shop_seen_items", () => new GetDailyOfferShopRequest()),
        [ShopPanelType.Skin] = new ShelfNotificationHandler<GetSkinShopResponse>("skin_shop_seen_items", () => new GetSkinShopRequest()),
        [ShopPanelType.Emote] = new ShelfNotificationHandler<GetEmoteShopModel>("emote_shop_seen_items", () => new GetEmoteShopRequest()),
        [ShopPanelType.FacialAppearance] = new LocalNotificationHandler(
            "facial_shop_seen_items", () => GameData.Current.FaceShopItems.Select(face => face.SkinSetID)),
    };

    /// <summary>The count of a tab may have changed.</summary>
    public Signal CountChanged { get; } = new();

    internal ShelfNotificationHandler<GetSkinShopResponse> SkinShelf =>
        (ShelfNotificationHandler<GetSkinShopResponse>)handlers[ShopPanelType.Skin];

    public ShopNotificationHandler? GetShopNotificationHandlerByType(ShopPanelType type) => handlers.GetValueOrDefault(type);
    public int GetNotificationCount() => handlers.Values.Sum(handler => handler.NewItemCount);

    /// <summary>Each handler refreshes by itself, so one that fails holds up no other.</summary>
    public void Refresh()
    {
        foreach (var handler in handlers.Values)
            handler.Refresh();
    }
}

/// <summary>Compares what a tab offers with the ids that it showed last.</summary>
public abstract class ShopNotificationHandler(string seenItemsKey)
{
    public int NewItemCount { get; private set; }

    /// <summary>Replaces the stored list: an item that leaves the selection and returns is new again.</summary>
    public void MarkAllItemsSeen(IEnumerable<string> shownItems)
    {
        string[] ids = [.. shownItems];
        Preferences.SetString(seenItemsKey, JsonText.Write(ids));
        Preferences.Save();
        UpdateNewItemCount(ids);
    }

    internal abstract void Refresh();

    protected void UpdateNewItemCount(IEnumerable<string> availableItems)
    {
        NewItemCount = availableItems.Except(JsonText.Read<string[]>(Preferences.GetString(seenItemsKey, "[]")) ?? []).Count();
        ShopNotificationManager.Instance.CountChanged.Raise();
    }
}

/// <summary>For a tab whose items the game knows without asking the server.</summary>
sealed class LocalNotificationHandler(string seenItemsKey, Func<IEnumerable<string>> getItems) : ShopNotificationHandler(seenItemsKey)
{
    internal override void Refresh() => UpdateNewItemCount(getItems());
}

/// <summary>For a shelf of the server, which is fetched again only when it has ended.</summary>
sealed class ShelfNotificationHandler<TShelf>(string seenItemsKey, Func<GameRequest<TShelf>> makeRequest)
    : ShopNotificationHandler(seenItemsKey) where TShelf : ShelfModel
{
    /// <summary>The error popup's closing refreshes the main menu, which must not ask again at once.</summary>
    static readonly TimeSpan retryDelay = TimeSpan.FromMinutes(1);

    DateTime nextRequest;

    /// <summary>As it was last fetched; null before that.</summary>
    public TShelf? Shelf { get; private set; }

    public Signal ShelfChanged { get; } = new();

    static DateTime Now => BackendService.Instance.ServerDateTime;

    public GameRequest<TShelf> MakeRequest() => makeRequest();

    public void SetShelf(TShelf shelf)
    {
        Shelf = shelf;
        nextRequest = shelf.GetEnd(Now);
        UpdateNewItemCount(shelf.GetItemIDs());
        ShelfChanged.Raise();
    }

    internal override void Refresh()
    {
        if (Now <= nextRequest)
            return;
        nextRequest = Now + retryDelay;
        CurrentPlayer.Send(makeRequest(), response =>
        {
            if (response.IsSuccess)
                SetShelf(response.ModelData);
            else if (BackendService.Instance.IsConnected(ConnectionType.GameServer))
                LirraDialogHelper.ShowResponseError(response);
        });
    }
}
