namespace Quenvar.Lirra.MainMenu;

/// <summary>The carousel of offers. A swipe, the wheel or a bullet moves it; it never moves by itself.</summary>
public sealed class SpecialBannerPanel : Component
{
    /// <summary>A shorter swipe snaps back.</summary>
    const float MoveOffset = 60, MoveSpeed = 14, WheelPause = .25f;

    [Element] PointerTarget swipeArea = null!;
    [Element] Button bannerTrigger = null!;
    [Element] SceneObject content = null!;
    [Element] SceneObject navigator = null!;
    [Element] SceneObject emptyText = null!;
    IReadOnlyList<SpecialBanner> banners = [];
    NavigationBullet[] bullets = [];
    bool isDragging;
    double nextWheelTime;

    public int CurrentIndex { get; private set; }

    /// <summary>Keeps its place while the offers stay the same.</summary>
    public void Refresh()
    {
        var current = SpecialBanners.Instance.All;
        emptyText.SetActive(current.Count == 0);
        bannerTrigger.Visible = current.Count > 0;
        if (current.SequenceEqual(banners))
            return;
        banners = current;
        foreach (var child in content.Children.Concat(navigator.Children).ToArray())
            child.DestroyNow();
        foreach (var banner in banners)
            World.Layouts.Build<SpecialBannerItem>(content).Setup(banner, ended: SpecialBanners.Instance.Changed.Raise);
        bullets = [.. banners.Select((_, index) => AddBullet(index))];
        navigator.SetActive(banners.Count > 1);
        content.Rect.Shift = default;
        MoveTo(0);
    }

    public void MoveTo(int index)
    {
        CurrentIndex = Math.Clamp(index, 0, Math.Max(0, banners.Count - 1));
        foreach (var (place, bullet) in bullets.Index())
            bullet.IsCurrent = place == CurrentIndex;
    }

    protected override void OnWake()
    {
        bannerTrigger.Clicked += () => GameLocations.Instance.GoToLocation(banners[CurrentIndex].Location);
        swipeArea.DragBegan += _ => isDragging = true;
        swipeArea.Dragged += pointer => content.Rect.Shift += new Vector2(pointer.Delta.X, 0);
        swipeArea.DragEnded += EndDrag;
        swipeArea.Scrolled += OnWheel;
        Follow(Refresh, SpecialBanners.Instance.Changed);
    }

    protected override void OnFrame()
    {
        if (!isDragging)
            content.Rect.Shift =
                Vector2.Lerp(content.Rect.Shift, new(-CurrentIndex * Rect.Width, 0), Math.Min(1, Clock.UnscaledDelta * MoveSpeed));
    }

    NavigationBullet AddBullet(int index)
    {
        var bullet = World.Layouts.Build<NavigationBullet>(navigator);
        bullet.Clicked += () => MoveTo(index);
        return bullet;
    }

    void EndDrag(PointerEvent pointer)
    {
        isDragging = false;
        var swipe = pointer.PressPosition.X - pointer.Position.X;
        if (Math.Abs(swipe) > MoveOffset)
            MoveTo(CurrentIndex + Math.Sign(swipe));
    }

    /// <summary>A touch pad sends many small steps for one gesture.</summary>
    void OnWheel(PointerEvent pointer)
    {
        if (Clock.UnscaledTime < nextWheelTime)
            return;
        nextWheelTime = Clock.UnscaledTime + WheelPause;
        MoveTo(CurrentIndex - Math.Sign(pointer.Delta.Y + pointer.Delta.X));
    }
}

/// <summary>One offer: its picture, its name, and its countdown when the end is near.</summary>
public sealed class SpecialBannerItem : Component
{
    [Element] RemoteSprite picture = null!;
    [Element] Label title = null!;
    [Element] SceneObject duration = null!;
    [Element] Label durationText = null!;
    string imageURL = "";

    public void Setup(SpecialBanner banner, Action ended)
    {
        title.Text = banner.Title;
        imageURL = banner.ImageURL;
        duration.SetActive(false);
        if (banner.End is not { } end)
            return;
        var timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left =>
        {
            duration.SetActive(left.TotalDays <= GameData.Current.GameConfig.OfferEndTimeFilter);
            durationText.Text = "shop/offer/ends-in".Format(left.ToText());
        };
        timer.TimerFinished += () => World.Post(ended);
        timer.StartCountdown(end);
    }

    /// <summary>Pictures take long to decode, so they are left out of the frame that opens the menu.</summary>
    protected override void OnStart()
    {
        if (imageURL.Length > 0)
            picture.SetSpriteURL(imageURL);
    }
}

public sealed class NavigationBullet : Button
{
    [Element] Panel dot = null!;

    public bool IsCurrent { set => dot.State = value ? ControlState.Selected : ControlState.Normal; }
}
