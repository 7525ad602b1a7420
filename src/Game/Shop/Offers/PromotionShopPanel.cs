using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.SeasonPass;

namespace Quenvar.Lirra.Shop;

/// <summary>The offers: the season, the event boxes on sale, and the store's promotions.</summary>
public sealed class PromotionShopPanel : BaseShopPanel
{
    const int CardsAtOnce = 2;

    [Element] ShopStrip strip = null!;

    /// <summary>The cards that follow one by one when the shop opens. All together would delay that frame.</summary>
    readonly Queue<Action> waiting = [];

    static QVStoreService Store => QVStoreService.Instance;

    /// <summary>The running season, else the next one.</summary>
    public static SeasonPassData? GetShowSeasonPassData() =>
        SeasonPassManager.Instance.GetCurrentSeasonPassData() ?? SeasonPassManager.Instance.GetNextSeasonPassData();

    /// <summary>The ids of all that the panel shows now.</summary>
    internal static IEnumerable<string> GetOfferIDs() => new[] { GetShowSeasonPassData()?.SeasonID }.OfType<string>()
        .Concat(GetEventLootBoxes().Select(box => box.ID)).Concat(GetProducts().Select(product => product.ProductID));

    static IEnumerable<EventLootBoxData> GetEventLootBoxes() =>
        from box in EventLootBoxManager.Instance.GetAllEventLootBoxes()
        where box.IsAvailable(BackendService.Instance.ServerDateTime) && CurrentPlayer.UserSegmentManager.IsPartOfSegment(box.UserSegment)
        orderby box.CampaignOrder descending
        select box;

    internal static IEnumerable<GameProduct> GetProducts() =>
        Store.IsBusy ? [] : Store.GetOffers(ShopLocation.Promotion).OrderByDescending(product => product.SortOrder);

    protected override void OnStart() => Follow(RefreshProduct, Store.StatusChanged, Store.GameProductsUpdated,
        StorePurchaseDoneHandler.Instance.OnPostProcessDone, EventLootBoxManager.Instance.EventLootBoxDataChanged,
        CurrentPlayer.Data.SeasonPassProgressionChanged, CurrentPlayer.UserSegmentManager.UserSegmentDataChanged);

    protected override void OnFrame()
    {
        if (waiting.TryDequeue(out var add))
            add();
    }

    protected override void OnSelected()
    {
        if (SeasonPassManager.Instance.CheckSeasonPassProgression())
            Fill(CardsAtOnce);
    }

    void RefreshProduct() => Fill(int.MaxValue);

    /// <param name="atOnce">How many cards this frame adds. If some are missing, the row loses the place to which it was scrolled.</param>
    void Fill(int atOnce)
    {
        if (!Visible)
            return;
        strip.Clear(isWaiting: Store.IsBusy);
        waiting.Clear();
        foreach (var add in GetCards())
            waiting.Enqueue(add);
        while (atOnce-- > 0 && waiting.TryDequeue(out var add))
            add();
        ShopNotificationManager.Instance.GetShopNotificationHandlerByType(ShopPanelType.Promotion)!.MarkAllItemsSeen(GetOfferIDs());
    }

    IEnumerable<Action> GetCards()
    {
        if (GetShowSeasonPassData() is { } season)
            yield return () => Add<PromotionShopSeasonPassItem>().Setup(season);
        foreach (var box in GetEventLootBoxes())
            yield return () => Add<PromotionShopEventLootBoxItem>().Setup(box);
        foreach (var product in GetProducts())
            yield return () => Add<PromotionShopItem>().Setup(product);
    }

    T Add<T>() where T : BaseShopPromotionItem
    {
        var card = strip.Add<T>();
        card.ProductExpired += RefreshProduct;
        return card;
    }
}
