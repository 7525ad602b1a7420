using Quenvar.Lirra.ClanEvents;

namespace Quenvar.Lirra.BossFights;

/// <summary>The screen of the current boss fight. After its end it claims the clan's reward and shows it.</summary>
public sealed class BossFightDialog : ClanEventDialog
{
    [Element] Label eventName = null!;
    [Element] Label eventDuration = null!;
    [Element] Button chatButton = null!;

    static BossFightManager Manager => BossFightManager.Instance;
    static BossFightGameData Fight => BossFightManager.CurrentEventData!;

    protected override IClanEvent Event => Fight;

    /// <summary>Needs a clan and an event that has begun; <see cref="LirraDialogHelper.ShowBossFightDialog"/> checks both.</summary>
    internal static void Show() => Show<BossFightDialog>();

    protected override void OnCreated()
    {
        base.OnCreated();
        chatButton.Clicked += () => LirraDialogHelper.ShowClanDialog();
        Follow(Refresh, Manager.CurrentEventUpdated);
        Follow(OnPhaseChanged, Manager.PhaseChanged);
        Follow(() => Manager.RequestEventInfo(this), Manager.PhaseChanged);
        Follow(ClaimClanReward, Manager.CurrentEventUpdated);
        Manager.RequestEventInfo(this);
    }

    protected override void OnActive()
    {
        base.OnActive();
        MainBGMPlayer.PlayBGM(SoundIDs.BossFightMainTheme);
        if (!Manager.IsKillFail)
            return;
        Manager.IsKillFail = false;
        LirraDialogHelper.ShowMessage("boss-fight/too-late/title".Get(), "boss-fight/too-late/message".Get());
    }

    protected override EventContent BuildContent(EventTabType tab) => tab switch
    {
        EventTabType.Overview => World.Layouts.Build<BossFightOverviewContent>(ContentParent),
        EventTabType.Rules => World.Layouts.Build<BossFightRulesContent>(ContentParent),
        EventTabType.Rewards => World.Layouts.Build<BossFightRewardContent>(ContentParent),
        _ => World.Layouts.Build("BossFightLeaderboardContent", ContentParent).Get<EventLeaderboard>()!,
    };

    protected override void ShowFigure(EventTabType tab)
    {
        var data = GameData.Current;
        if (tab == EventTabType.Overview)
            Figure.Visible = false;
        else if (tab == EventTabType.Rules)
            Figure.ShowBoss(data.GetBossDataByAINumber(Fight.GetBossFightSetArray(data)[^1].GetBossIDs()[0])!);
        else
            Figure.ShowPrize(Fight.GetClanRewardDataArray(data).FirstOrDefault()?.SkinSetReward ?? "");
    }

    protected override void Refresh()
    {
        base.Refresh();
        eventName.Text = Fight.LocalizationName.Get();
        eventDuration.Text = Fight.GetDates();
        GetTab(EventTabType.Rewards).Object.GetInChildren<Badge>(includeInactive: true)!.Count = Manager.ClaimableRewardAmount;
    }

    void ClaimClanReward()
    {
        if (!IsClosing)
            Manager.ClaimClanReward((reward, grant) => EventRewardDialog.Show(Fight, Manager.CurrentClanRecord, reward)
                .DialogClosed += _ => RewardDialog.ShowConverted(grant.ConvertedRewards));
    }
}

/// <summary>The rules of the boss fight, below the story of this one.</summary>
public sealed class BossFightRulesContent : EventContent
{
    [Element] Label storyText = null!;

    public override void Refresh() => storyText.Text = BossFightManager.CurrentEventData!.LocalizationStory.Get();
}

/// <summary>Lists the rewards for each clan rank, and the milestones.</summary>
public sealed class BossFightRewardContent : EventContent
{
    [Element] Toggle clanToggle = null!;
    [Element] Badge milestoneBadge = null!;
    [Element] VirtualList<BaseEventReward> clanList = null!;
    [Element] VirtualList<BossFightClaimMilestoneReward> milestoneList = null!;

    protected override void OnWake() => clanToggle.Changed += _ => Refresh();

    public override void Refresh()
    {
        var manager = BossFightManager.Instance;
        clanList.Visible = clanToggle.IsOn;
        milestoneList.Visible = !clanToggle.IsOn;
        clanList.Items = BossFightManager.CurrentEventData!.GetClanRewardDataArray(GameData.Current);
        milestoneList.Items = [.. manager.GetMilestones().OrderByDescending(milestone => milestone.ClaimNumber)];
        milestoneBadge.Count = manager.ClaimableMilestoneAmount;
    }
}

/// <summary>The reward for one cleared set: to be claimed, claimed, still locked, or out of reach.</summary>
public sealed class DetailEventMilestoneRewardRow : ListRow<BossFightClaimMilestoneReward>
{
    const float OutOfReachAlpha = .45f;

    [Element] Panel ground = null!;
    [Element] Label numberText = null!;
    [Element] Label rewardNameText = null!;
    [Element] Label levelText = null!;
    [Element] EventRewardStrip rewards = null!;
    [Element] Button claimButton = null!;

    protected override void OnWake() => claimButton.Clicked += () => BossFightManager.Instance.ClaimMilestone(Item, reply =>
        RewardDialog.Show(reply).Object.GetInChildren<RewardItemPanel>(includeInactive: true)!.AnimationSound = "ClaimDailyReward");

    protected override void OnShown(BossFightClaimMilestoneReward milestone)
    {
        var level = GameData.Current.GetAIEquipmentData(milestone.BossSet.GetBossIDs()[0])?.Level;
        numberText.Text = $"{milestone.ClaimNumber}";
        rewardNameText.Text = milestone.BossSet.BossSetName.Get();
        levelText.Text = "common/misc/level-short".Format(level?.ToString() ?? "-");
        rewards.SetDetail(milestone.Reward);
        (ground.Style, claimButton.Style, claimButton.Symbol, var textKey) = milestone.Status switch
        {
            BossFightClaimStatus.Claimable => ("rowFirst", "primary", "gift", "claim"),
            BossFightClaimStatus.Claimed => ("rewardClaimed", "secondary", "check", "claimed"),
            _ => ("row", "secondary", "lock", "claim"),
        };
        claimButton.Text = $"common/buttons/{textKey}".Get();
        claimButton.Interactable = milestone.Status == BossFightClaimStatus.Claimable;
        claimButton.Visible = milestone.Status != BossFightClaimStatus.Disable;
        Object.GetOrAdd<CanvasGroup>().Alpha = claimButton.Visible ? 1 : OutOfReachAlpha;
    }
}
