namespace Quenvar.Lirra.LuckyHours;

/// <summary>Shows its object while a lucky hour of its kinds runs, and hides it otherwise.</summary>
public class LuckyHourUI : Component
{
    bool isAwake;

    /// <summary>The values of the kinds, separated by spaces; empty for all kinds.</summary>
    public string Types { get; set { field = value; Refresh(); } } = "";

    /// <summary>The hour that is shown.</summary>
    public LuckyHourData? ActiveData { get; private set; }

    protected virtual bool Shows(LuckyHourData hour) => Types.Length == 0 || Types.Split(' ').Contains(hour.LuckyHourType!.Value);
    protected virtual void OnShown(LuckyHourData hour) { }

    protected override void OnWake()
    {
        var hours = LuckyHourManager.Instance;
        Follow(Refresh, hours.LuckyHourStart, hours.LuckyHourEnd, CurrentPlayer.Data.UserDataChanged);
        isAwake = true;
        Refresh();
    }

    protected void Refresh()
    {
        if (!isAwake)
            return;
        ActiveData = LuckyHourManager.Instance.Running.FirstOrDefault(Shows);
        Visible = ActiveData != null;
        if (ActiveData != null)
            OnShown(ActiveData);
    }
}

/// <summary>The x2 or x3 badge on whatever a lucky hour boosts. A click explains the hour.</summary>
public sealed class LuckyHourMultiplierIcon : LuckyHourUI
{
    [Element] Button badge = null!;

    public LuckyHourType? Type { get; set { field = value; Refresh(); } }

    /// <summary>Shows only the hours that apply to this adviser.</summary>
    public NPC? Npc { get; set { field = value; Refresh(); } }

    protected override bool Shows(LuckyHourData hour) =>
        (Type == null ? base.Shows(hour) : hour.LuckyHourType == Type) && (Npc == null || hour.IsNPCMatched(Npc))
        && Check.That(hour.Multiplier is 2 or 3, $"Incorrect multiplier parameter : {hour.Multiplier}");

    protected override void OnShown(LuckyHourData hour) => badge.Text = $"x{hour.Multiplier}";

    protected override void OnWake()
    {
        badge.Clicked += () => DialogManager.Show<LuckyHourInfoDialog>(dialog => dialog.Init(ActiveData!));
        base.OnWake();
    }
}

/// <summary>The time that a lucky hour still runs.</summary>
public class LuckyHourTimer : LuckyHourUI
{
    [Element] Label timerText = null!;
    CountdownTimer timer = null!;

    protected virtual string Format(TimeSpan left) => "lucky-hour/select-mode/message".Format(LuckyHourTexts.FormatTime(left));

    protected override void OnWake()
    {
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => timerText.Text = Format(left);
        base.OnWake();
    }

    protected override void OnShown(LuckyHourData hour) => timer.StartCountdown(hour.EndDate);
}

/// <summary>The announced lucky hour in the main menu. A click unfolds what it brings, for a few seconds.</summary>
public sealed class LuckyHourIcon : LuckyHourTimer
{
    const float AutoCollapseDelay = 3, UnfoldSeconds = .2f;

    [Element] Button info = null!;
    [Element] Label titleText = null!;
    [Element] SceneObject popup = null!;
    [Element] Label popupTitle = null!;
    [Element] Label popupMessage = null!;

    protected override bool Shows(LuckyHourData hour) => base.Shows(hour) && hour == LuckyHourManager.Instance.ActiveLuckyHour;
    protected override string Format(TimeSpan left) => LuckyHourTexts.FormatTime(left);

    protected override void OnWake()
    {
        info.Clicked += Toggle;
        base.OnWake();
    }

    protected override void OnShown(LuckyHourData hour)
    {
        base.OnShown(hour);
        titleText.Text = hour.GetIconMessage();
        popupTitle.Text = hour.GetTitle();
        popupMessage.Text = hour.GetMessage();
    }

    void Toggle()
    {
        if (popup.ActiveSelf)
            Collapse();
        else
            StartRoutine(Unfold());
    }

    IEnumerator Unfold()
    {
        popup.SetActive(true);
        this.Tween(UnfoldSeconds, Ease.OutBack, done => popup.Rect.Scale = new(done));
        yield return Wait.RealSeconds(AutoCollapseDelay);
        Collapse();
    }

    void Collapse()
    {
        StopAllRoutines();
        popup.SetActive(false);
    }

    protected override void OnDisable() => Collapse();
}

/// <summary>Describes one lucky hour and counts down to its end.</summary>
public sealed class LuckyHourInfoDialog : LirraDialog
{
    [Element] Label headerText = null!;
    [Element] Label multiplierText = null!;
    [Element] Label descriptionText = null!;
    [Element] CountdownTimer timer = null!;
    [Element] Label timerText = null!;
    [Element] Button closeButton = null!;

    public void Init(LuckyHourData hour)
    {
        headerText.Text = hour.GetTitle();
        multiplierText.Text = $"x{hour.Multiplier}";
        descriptionText.Text = hour.GetMessage();
        closeButton.Clicked += OnBackButton;
        timer.TimeUpdated += left => timerText.Text = "lucky-hour/select-mode/message".Format(LuckyHourTexts.FormatTime(left));
        timer.StartCountdown(hour.EndDate);
    }

    public override void OnBackButton() => Close();
}
