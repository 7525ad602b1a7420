using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Leaderboard;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.BossFights;

/// <summary>A boss of the current set, and the health that he has left.</summary>
public sealed record BossInfo(int Id, BossData? AIData)
{
    public int CurrentHP { get; internal set; }
    public AIEquipment Equipment => GameData.Current.GetAIEquipmentData(Id)!;
}

/// <summary>The player's side of the clan's boss fight: its bosses and scores, the attempts, the milestones and the last battle.</summary>
public sealed class BossFightManager : ClanEventManager<BossFightManager>
{
    Dictionary<int, int> claimedMilestones = [];

    /// <summary>Raised when new info has arrived, or a reply has changed the attempts or the milestones.</summary>
    public Signal CurrentEventUpdated { get; } = new();

    /// <summary>Null until it has come for the current event and clan.</summary>
    public BossFightInfo? CurrentEventInfo { get; private set; }
    public EventClanRecord CurrentClanRecord { get; private set; } = new();
    public UserRecord CurrentPlayerRecord { get; private set; } = new();

    /// <summary>While the clan waits for the next set, this is that set, with its bosses at full health.</summary>
    public BossFightSet? CurrentBossSet { get; private set; }
    public IReadOnlyList<BossInfo> CurrentBossArray { get; private set; } = [];

    /// <summary>The boss of the running or the last battle.</summary>
    public BossInfo? CurrentBoss { get; private set; }
    public BossFightBattleResult? CurrentBattleResult { get; private set; }

    /// <summary>Somebody else had finished the boss of the last battle, and the player has not been told yet.</summary>
    public bool IsKillFail { get; set; }

    /// <summary>The attempts that are left today, and the recharges that were bought.</summary>
    public int BattleAttempt { get; private set; }
    public int RechargeCount { get; private set; }
    public bool ClaimedClanReward { get; private set; }

    public static BossFightGameData? CurrentEventData => GameData.Current.BossFightGameData.GetCurrent(Now);
    public static BossFightGameData? NextEventData => GameData.Current.BossFightGameData.GetNext(Now);

    public static BossFightPhase Phase =>
        CurrentEventData?.GetEventPhase(Now, GameData.Current.GameConfig.BossFightProcessingTime) ?? BossFightPhase.None;

    public static bool IsEventActive => Phase is BossFightPhase.Start or BossFightPhase.Processing;

    /// <summary>When attempts and recharges are reset.</summary>
    public static DateTime NextMidnight => Now.Date.AddDays(1);

    /// <summary>When the next set comes, while the clan waits for it.</summary>
    public DateTime? RespawnTime => CurrentEventInfo?.RespawnTime is { } time && time > Now ? time : null;

    /// <summary>When a player who has changed clans may fight again.</summary>
    public DateTime? Cooldown => CurrentEventInfo?.Cooldown is { } time && time > Now ? time : null;

    public bool IsRechargeAmountLeft => RechargeCount < CurrentEventData?.MaxRechargeAmount;

    /// <summary>The milestones that can be claimed, and the clan's reward, which the dialog claims when it opens.</summary>
    public int ClaimableRewardAmount => ClaimableMilestoneAmount + (ClanReward == null ? 0 : 1);

    public int ClaimableMilestoneAmount => GetMilestones().Count(milestone => milestone.Status == BossFightClaimStatus.Claimable);

    /// <summary>The reward for the clan's final place, while it is due.</summary>
    LeaderboardReward? ClanReward => Phase == BossFightPhase.Rewarding && !ClaimedClanReward
        ? CurrentEventData!.GetClanRewardDataArray(GameData.Current).ForRank(CurrentClanRecord.Rank) : null;

    public List<BossFightClaimMilestoneReward> GetMilestones() => CurrentEventData?.GetMilestones(GameData.Current, Phase,
        CurrentEventInfo?.BossKilledDict ?? [], PlayerClan?.GetCurrentPlayerClanMember()?.JoinTimestamp ?? Now,
        claimedMilestones.Keys) ?? [];

    public BossInfo? GetBossDataById(int id) => CurrentBossArray.FirstOrDefault(boss => boss.Id == id);

    protected override void OnSignedIn()
    {
        base.OnSignedIn();
        AddLocation(GameLocation.BossFight, _ => LirraDialogHelper.ShowBossFightDialog());
        var boards = LeaderboardManager.Instance;
        boards.Add(new(LeaderboardTabType.BossFight, LeaderboardDataType.BossFightClan),
            () => new GetBossFightClanScoreLeaderboardRequest());
        boards.Add(new(LeaderboardTabType.BossFight, LeaderboardDataType.BossFightPlayer),
            () => new GetBossFightPlayerScoreLeaderboardRequest());
    }

    /// <summary>The day counts as a part of the phase, because attempts and recharges are reset at midnight.</summary>
    protected override (IClanEvent?, object) GetState() => (CurrentEventData, (Phase, Now.Date));

