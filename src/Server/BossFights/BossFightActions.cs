/*
 * Lets clan members fight the bosses of the current event, buy new attempts, claim rewards and
 * read the log and rankings. BossFightAction first brings the player's attempts up to date, then
 * hands the concrete action a BossFightVisit with the fight, its phase, the scores and the clan's
 * bosses. A battle takes two requests: the start uses up an attempt and notes boss, clan and set,
 * and the end checks the report against that note before counting it. The bosses are looked up by
 * clan, so clan mates can change them in between.
 */
namespace Quenvar.Lirra.Server;

/// <summary>The current boss fight, with what concerns one member of a clan.</summary>
sealed record BossFightVisit(Membership Actor, BossFightGameData Fight, BossFightPhase Phase, EventScores Scores, ClanBossFight Bosses)
{
    /// <summary>
    /// Not null here, because BossFightAction gives the account its attempts before it makes the
    /// visit.
    /// </summary>
    public BossFightAttempts Attempts => Actor.Account.BossFight!;

    /// <summary>Whoever has fought for another clan in this event waits until the midnight after joining.</summary>
    public DateTime Cooldown => Scores.Scores.Exists(score => score.PlayerID == Actor.ID && score.ClanID != Actor.Clan.ID)
        ? Actor.Member.JoinTimestamp.Date.AddDays(1) : default;

    /// <summary>
    /// Gives the claimed numbers as keys, each with the value 1, and nothing for a player without
    /// claims. A number stored twice would make ToDictionary throw.
    /// </summary>
    public Dictionary<int, int> GetClaimedMilestones() =>
        Scores.Milestones.GetValueOrDefault(Actor.ID, []).ToDictionary(number => number, _ => 1);
}

/// <summary>An action of a clan member in the current boss fight.</summary>
abstract class BossFightAction<TRequest, TResponse> : MemberAction<TRequest, TResponse>
    where TRequest : GameRequest<TResponse> where TResponse : class
{
    protected BossFights BossFights => Feature<BossFights>();

    protected sealed override TResponse Answer(TRequest request, Membership actor)
    {
        var fight = BossFights.GetCurrent();
        var player = actor.Account;
        // Covers a player without attempts as well as one whose attempts are from another event.
        // It must come before the daily refill, which works on the record made here.
        if (player.BossFight?.EventID != fight.BossEventID)
            player.BossFight = new() { EventID = fight.BossEventID };
        // Sets the attempts instead of adding to them: with a maximum of 3, a player with 1 left
        // has 3 the next day, not 4. The copy keeps the open battle, so one begun before midnight
        // can still be ended after it.
        if (player.BossFight.Day < Now.Date)
            player.BossFight = player.BossFight with { Day = Now.Date, Left = fight.MaxBattleAttempt, Recharges = 0 };
        var phase = fight.GetEventPhase(Now, GameData.GameConfig.BossFightProcessingTime);
        return Answer(request, new BossFightVisit(actor, fight, phase, BossFights.Open(fight), BossFights.GetBosses(fight, actor.Clan.ID)));
    }

    protected abstract TResponse Answer(TRequest request, BossFightVisit visit);
}

sealed class GetBossFightInfoAction : BossFightAction<RequestBossFightInfo, BossFightInfoResponse>
{
    /// <summary>
    /// Changes nothing itself, but the attempts it shows are already today's, because the base
    /// class has renewed them.
    /// </summary>
    protected override BossFightInfoResponse Answer(RequestBossFightInfo request, BossFightVisit visit)
    {
        var (actor, fight, _, scores, bosses) = visit;
        return new()
        {
            BossInfo = new()
            {
                BossEventID = fight.BossEventID, BossSetID = bosses.GetSet(fight, GameData).BossSetID,
                BossSetClearedAmount = bosses.ClearedSets, RespawnTime = bosses.RespawnTime, BossRemainingHPDict = bosses.RemainingHP,
                BossKilledDict = bosses.Killed, BattleAttempt = visit.Attempts.Left, RechargeCount = visit.Attempts.Recharges,
                Cooldown = visit.Cooldown,
            },
            ClanRecord = BossFights.GetClanRow<EventClanRecord>(scores, BossFights.GetClanStanding(fight, actor)),
            PlayerRecord = BossFights.GetPlayerRow(scores.RankPlayers(actor.Clan.ID).Of(actor.ID)),
            ClaimedClanReward = scores.Rewarded.Contains(actor.ID),
            ClaimedMilestoneRewards = visit.GetClaimedMilestones(),
        };
    }
}

