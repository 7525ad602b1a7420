using System.Globalization;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.News;

/// <summary>Shows the most important news once a day, one page each.</summary>
public sealed class NewsPopup : LirraDialog
{
    const string OpenDateKey = "news_popup_open_date";

    [Element] NewsBanner banner = null!;
    [Element] TouchController touchController = null!;
    [Element] Label headerText = null!;
    [Element] Label descriptionText = null!;
    [Element] Button leftButton = null!;
    [Element] Button rightButton = null!;
    [Element] Button newsButton = null!;
    [Element] Button closeButton = null!;
    [Element] SceneObject pagingDotsContainer = null!;
    readonly List<Panel> pagingDots = [];
    List<NewsData> newsArray = [];

    public int CurrentNewsIndex { get; private set; }

    static string ToLocalDate(DateTime time) => time.ToLocalTime().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public static bool ShouldDisplay() =>
        Preferences.GetString(OpenDateKey) != ToLocalDate(BackendService.Instance.ServerDateTime)
        && TutorialManager.Instance.ActiveSet == null
        && CurrentPlayer.Profile.GetPVPRank()?.Rank >= GameData.Current.GameConfig.NewsPopupPVPRank
        && NewsManager.Instance.GetPopupNews().Count > 0;

    protected override void OnCreated()
    {
        leftButton.Clicked += NavigatePrevious;
        touchController.SwipedRight += NavigatePrevious;
        rightButton.Clicked += NavigateNext;
        touchController.SwipedLeft += NavigateNext;
        newsButton.Clicked += PerformAction;
        touchController.Tapped += PerformAction;
        closeButton.Clicked += Close;
        Keep(NewsManager.Instance.Watch(this, RefreshUI));
        MarkOpened(BackendService.Instance.ServerDateTime);
    }

    internal static void MarkOpened(DateTime now)
    {
        Preferences.SetString(OpenDateKey, ToLocalDate(now));
        Preferences.Save();
    }

    void RefreshUI()
    {
        newsArray = NewsManager.Instance.GetPopupNews();
        if (newsArray.Count == 0)
        {
            Close();
            return;
        }
        leftButton.Visible = rightButton.Visible = newsArray.Count > 1;
        while (pagingDots.Count < newsArray.Count)
            pagingDots.Add(World.Layouts.Build("NewsPagingDot", pagingDotsContainer).Get<Panel>()!);
        Navigate(0);
    }

    void NavigateNext() => Navigate(CurrentNewsIndex + 1);
    void NavigatePrevious() => Navigate(CurrentNewsIndex + newsArray.Count - 1);

    void Navigate(int index)
    {
        if (newsArray.Count == 0)
            return;
        CurrentNewsIndex = index % newsArray.Count;
        var news = newsArray[CurrentNewsIndex];
        banner.SetNewsData(news);
        headerText.Text = news.Header.Get();
        descriptionText.Text = news.Content.Get();
        newsButton.Text = news.LinkText.Get();
        foreach (var (position, dot) in pagingDots.Index())
        {
            dot.Visible = newsArray.Count > 1 && position < newsArray.Count;
            dot.State = position == CurrentNewsIndex ? ControlState.Selected : ControlState.Normal;
        }
    }

    void PerformAction()
    {
        if (AcceptsClicks && newsArray.Count > 0)
            NewsManager.PerformNewsAction(newsArray[CurrentNewsIndex]);
    }
}

sealed class NewsAutoOpen() : AutoOpen(order: 80)
{
    public override bool TryOpen()
    {
        if (!NewsPopup.ShouldDisplay())
            return false;
        DialogManager.Show<NewsPopup>();
        return true;
    }
}
