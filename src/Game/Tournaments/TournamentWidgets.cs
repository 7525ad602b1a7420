using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Tournaments;

/// <summary>The tournament on the main menu. It shows the clan's and the player's rank in turn.</summary>
public sealed class TournamentInfoPanel : EventInfoPanel
{
    const double SecondsPerRank = 4;

    bool showsClanRank = true;

    static TournamentManager Manager => TournamentManager.Instance;

    protected override void OnWake() => FollowManager(Manager.PhaseChanged, Manager.CurrentTournamentInfoChanged);

    protected override void RequestInfo()
    {
        if (TournamentManager.HasActiveTournament())
            Manager.RequestCurrentTournamentInfo();
    }

    protected override void Refresh()
    {
        var cup = TournamentManager.GetCurrentTournamentData();
        var isActive = TournamentManager.HasActiveTournament();
        var isRunning = TournamentManager.Phase is TournamentPhase.Start or TournamentPhase.Processing;
        View.SetOpen(isActive);
        if (isRunning && CurrentPlayer.Profile.ClanID != "")
            View.Status.CountDown(cup!, GameData.Current.GameConfig.TournamentProcessingTime);
        else if (isActive)
            View.Status.Stop((isRunning ? "tournament/button/started-state" : "tournament/button/reward-state").Get());
        else if (TournamentManager.GetNextTournament() is { } next)
            View.Status.CountDown(next.StartDate, "common/misc/starts-in-format");
        else
            View.Status.Stop((cup == null ? "tournament/button/not-available" : "tournament/button/ended-state").Get());
        var info = Manager.CurrentTournamentInfo;
        View.ShowRank(showsClanRank ? "tournament/overview/clan-rank" : "tournament/overview/player-rank",
            (showsClanRank ? info?.ClanStat.Rank : info?.PersonalStat.Rank) ?? 0);
    }

    protected override void OnFrame()
    {
        if (showsClanRank == ((int)(Clock.Time / SecondsPerRank) % 2 == 0) || !CurrentPlayer.Exists)
            return;
        showsClanRank = !showsClanRank;
        Refresh();
    }
}

/// <summary>The tournament among the play modes.</summary>
public sealed class TournamentButton : EventModeButton
{
    protected override void OnWake()
    {
        base.OnWake();
        Follow(Refresh, TournamentManager.Instance.PhaseChanged);
    }

    public override void Refresh()
    {
        base.Refresh();
        var cup = TournamentManager.GetCurrentTournamentData();
        var next = TournamentManager.GetNextTournament();
        if (CurrentPlayer.Profile.ClanID == "")
            Show(false, "", "tournament/button/no-clan-state");
        else if (TournamentManager.Phase is TournamentPhase.Start or TournamentPhase.Processing)
            Show(true, "tournament/button/started-state", cup!.LocalizationName);
        else if (next == null)
            Show(false, cup == null ? "tournament/button/not-available" : "tournament/button/ended-state", cup?.LocalizationName ?? "");
        else
        {
            SetLook(false, next.LocalizationName.Get());
            Status.CountDown(next.StartDate, "common/misc/starts-in-format");
        }
    }

    void Show(bool isOpen, string statusKey, string descriptionKey)
    {
        SetLook(isOpen, descriptionKey == "" ? "" : descriptionKey.Get());
        Status.Stop(statusKey == "" ? "" : statusKey.Get());
    }

    protected override void OnClicked() => LirraDialogHelper.ShowTournamentDialog();
}

/// <summary>Starts a tournament battle at once, and tells how many are left where they are limited. Only the gallery shows it.</summary>
public sealed class TournamentBattleButton : Button
{
    [Element] Label remainingCountText = null!;

    protected override void OnWake() => Clicked += () => BattleController.Instance.StartTournamentBattleFlow();

    public void SetActive(bool isActive) => Interactable = isActive;
    public void SetRemainingBattle(int count) => remainingCountText.Text = $"{count}";
}

/// <summary>A strip of loot boxes and currencies. Only the gallery shows it.</summary>
public sealed class TournamentRewardDrawer : Component
{
    readonly List<TournamentRewardItem> rewardItems = [];

    public IReadOnlyList<TournamentRewardItem> GetAllRewardItems() => rewardItems;

    /// <param name="isMVP">The currencies are a bonus for the best fighter.</param>
    public void Setup(IEnumerable<RewardData> rewards, bool isMVP)
    {
        CleanUp();
        foreach (var reward in GameData.Current.Resolve(rewards, CurrentPlayer.Profile).Where(reward => reward.Type != RewardType.Skin))
        {
            rewardItems.Add(World.Layouts.Build<TournamentRewardItem>(Object));
            rewardItems[^1].Init(reward, isMVP);
        }
    }

    public void SetRewardGrayscale(bool isGrayscale) => rewardItems.ForEach(item => item.SetGrayscale(isGrayscale));

    public void CleanUp()
    {
        rewardItems.ForEach(item => item.Object.DestroyNow());
        rewardItems.Clear();
    }
}

/// <summary>One cell of a <see cref="TournamentRewardDrawer"/>. A loot box opens its contents.</summary>
public sealed class TournamentRewardItem : Button
{
    [Element] RewardPicture picture = null!;
    [Element] Label amountText = null!;
    [Element] Label multiplyAmount = null!;
    [Element] Label multiplyMessage = null!;

    public void Init(RewardData reward, bool isMVP)
    {
        picture.Show(reward);
        if (reward.Type?.Currency is { } currency)
            picture.SetSprite(currency.GetGameData().GetTournamentRewardCurrencySpritePath());
        var box = reward.GetItem() as GameDataLootbox;
        amountText.Text = isMVP && box == null ? "tournament/rewards/mvp-bonus".Format(reward.Amount.ToText()) : reward.Amount.ToText();
        if (box != null)
            Clicked += () => LootBoxInfoDialog.Show(box);
    }

    public void SetGrayscale(bool isGrayscale) => Object.GetOrAdd<CanvasGroup>().Grey = isGrayscale ? 1 : 0;
    public void SetMultiply(int multiplier, string message) => (multiplyAmount.Text, multiplyMessage.Text) = ($"X{multiplier}", message);
}