sealed class StartBossFightBattleAction : BossFightAction<RequestBossFightStartBattle, BossFightStartBattleResponse>
{
    protected override BossFightStartBattleResponse Answer(RequestBossFightStartBattle request, BossFightVisit visit)
    {
        var bosses = visit.Bosses;
        var attempts = visit.Attempts;
        if (visit.Phase != BossFightPhase.Start || Now < bosses.RespawnTime || Now < visit.Cooldown || attempts.Left == 0)
            throw new Refused(ErrorCode.BadRequest, "refused/boss-not-now");
        // A number that is not among the clan's bosses also gives 0, and so is refused like a
        // beaten boss.
        if (bosses.RemainingHP.GetValueOrDefault(request.AINumber) is var hp && hp == 0)
            throw new Refused(ErrorCode.NotFound, "refused/boss-down");
        // Paid at the start, so a battle that is never reported still costs an attempt. Starting
        // another one overwrites the note of the open battle, which can then no longer be ended.
        attempts.Left--;
        attempts.OpenBoss = request.AINumber;
        attempts.OpenClanID = visit.Actor.Clan.ID;
        // Lets the end of the battle notice a change of set. If this notes 2 and the clan then
        // beats the set, ClearedSets is 3 when the report comes, and its damage is not counted
        // against the bosses of the next set.
        attempts.OpenSet = bosses.ClearedSets;
        return new() { BossRemainingHP = hp };
    }
}

sealed class EndBossFightBattleAction : BossFightAction<EndBossFightMatchRequest, EndBossFightMatchData>
{
    /// <summary>
    /// The damage passed on is the lower of the report and the bound from BossDamage: a report of
    /// 9000 under a bound of 6000 goes to CountBattle as 6000. The bound is worked out from the
    /// account as it is at the end of the battle, not at its start.
    /// </summary>
    protected override EndBossFightMatchData Answer(EndBossFightMatchRequest request, BossFightVisit visit)
    {
        var (actor, fight, _, scores, bosses) = visit;
        var attempts = visit.Attempts;
        var boss = request.AINumber;
        // With no open battle OpenBoss is null and matches no number. A player who has changed
        // clans since the start is refused too, so his damage does not go to the new clan.
        if (attempts.OpenBoss != boss || attempts.OpenClanID != actor.Clan.ID)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        // Closes the battle whatever its result, so a report sent twice counts once and the second
        // is refused.
        attempts.OpenBoss = null;
        // During the battle others may have beaten the whole set, or the event may have ended.
        var result = attempts.OpenSet != bosses.ClearedSets ? new() { AiNumber = boss }
            : scores.IsClosed ? new() { AiNumber = boss, RemainingHP = bosses.RemainingHP[boss] }
            : BossFights.CountBattle(fight, scores, actor.Clan.ID, new()
            {
                PlayerID = actor.ID, PlayerName = actor.Account.Data.User.Name, ClanRole = actor.Role,
                WeaponType = PresetRules.GetWeaponType(actor.Account.Data.User.ActivePreset), AINumber = boss, TimeStamp = Now,
                TotalDamage = Math.Min(request.DamageDone, BossDamage.GetMax(GameData, actor.Account, GameData.GetAIEquipmentData(boss)!)),
            });
        // Also runs for a battle that came too late to count, whose result was made without a
        // damage figure.
        Report(actor.Account, new BossDamaged(result.DamageDealt));
        return new() { BattleResult = result, ClanTotalScore = bosses.Score, BattleAttempt = attempts.Left, Cooldown = visit.Cooldown };
    }
}

