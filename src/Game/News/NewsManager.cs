namespace Quenvar.Lirra.News;

/// <summary>What news need of the store: the prices of products.</summary>
public interface INewsPrices
{
    /// <summary>The store is still starting; false once it is ready or has failed.</summary>
    bool IsBusy { get; }

    /// <summary>Null for an unknown product, and while the store cannot sell.</summary>
    string? GetPrice(string productID);
}

/// <summary>Knows the news that are live and meant for the player.</summary>
public sealed class NewsManager : GameFeature<NewsManager>
{
    /// <summary>Also holds news that are still to come: the calendar sends them ahead.</summary>
    readonly Dictionary<string, NewsData> newsDict = [];
    CountdownTimer nextChange = null!;

    /// <summary>The server has sent news, or some have begun or ended.</summary>
    public Signal NewsDataChanged { get; } = new();

    /// <summary>Set by the store; without it news show no price.</summary>
    public INewsPrices? Prices { get; set; }

    static DateTime Now => BackendService.Instance.ServerDateTime;

    public List<NewsData> GetAllNews() =>
    [
        .. newsDict.Values.Where(news => news.IsAvailable(Now) && CurrentPlayer.UserSegmentManager.IsPartOfSegment(news.UserSegment))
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
        if (Prices is { IsBusy: true } store)
            StartRoutine(WaitForStore(store));
        return NewsDataChanged.Listen(refresh);

        IEnumerator WaitForStore(INewsPrices store)
        {
            using (LoadingOverlay.Show(screen))
                yield return Wait.While(() => store.IsBusy);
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
        AddLocation(GameLocation.News, _ => LirraDialogHelper.ShowUniqueDialog<NewsDialog>());
    }

    void Take(NewsData[] updated)
    {
        foreach (var news in updated)
            newsDict[news.NewsID] = news;
        var dates = newsDict.Values.SelectMany(news => new[] { news.StartDate, news.EndDate }).Where(date => date > Now).ToList();
        if (dates.Count > 0)
            nextChange.StartCountdown(dates.Min());
        NewsDataChanged.Raise();
    }
}

public sealed class NewsButton : MenuButton
{
    protected override void OnClicked() => DialogManager.Show<NewsDialog>();
}
