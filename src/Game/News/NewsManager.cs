using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.News;

/// <summary>Provides the current news that are meant for the player.</summary>
public sealed class NewsManager : GameFeature<NewsManager>
{
    /// <summary>Also holds news that are still to come: the calendar sends them ahead.</summary>
    readonly Dictionary<string, NewsData> newsDict = [];
    CountdownTimer nextChange = null!;

    /// <summary>The news that the player sees may be others now.</summary>
    public Signal NewsDataChanged { get; } = new();

    static DateTime Now => BackendService.Instance.ServerDateTime;

    public List<NewsData> GetAllNews() =>
    [
        .. newsDict.Values.Where(news => news.IsAvailable(Now) && GameData.Current.ActiveNewsType.Contains(news.NewsType)
                && CurrentPlayer.UserSegmentManager.IsPartOfSegment(news.UserSegment)
                && !GameData.Current.GameProducts.Any(offer => offer.ProductID == news.ProductID && offer.IsUsedUp(CurrentPlayer.Data)))
            .OrderByDescending(news => news.SortOrder).ThenByDescending(news => news.StartDate),
    ];

    public List<NewsData> GetPopupNews() => GetAllNews().FindAll(news => news.IsPopup);

    public static void PerformNewsAction(NewsData news)
    {
        LirraAnalyticsGeneral.Instance.LogNewsOpen(news, linkClicked: true);
        if (news.LinkURL == "")
            GameLocations.Instance.GoToLocation(news.Location, news.ProductID);
        else
            ServerAddress.OpenPage(news.LinkURL);
    }

    /// <summary>Keeps a screen of news current. It waits behind the overlay while the store, which knows the prices, is starting.</summary>
    internal IDisposable Watch(Component screen, Action refresh)
    {
        refresh();
        if (QVStoreService.Instance.IsBusy)
            StartRoutine(WaitForStore());
        return NewsDataChanged.Listen(refresh);

        IEnumerator WaitForStore()
        {
            using (LoadingOverlay.Show(screen))
                yield return Wait.While(() => QVStoreService.Instance.IsBusy);
            if (screen.IsAlive)
                refresh();
        }
    }

    protected override void OnSignedIn()
    {
        nextChange = Object.Add<CountdownTimer>();
        nextChange.TimerFinished += () => Take([]);
        Take(GameData.Current.NewsDatas);
        Listen<UpdatedData<NewsData[]>>(LiveOpsEvent.News, update => Take(update.Data ?? []));
        Follow(NewsDataChanged.Raise, CurrentPlayer.UserSegmentManager.UserSegmentDataChanged, CurrentPlayer.Data.FirstOfferItems.Changed);
        AddLocation(GameLocation.News, _ => LirraDialogHelper.ShowUniqueDialog<NewsDialog>());
    }

    void Take(NewsData[] updated)
    {
        foreach (var news in updated)
            newsDict[news.NewsID] = news;
        if (FindNext(Now, newsDict.Values.Select(news => new DateTime?[] { news.StartDate, news.EndDate })) is { } next)
            nextChange.StartCountdown(next);
        NewsDataChanged.Raise();
    }
}

public sealed class NewsButton : MenuButton
{
    protected override void OnClicked() => DialogManager.Show<NewsDialog>();
}
