namespace Quenvar.Lirra.News;

/// <summary>All news: a tab for each, and the chosen one with its picture and the button that leads on.</summary>
public sealed class NewsDialog : LirraDialog
{
    static readonly GameLocation?[] shopLocations = [GameLocation.ShopOffer, GameLocation.ShopCurrency, GameLocation.Offer];

    [Element] VirtualList<NewsData> tabs = null!;
    [Element] SceneObject article = null!;
    [Element] NewsBanner banner = null!;
    [Element] Label header = null!;
    [Element] Label description = null!;
    [Element] Button newsButton = null!;
    [Element] Label emptyText = null!;

    public NewsData? CurrentNewsData { get; private set; }

    protected override void OnCreated()
    {
        tabs.RowClicked += OnChangeTab;
        newsButton.Clicked += () => NewsManager.PerformNewsAction(CurrentNewsData!);
        Keep(NewsManager.Instance.Watch(this, RefreshUI));
    }

    /// <summary>What the player is reading stays open if it is still there.</summary>
    void RefreshUI()
    {
        var all = NewsManager.Instance.GetAllNews();
        tabs.Items = all;
        article.SetActive(all.Count > 0);
        emptyText.Visible = all.Count == 0;
        if (all.Count > 0)
            OnChangeTab(all.Find(news => news.NewsID == CurrentNewsData?.NewsID) ?? all[0]);
    }

    void OnChangeTab(NewsData news)
    {
        if (news.NewsID != CurrentNewsData?.NewsID)
            LirraAnalyticsGeneral.Instance.LogNewsOpen(news, linkClicked: false);
        CurrentNewsData = news;
        tabs.Refresh();
        banner.SetNewsData(news);
        header.Text = news.Header.Get();
        description.Text = news.Content.Get();
        newsButton.Text = news.LinkText.Get();
        var isShop = news.LinkURL == "" && shopLocations.Contains(news.Location);
        (newsButton.Style, newsButton.Symbol) = isShop ? ("primary", "bag") : ("yours", news.LinkURL == "" ? "fwd" : "globe");
    }
}

/// <summary>The title of a piece of news in the list.</summary>
public sealed class NewsTabItem : ListRow<NewsData>
{
    [Element] Label title = null!;

    protected override void OnShown(NewsData news)
    {
        title.Text = news.Header.Get();
        Get<Toggle>()!.SetWithoutReport(Object.GetInParents<NewsDialog>()?.CurrentNewsData == news);
    }
}
