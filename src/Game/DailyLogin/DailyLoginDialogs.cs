namespace Quenvar.Lirra.DailyLogin;

/// <summary>One login calendar: its days, today's claim and the purchase of a missed day.</summary>
public abstract class BaseDailyLoginDialog : LirraDialog
{
    [Element] Label titleText = null!;
    [Element] Label descriptionText = null!;
    [Element] CountdownTimer timer = null!;
    [Element] Label timerText = null!;
    [Element] Button backButton = null!;
    [Element] Button reclaimButton = null!;
    [Element] Button claimButton = null!;

    [Element] protected Grid DayGrid { get; private set; } = null!;
    protected LoginCalendar Calendar { get; private set; } = null!;
    protected static DailyLoginRewardManager Manager => DailyLoginRewardManager.Instance;

    /// <summary>Stacks one dialog for each calendar.</summary>
    public static void Show(IEnumerable<LoginCalendar> calendars)
    {
        foreach (var calendar in calendars)
            if (calendar.Campaign.CampaignType == DailyLoginRewardType.Monthly)
                DialogManager.Show<DailyLoginRewardDialog>(dialog => dialog.Init(calendar));
            else
                DialogManager.Show<DailyLoginEventDialog>(dialog => dialog.Init(calendar));
    }

    public void Init(LoginCalendar calendar)
    {
        Manager.SaveLatestAutoOpenDialogTime();
        titleText.Text = calendar.Campaign.LocalizationName.Get();
        descriptionText.Text = calendar.Campaign.LocalizationDesc.Get();
        backButton.Clicked += OnBackButton;
        claimButton.Clicked += () => Claim(Calendar.PendingDay!);
        reclaimButton.Clicked += () => ConfirmReclaim(Calendar.ReclaimDay!);
        timer.TimeUpdated += ShowTime;
        timer.TimerFinished += OnDayEnded;
        SetUp(calendar);
    }

    protected virtual void SetUp(LoginCalendar calendar)
    {
        Calendar = calendar;
        foreach (var cell in DayGrid.Object.Children.ToArray())
            cell.DestroyNow();
        foreach (var day in calendar.Days)
            World.Layouts.Build<DailyLoginRewardItem>(DayGrid.Object).Setup(day);
        RefreshButtons();
        if (calendar.PendingDay != null || calendar.HasNextDay || calendar.Campaign.CampaignType == DailyLoginRewardType.Monthly)
            timer.StartCountdown(DailyLoginRewardManager.GetNextClaimDateTime(calendar.Campaign.CampaignType!));
        timer.Visible = timer.IsRunning;
    }

    void RefreshButtons()
    {
        var pending = Calendar.PendingDay;
        var missed = Calendar.ReclaimDay;
        var campaign = Calendar.Campaign;
        claimButton.Visible = pending != null;
        backButton.Visible = pending == null;
        reclaimButton.Visible = missed != null;
        if (pending != null)
            claimButton.Text = "login-reward/dialog/button/claim-day".Format(pending.Day);
        if (missed != null)
        {
            reclaimButton.Symbol = campaign.ReClaimCurrencyType!.Symbol;
            reclaimButton.Text = "login-reward/dialog/button/reclaim".Format(missed.Day, campaign.ReClaimCurrencyAmount.ToText());
        }
    }

    void ShowTime(TimeSpan left) => timerText.Text =
        (Calendar.PendingDay != null ? "login-reward/dialog/reward-expire-in-timer" : "login-reward/dialog/next-reward-timer")
        .Format(left.ToText(), World.Screen.Painter.FindColor("fireLight").ToString()![1..]);

    protected virtual void OnDayEnded() =>
        LirraDialogHelper.ShowMessage("common/restart-dialog/title".Get(), "common/restart-dialog/message".Get(), GameRestart.RestartGame);

    protected override void OnActive()
    {
        BeginVisit();
        if (!IsOpened && Calendar.PendingDay != null)
            InterfaceSounds.Play("UnlockReclaimDailyReward");
    }

    protected override void OnInactive()
    {
        base.OnInactive();
        ExitStatus = DialogExitStatus.BackButton;
        EndVisit();
    }

    void ConfirmReclaim(DailyLoginRewardData day)
    {
        var currency = Calendar.Campaign.ReClaimCurrencyType!;
        var price = Calendar.Campaign.ReClaimCurrencyAmount;
        var cost = $"{price.ToText()} {RewardData.Of(currency, price).Type!.SmallNameLocalizationKey.Get()}";
        var message = "login-reward/reclaim-dialog/message".Format(cost);
        LirraDialogHelper.ShowConfirmation("login-reward/reclaim-dialog/title".Get(), message, isYes =>
        {
            if (isYes && LirraDialogHelper.CheckCurrency(new(currency, price), PurchaseType.ReclaimDailyLogin))
                Claim(day);
        }).SetShowCurrency(price, currency);
    }