sealed class RechargeBattleAttemptAction : BossFightAction<RequestBossFightRecharge, BossFightRechargeResponse>
{
    protected override BossFightRechargeResponse Answer(RequestBossFightRecharge request, BossFightVisit visit)
    {
        var player = visit.Actor.Account;
        var fight = visit.Fight;
        var attempts = visit.Attempts;
        // Recharging is open only to a player with no attempts left, so setting Left below
        // discards none. The daily refill puts Recharges back to 0, which makes the maximum a
        // limit per day.
        if (visit.Phase != BossFightPhase.Start || attempts.Left > 0 || attempts.Recharges >= fight.MaxRechargeAmount)
            throw new Refused(ErrorCode.BadRequest, "refused/boss-no-recharge");
        player.Pay(CurrencyID.HardCurrency, fight.RechargePrice);
        attempts.Left = fight.MaxBattleAttempt;
        attempts.Recharges++;
        return new() { User = player.Data.User, BattleAttempt = attempts.Left, RechargeCount = attempts.Recharges };
    }
}

sealed class ClaimMilestoneRewardAction : BossFightAction<RequestBossFightClaimMilestoneReward, BossFightClaimMilestoneRewardResponseData>
{
    protected override BossFightClaimMilestoneRewardResponseData Answer(RequestBossFightClaimMilestoneReward request, BossFightVisit visit)
    {
        var (actor, fight, phase, scores, bosses) = visit;
        // Stores the collection in the scores even when it is new and empty. Without that
        // assignment, a first claim would be added to a loose collection and lost.
        var claimed = scores.Milestones[actor.ID] = scores.Milestones.GetValueOrDefault(actor.ID, []);
        var milestone = fight.GetMilestones(GameData, phase, bosses.Killed, actor.Member.JoinTimestamp, claimed)
            .Find(one => one.ClaimNumber == request.ClaimNumber && one.BossSet.BossSetID == request.BossSetID);
        // A milestone that was not found is null and fails this test as well, so a wrong number or
        // set is refused like a reward that is not claimable.
        if (milestone?.Status != BossFightClaimStatus.Claimable)
            throw new Refused(ErrorCode.BadRequest, "refused/event-no-reward");
        // Must precede the reply, which reads the same collection and has to include this claim.
        claimed.Add(milestone.ClaimNumber);
        return Grant(actor.Account, milestone.Reward.GetRewardData(),
            new BossFightClaimMilestoneRewardResponseData { ClaimedMilestoneRewards = visit.GetClaimedMilestones() });
    }
}

sealed class GetBossFightRewardAction : BossFightAction<RequestBossFightClaimClanReward, EventClaimRewardResponseData>
{
    /// <summary>
    /// The reward goes by the clan's place; the second value that Claim offers is not used.
    /// </summary>
    protected override EventClaimRewardResponseData Answer(RequestBossFightClaimClanReward request, BossFightVisit visit) =>
        BossFights.Claim(visit.Fight, visit.Actor, (clanPlace, _) => [visit.Fight.GetClanRewardDataArray(GameData).ForRank(clanPlace)]);
}

sealed class GetBossBattleLogAction : BossFightAction<RequestBossBattleLog, BossBattleLogResponse>
{
    protected override BossBattleLogResponse Answer(RequestBossBattleLog request, BossFightVisit visit) =>
        new() { BossBattleLogs = [.. visit.Bosses.Log] };
}

sealed class GetBossFightClanLeaderboardAction
    : BossFightAction<GetBossFightClanScoreLeaderboardRequest, ClanScoreLeaderboardData<EventClanRecord>>
{
    /// <summary>
    /// Passes on the row builder that the info reply uses for its clan record, so both show a clan
    /// in the same form.
    /// </summary>
    protected override ClanScoreLeaderboardData<EventClanRecord> Answer(
        GetBossFightClanScoreLeaderboardRequest request, BossFightVisit visit) =>
        BossFights.GetClanBoard(request, visit.Actor.Clan.ID, BossFights.GetClanRow<EventClanRecord>);
}

sealed class GetBossFightMemberLeaderboardAction : BossFightAction<GetBossFightPlayerScoreLeaderboardRequest, PlayerScoreLeaderboardData>
{
    protected override PlayerScoreLeaderboardData Answer(GetBossFightPlayerScoreLeaderboardRequest request, BossFightVisit visit) =>
        BossFights.GetPlayerBoard(request, visit.Actor.ID, visit.Actor.Clan.ID);
}
