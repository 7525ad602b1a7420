using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Lirra.ClanEvents;

/// <summary>Opens the clan event that <see cref="MainMenuEventSelector"/> chooses for the main menu.</summary>
public sealed class EventButton : MenuButton
{
    static bool IsTournament =>
        MainMenuEventSelector.Select(GameData.Current, BackendService.Instance.ServerDateTime) == ClanEventType.Tournament;

    public override int GetNotificationCount() => IsTournament ? 0 : BossFightManager.Instance.ClaimableRewardAmount;

    public override void Refresh()
    {
        base.Refresh();
        Object.GetInChildren<TournamentInfoPanel>(includeInactive: true)!.Visible = IsTournament;
        Object.GetInChildren<BossFightInfoPanel>(includeInactive: true)!.Visible = !IsTournament;
    }

    protected override void OnWake()
    {
        base.OnWake();
        var bosses = BossFightManager.Instance;
        Follow(Refresh, TournamentManager.Instance.PhaseChanged, bosses.PhaseChanged, bosses.CurrentEventUpdated);
    }

    protected override void OnClicked()
    {
        if (IsTournament)
            LirraDialogHelper.ShowTournamentDialog();
        else
            LirraDialogHelper.ShowBossFightDialog();
    }
}

/// <summary>The state of a clan event on the <see cref="EventButton"/>: a status with its countdown, and the clan's rank.</summary>
public abstract class EventInfoPanel : Component
{
    [Element] protected EventInfoView View { get; private set; } = null!;

    /// <summary>Requests the clan's rank, if the player has a clan.</summary>
    protected abstract void RequestInfo();

    protected abstract void Refresh();

    protected void FollowManager(Signal phaseChanged, SignalSource infoChanged)
    {
        Follow(Update, phaseChanged);
        Follow(Refresh, infoChanged);
        View.Status.Finished += Refresh;
    }

    /// <summary>Waits a frame: the button hides the other event's panel after both were built.</summary>
    protected override void OnEnable() => StartRoutine(UpdateSoon());

    IEnumerator UpdateSoon()
    {
        yield return null;
        Update();
    }

    void Update()
    {
        if (!IsActive)
            return;
        Refresh();
        RequestInfo();
    }
}

/// <summary>The elements of an <see cref="EventInfoPanel"/>.</summary>
public sealed class EventInfoView : Component
{
    [Element] Icon icon = null!;
    [Element] Label titleText = null!;
    [Element] SceneObject rankPanel = null!;
    [Element] Label rankText = null!;
    [Element] Label rankScore = null!;

    [Element] public EventTimer Status { get; private set; } = null!;

    public string Symbol { set => icon.Symbol = value; }
    [Localized] public string Title { get => titleText.Text; set => titleText.Text = value; }

    /// <summary>Between two events the button is grey and shows no rank.</summary>
    public void SetOpen(bool isOpen)
    {
        Object.GetInParents<Button>()?.Style = isOpen ? "bannerButton" : "eventClosed";
        rankPanel.SetActive(isOpen);
    }

    public void ShowRank(string titleKey, int rank)
    {
        rankText.Text = titleKey.Get();
        rankScore.Text = ClanEventTexts.OrDash(rank);
    }
}

/// <summary>A clan event's banner among the play modes.</summary>
public abstract class EventModeButton : MenuButton
{
    const float ClosedAlpha = .4f;

    protected EventTimer Status => Object.Find("detailText")!.Get<EventTimer>()!;

    protected void SetLook(bool isOpen, string description)
    {
        Object.Find("bannerImage")!.Get<Image>()!.Alpha = isOpen ? 1 : ClosedAlpha;
        Object.Find("description")!.Get<Label>()!.Text = description;
    }
}

/// <summary>
/// Starts a battle of a clan event. After a battle the event's screen opens by itself, with this button where the result had "Next", so it
/// is disabled at first.
/// </summary>
public sealed class EventBattleButton : Button
{
    const double PauseAfterBattle = 2;

    protected override void OnStart()
    {
        // The main menu has not been seen yet, so the screen has opened by itself.
        if (DialogManager.Instance.GetDialogByType<MainMenuDialog>() is { IsOpened: false })
            DisabledUntil = Clock.UnscaledTime + PauseAfterBattle;
    }
}
