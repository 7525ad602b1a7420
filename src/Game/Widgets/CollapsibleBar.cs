namespace Quenvar.Lirra.Widgets;

public enum CollapsibleSide { Left, Right }

/// <summary>
/// A button at the edge of the screen that slides aside and brings its panel with it: the child named "content". Its icon, the
/// arrow, turns round.
/// </summary>
public sealed class CollapsibleBar : Button
{
    Vector2 from, to;
    float time;

    /// <summary>The slide has ended.</summary>
    public event Action? Expanded;
    public event Action? Collapsed;

    /// <summary>The edge of the screen to which the bar collapses.</summary>
    public CollapsibleSide CollapseSide { get; set; }
    public float CollapseAnimationTime { get; set; } = 0.25f;

    /// <summary>The width of the panel that stays outside the screen.</summary>
    public float ContentOffset { get; set; }

    /// <summary>Changes when a slide ends. A layout sets the state in which it is drawn.</summary>
    public bool IsExpanded { get; set; }
    public bool IsTransitioning { get; private set; }

    // The slide itself already guards against a second click.
    public CollapsibleBar() => AllowRepeats = true;

    SceneObject? Content => Object.Find("content");

    protected override void OnStart()
    {
        if (!IsTransitioning)
            ShowState();
    }

    protected override void Operate()
    {
        if (!IsTransitioning)
            Slide();
        base.Operate();
    }

    public void Expand()
    {
        if (!IsExpanded && !IsTransitioning)
            Slide();
    }

    void Slide()
    {
        InterfaceSounds.Play(IsExpanded ? "SlideBarOpen" : "SlideBarClose");
        Content?.SetActive(true);
        var distance = (Content?.Rect.Width ?? 0) - ContentOffset;
        from = Rect.Position;
        to = from + new Vector2(IsExpanded == (CollapseSide == CollapsibleSide.Left) ? -distance : distance, 0);
        time = 0;
        IsTransitioning = true;
    }

    protected override void OnFrame()
    {
        if (!IsTransitioning)
            return;
        time += Clock.UnscaledDelta;
        if (time < CollapseAnimationTime)
        {
            Rect.Position = Vector2.Lerp(from, to, Ease.OutCubic.At(time / CollapseAnimationTime));
            return;
        }
        Rect.Position = to;
        IsTransitioning = false;
        IsExpanded = !IsExpanded;
        ShowState();
        (IsExpanded ? Expanded : Collapsed)?.Invoke();
    }

    void ShowState()
    {
        Content?.SetActive(IsExpanded);
        if (Symbol.Length > 0)
            Icon.Rect.Rotation = IsExpanded ? 180 : 0;
    }
}