    void Claim(DailyLoginRewardData day) => Manager.ClaimReward(Calendar, day, grant =>
    {
        RewardDialog.Show(grant).RewardPanel.AnimationSound = "ClaimDailyReward";
        // After the purchase of a missed day the dialog stays open while another day can be claimed or purchased.
        if (day.IsMissed && Find(Manager.GetCalendars(DailyLoginRewardType.All)) is { } updated
            && (updated.PendingDay ?? updated.ReclaimDay) != null)
            SetUp(updated);
        else
            Close();
    }, failed: () => backButton.Visible = true);

    /// <summary>Today's reward must be claimed first, unless the server has refused a claim.</summary>
    public override void OnBackButton()
    {
        if (backButton.Visible)
            base.OnBackButton();
        else
            ShowCannotGoBack();
    }

    protected LoginCalendar? Find(LoginCalendar[] calendars) => Array.Find(calendars, other => other.Campaign.Id == Calendar.Campaign.Id);
}

/// <summary>The monthly calendar, beside the figure of the commander.</summary>
public sealed class DailyLoginRewardDialog : BaseDailyLoginDialog
{
    [Element] AvatarRenderer figure = null!;
    [Element] Label currentDayText = null!;

    protected override void OnCreated() => figure.Show(Person.LookOf(NPC.Commander));

    /// <summary>Sets the cell height so that four or five rows fill the grid.</summary>
    protected override void SetUp(LoginCalendar calendar)
    {
        base.SetUp(calendar);
        currentDayText.Text = "common/misc/day".Format(calendar.Days.FirstOrDefault(day => day.IsLatestDay)?.Day);
        var rows = (calendar.Days.Length + DayGrid.Columns - 1) / DayGrid.Columns;
        DayGrid.Cell = new(0, (DayGrid.Rect.Height + DayGrid.Spacing) / rows - DayGrid.Spacing);
    }

    protected override void OnDayEnded() => Manager.GetRewardDataByType(DailyLoginRewardType.Monthly, calendars =>
    {
        if (!IsAlive)
            return;
        if (Find(calendars) is { } next)
            SetUp(next);
        else
            base.OnDayEnded();
    });
}

/// <summary>The calendar of a new player or of a seasonal event: a banner and one strip of days.</summary>
public sealed class DailyLoginEventDialog : BaseDailyLoginDialog
{
    [Element] RemoteSprite remoteSprite = null!;
    [Element] Label period = null!;
    [Element] ScrollView strip = null!;

    protected override void SetUp(LoginCalendar calendar)
    {
        base.SetUp(calendar);
        remoteSprite.SetSpriteURL(calendar.Campaign.BackgroundURLs.For(LocalizationManager.Instance.CurrentLanguageCode));
        period.Text = "login-reward/dialog/new-player-campaign/reward-schedule".Format(TimeFormat.Format(calendar.LastDate));
        foreach (var cell in DayGrid.Object.GetAllInChildren<DailyLoginRewardItem>(includeInactive: true))
            cell.ShowDescription();
    }

    /// <summary>Scrolls the strip to today's cell.</summary>
    protected override void OnStart()
    {
        var today = Array.FindIndex(Calendar.Days, day => day.IsLatestDay);
        var cell = DayGrid.Object.Children[today < 0 ? ^1 : today];
        strip.Offset += new Vector2(strip.Rect.FromScreen(cell.Rect.Center).X - strip.Rect.Width / 2, 0);
    }
}

/// <summary>
/// One day of a calendar: claimed, missed, today, or still to come. Before the player's first day it shows only its number.
/// </summary>
public sealed class DailyLoginRewardItem : Component
{
    const float ClaimedAlpha = .35f, MissedAlpha = .55f;

    [Element] Panel frame = null!;
    [Element] Label dayText = null!;
    [Element] RewardPicture picture = null!;
    [Element] Label amountText = null!;
    [Element] Label descriptionText = null!;
    [Element] Icon mark = null!;
    RewardData reward = null!;

    public void Setup(DailyLoginRewardData day)
    {
        var isPending = day is { IsLatestDay: true, IsClaimed: false };
        reward = day.RewardData.GetRewardData().Resolve();
        frame.Style = isPending ? "rewardToday" : day.IsClaimed || day.IsBeforeAccount ? "rewardClaimed"
            : day.RewardData.IsHighlight ? "rewardSpecial" : "reward";
        dayText.Text = day.IsLatestDay ? "login-reward/dialog/today".Get() : "common/misc/day".Format(day.Day);
        picture.Visible = amountText.Visible = !day.IsBeforeAccount;
        picture.Show(reward);
        amountText.Text = reward.GetShortAmount();
        amountText.Alpha = day.IsClaimed ? ClaimedAlpha : 1;
        picture.Group.Alpha = day.IsMissed ? MissedAlpha : amountText.Alpha;
        picture.Group.Grey = day.IsMissed ? 1 : 0;
        mark.Symbol = day.IsClaimed ? "check" : day.IsMissed ? "close" : "";
        mark.Color = World.Screen.Painter.FindColor(day.IsClaimed ? "success" : "error");
    }

    /// <summary>For tall cells: a piece of equipment or a cosmetic shows its name in place of an amount.</summary>
    public void ShowDescription()
    {
        if (reward.Type?.Category is RewardCategory.Equipment or RewardCategory.Cosmetic)
        {
            descriptionText.Text = reward.GetName();
            amountText.Text = "";
        }
    }
}