    protected override void Reset()
    {
        ClaimedClanReward = false;
        Apply(new());
    }

    /// <summary>Does nothing without a clan or an event.</summary>
    /// <param name="waiting">Shows the loading overlay until the answer.</param>
    public void RequestEventInfo(Component? waiting = null)
    {
        if (PlayerClan != null && CurrentEventData != null)
            Request(new RequestBossFightInfo(), waiting, reply =>
            {
                // Around the start of an event the two clocks may differ on which one is current.
                if (reply.BossInfo?.BossEventID != CurrentEventData?.BossEventID)
                    return;
                Apply(reply);
                CurrentEventUpdated.Raise();
            });
    }

    void Apply(BossFightInfoResponse reply)
    {
        var data = GameData.Current;
        var info = reply.BossInfo;
        CurrentEventInfo = info;
        CurrentClanRecord = reply.ClanRecord;
        CurrentPlayerRecord = reply.PlayerRecord;
        BattleAttempt = info?.BattleAttempt ?? 0;
        RechargeCount = info?.RechargeCount ?? 0;
        ClaimedClanReward |= reply.ClaimedClanReward;
        claimedMilestones = reply.ClaimedMilestoneRewards;
        CurrentBossSet = info == null ? null : data.GetBossFightSetByID(info.BossSetID);
        CurrentBossArray = [.. info?.BossRemainingHPDict
            .Select(boss => new BossInfo(boss.Key, data.GetBossDataByAINumber(boss.Key)) { CurrentHP = boss.Value }) ?? []];
    }

    /// <summary>Fights a boss of the current set, if the server agrees. A refusal means that the shown state is old.</summary>
    public void EnterBattle(int id)
    {
        if (GetBossDataById(id) is not { } boss)
            return;
        CurrentBoss = boss;
        this.Ask(new RequestBossFightStartBattle(id), reply =>
        {
            boss.CurrentHP = reply.BossRemainingHP;
            BattleController.Instance.StartBossFightFlow();
        }, failed: () => RequestEventInfo());
    }

    /// <summary>A battle has ended.</summary>
    public void UpdateData(EndBossFightMatchData data)
    {
        CurrentBattleResult = data.BattleResult;
        IsKillFail = data.BattleResult.IsTooLate();
        BattleAttempt = data.BattleAttempt;
        CurrentClanRecord = CurrentClanRecord with { ClanScore = data.ClanTotalScore };
        GetBossDataById(data.BattleResult.AiNumber)?.CurrentHP = data.BattleResult.RemainingHP;
        CurrentEventUpdated.Raise();
    }

    public void SendRechargeRequest()
    {
        var attempts = BattleAttempt;
        var hardCurrency = CurrentPlayer.Profile.HardCurrency;
        this.Ask(new RequestBossFightRecharge(), reply =>
        {
            LirraAnalyticsBossBattle.Instance.LogBossEnergyAttempt(reply.BattleAttempt, attempts, hardCurrency);
            BattleAttempt = reply.BattleAttempt;
            RechargeCount = reply.RechargeCount;
            CurrentEventUpdated.Raise();
        }, failed: () => RequestEventInfo());
    }

    public void ClaimMilestone(BossFightClaimMilestoneReward milestone, Action<RewardResponseData> claimed) =>
        this.Ask(new RequestBossFightClaimMilestoneReward(milestone.BossSet.BossSetID, milestone.ClaimNumber), reply =>
        {
            LirraAnalyticsBossBattle.Instance.LogBossMilestoneReward(reply);
            claimedMilestones = reply.ClaimedMilestoneRewards;
            CurrentEventUpdated.Raise();
            claimed(reply);
        }, failed: () => RequestEventInfo());

    /// <summary>Claims the reward for the clan's final place, when one is due. The callback runs only if something was granted.</summary>
    public void ClaimClanReward(Action<LeaderboardReward, RewardResponseData> granted)
    {
        if (ClanReward is not { } reward)
            return;
        ClaimedClanReward = true;
        this.Ask(new RequestBossFightClaimClanReward(), reply =>
        {
            if (!reply.Claimed)
                LirraAnalyticsBossBattle.Instance.LogBossClaimEndedReward(reply);
            if (reply.HasRewards())
                granted(reward, reply);
        }, failed: () => ClaimedClanReward = false);
    }
}

/// <summary>Reopens the boss fight dialog after a boss battle.</summary>
sealed class BossFightAutoOpen() : AutoOpen(order: 100)
{
    public override bool TryOpen()
    {
        var isDue = BossFightManager.Instance.IsAutoOpenDialog && CurrentPlayer.Profile.ClanID != "";
        BossFightManager.Instance.IsAutoOpenDialog = false;
        if (isDue)
            LirraDialogHelper.ShowBossFightDialog();
        return isDue;
    }
}
