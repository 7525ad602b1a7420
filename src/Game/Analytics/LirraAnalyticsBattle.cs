/*
 * Turns the search for an opponent and the course of a played battle into analytics events. The
 * search methods keep two clock readings, which later events give as the matchmaking time.
 * BattleReport calls the methods for the battle's start, the card uses and the round ends, and
 * passes itself as the source of the figures. DescribeEnd builds the keys that the events at a
 * battle's end share. Keys within one event must differ, because Log loses the whole event when a
 * key with a value comes twice.
 */
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Analytics;

/// <summary>Reports the search for an opponent, and what the <see cref="BattleReport"/> of a played battle has collected.</summary>
public sealed class LirraAnalyticsBattle : BaseLirraAnalyticsModule<LirraAnalyticsBattle>
{
    /// <summary>
    /// The first limits the numbered card keys at the end of a battle; the second fixes how many
    /// rounds get a card count, fought or not.
    /// </summary>
    const int CardHistoryLimit = 20, CountedRounds = 3;

    /// <summary>
    /// Unscaled clock readings in seconds. A new BattleReport sets both to 0, so a search has to
    /// start after its report is built, or its time is lost.
    /// </summary>
    double matchmakingStartTime, matchmakingEndTime;

    static double Now => World.Current.Clock.UnscaledTime;
    static Field TotalPVPBattle => ("totalPVPBattle", Player.PlayerStats.Stats.TotalFights - Player.PlayerStats.Stats.TotalAIMatches);
    Field MatchmakingTime => ("matchmakingTime", (float)(matchmakingEndTime - matchmakingStartTime));

    /// <summary>Forgets the last search, however it ended.</summary>
    internal void ClearMatchmakingTime() => matchmakingStartTime = matchmakingEndTime = 0;

    public void LogMatchmakingStart(BattleType type)
    {
        // Both get the same reading, so the time is 0 until OnMatchmakingSuccess moves the end: a
        // start at 100 and a queue entry at 102.5 give 2.5.
        matchmakingStartTime = matchmakingEndTime = Now;
        Log("matchmakingStart", () => [Describe(type), Rating, TotalPVPBattle, GetBracket(Player.User), GetBuffer(Player.User)]);
    }

    /// <summary>Called when the server has put the player into its queue.</summary>
    public void OnMatchmakingSuccess() => matchmakingEndTime = Now;

    public void LogMatchmakingCancel(BattleType type) =>
        Log("matchmakingCancel", () => [Describe(type), Rating, GetBracket(Player.User), GetBuffer(Player.User)]);

    public void LogWatchReplay(MatchReplayData match) => Log("watchReplay", () =>
        [Describe(match.IsTournamentMode ? BattleType.TournamentPVP : BattleType.PVP), ("roomID", match.Replay[0].RoomId)]);

    /// <summary>
    /// Needs BattleReport.Follow first: it creates Mine and Enemy, and without them the read fails
    /// and the event is lost.
    /// </summary>
    internal void LogBattleStart(BattleReport battle) => Log("battleStart", () =>
    [
        Describe(battle.Type), ("aiEnemy", battle.IsAIBattle), MatchmakingTime, ("sceneName", battle.Data.Scene.Scene.ToString()),
        GraphicQuality, NetworkType, battle.RoomID, TotalPVPBattle, GetBracket(Player.User), .. battle.Mine.DescribeStart(),
        .. battle.Enemy.DescribeStart(), ("relayRegion", battle.RelayRegion), GetBuffer(Player.User),
    ]);

    internal void LogCardUse(BattleReport battle, CardUse logged) => Log("cardUse", () =>
    {
        var use = logged.Use;
        // Null when no card of the enemy overlapped this one; the keys about the enemy's card are
        // then null as well, and Log leaves them out.
        var enemy = logged.EnemyUse;
        return
        [
            Rank, battle.RoomID, ("averageFPS", use.AverageFPS), ("cardID", use.Card.GameDataID), ("cardSuccess", use.IsSuccess),
            ("cardBlocked", use.IsBlocked), ("cardDodged", use.IsDodged), ("cardType", use.Card.CardType),
            ("cardLevel", use.Card.Level), ("finalDamage", (int)use.FinalDamage), ("isSpecialAttack", use.IsSpecialAttack),
            ("minFPS", use.MinFPS), ("stamina", (float)use.StaminaBeforeConsumption), ("staminaConsumed", use.ConsumedStamina),
            ("roundNumber", logged.RoundNumber), ("playerPosition", (float)use.PlayerPosition), ("enemyPosition", (float)use.EnemyPosition),
            ("cardDefCategory", GetDefenseCategory(use.Card)), ("enemyCardID", enemy?.Card.GameDataID),
            ("enemyCardLevel", enemy?.Card.Level), ("enemyCardSuccess", enemy?.IsSuccess),
            ("enemyCardDefCategory", GetDefenseCategory(enemy?.Card)), ("prevCardID", use.PreviousCardID),
        ];
    });

    /// <summary>The result's key is "roundResult1" in every round.</summary>
    internal void LogRoundEnd(BattleReport battle, RoundReport round) => Log("roundEnd", () =>
    [
        battle.RoomID, ("roundNumber", round.Number), ("timeLeft", round.TimeLeft), ("roundResult1", round.Mine.Result.WinState),
        .. RoundReport.DescribeTaps([round]), .. battle.Mine.DescribeDistances([round]), .. battle.Enemy.DescribeDistances([round]),
        Describe(battle.Type), .. battle.Mine.DescribeRoundEnd(round), .. battle.Enemy.DescribeRoundEnd(round),
    ]);

    /// <param name="scores">What a tournament adds.</param>
    internal void LogBattleEnd(BattleReport battle, params Field[] scores) => Log("battleLog", () =>
    {
        // Without a relay the three relay times are left out, while "relayRegion" is still sent as
        // an empty text.
        var relay = battle.RelayRegion != null ? battle.Performance.RelayRTCollector : null;
        // Bracket and buffer come from the rating before the battle, as the profile may already
        // hold a new one. If the computer takes over in round 2 of an online match, "aiEnemyStart"
        // is false, "aiEnemyEnd" is true and "roundReplacedAI" is 2.
        return
        [
            .. DescribeEnd(battle), ("pvpRatingBeforeBattle", battle.RatingBefore),
            ("pvpRatingChange", battle.Data.Rewards?.PVPRating ?? 0),
            GetBracket(battle.RatingBefore, battle.WasOnBufferRating), .. scores, ("minRelayRT", relay?.Min), ("maxRelayRT", relay?.Max),
            ("averageRelayRT", relay?.Average), GetBuffer(battle.RatingBefore, battle.WasOnBufferRating),
            ("timeReplacedAI", battle.ReplacedByAI?.Time), ("roundReplacedAI", battle.ReplacedByAI?.Round),
            ("enemyClanID", battle.Enemy.User.ClanID is { Length: > 0 } clan ? clan : null), ("aiEnemyStart", battle.IsAIBattle),
            ("relayRegion", battle.RelayRegion ?? ""), ("aiEnemyEnd", battle.IsAIBattle || battle.ReplacedByAI != null), MatchmakingTime,
            ("enemyPVPRating", battle.Enemy.User.PVPRating), .. battle.Rounds.SelectMany(round => round.DescribeHistory(hasEnemy: true)),
            .. battle.Mine.DescribeEnd(battle.Rounds), .. battle.Enemy.DescribeEnd(battle.Rounds), battle.Enemy.Level,
        ];
    });

    /// <summary>The keys with which "battleLog", "chapterBattleLog" and "bossBattleLog" begin.</summary>
    internal static IEnumerable<Field> DescribeEnd(BattleReport battle)
    {
        var frameRate = battle.Performance.FPSCollector;
        // Card uses are numbered from 1 with the oldest first, after the cut to the last 20: of 25
        // uses, the sixth becomes number 1 and the last number 20. A boss fight skips
        // DescribeResult, so it has no "battleResult", round results or card counts here.
        return
        [
            Describe(battle.Type), Level, Rating, Rank, ("minFPS", frameRate.Min), ("maxFPS", frameRate.Max),
            ("averageFPS", frameRate.Average), battle.RoomID, TotalPVPBattle, ("battleProgression", battle.GetCurrentBattleTime()),
            .. RoundReport.DescribeTaps(battle.Rounds), .. battle.Mine.DescribeDistances(battle.Rounds), ("playerName", Player.User.Name),
            ClanID, .. battle.Type == BattleType.BossFight ? [] : DescribeResult(battle),
            .. battle.CardHistory.TakeLast(CardHistoryLimit).SelectMany((card, index) => DescribeHistory(card, index + 1)),
            .. LirraAnalyticsCosmetic.GetSkinIDParameters(CurrentPlayer.EquipmentSkinManager.GetCurrentPreset()),
            NetworkType, GraphicQuality,
        ];
    }

    static IEnumerable<Field> DescribeResult(BattleReport battle)
    {
        var result = battle.Data.Result;
        var rewards = battle.Data.Rewards;
        // A chapter's reply counts its gold in SoftCurrencyAdded, like any grant.
        yield return ("softCurrencyChange", (rewards is EndCampaignMatchData ? rewards.SoftCurrencyAdded : rewards?.SoftCurrency) ?? 0);
        yield return ("battleResult", result.WinState);
        // Index counts from 0 and the keys from 1. RoundsTime needs an entry for each round
        // result, or the read fails and the event is lost.
        foreach (var (i, round) in result.RoundResults.Index())
        {
            yield return ($"roundResult{i + 1}", round);
            yield return ($"isRoundOvertime{i + 1}", result.RoundsTime[i] >= (float)GameData.Current.GameConfigLive.RoundDurationFP);
        }
        // A battle decided in two rounds still sends "playerCardUsedRound3" with 0. The counts
        // cover all logged uses, not just the 20 that are listed.
        foreach (var number in Enumerable.Range(1, CountedRounds))
            yield return ($"playerCardUsedRound{number}", battle.CardHistory.Count(card => card.RoundNumber == number));
    }

    static Field[] DescribeHistory(CardUse card, int number) =>
    [
        ($"cardID{number}", card.Use.Card.GameDataID), ($"cardSuccess{number}", card.Use.IsSuccess),
        ($"cardBlocked{number}", card.Use.IsBlocked), ($"cardDodged{number}", card.Use.IsDodged),
        ($"finalDamage{number}", (int)card.Use.FinalDamage), ($"prevCardID{number}", card.Use.PreviousCardID),
        ($"enemyCardUsedID{number}", card.EnemyUse?.Card.GameDataID), ($"enemyCardSuccess{number}", card.EnemyUse?.IsSuccess),
    ];

    static object? GetDefenseCategory(Battle.PlayerBattleCard? card) =>
        card is { IsDefense: true } ? card.ActionsConfig.DefenseCategory : null;

    /// <summary>
    /// Types without a name of their own, such as PVP and Singleplayer, are sent as "NORMAL".
    /// </summary>
    static Field Describe(BattleType type) => ("battleType", type switch
    {
        BattleType.FriendlyPVP => "FRIENDLYMATCH",
        BattleType.TournamentPVP => "TOURNAMENT",
        BattleType.Campaign => "CAMPAIGN",
        BattleType.CustomMatch => "CUSTOM",
        BattleType.BossFight => "BOSS",
        _ => "NORMAL",
    });

    static Field GetBracket(LirraUser user) => GetBracket(user.PVPRating, user.IsOnBufferRating);
    static Field GetBuffer(LirraUser user) => GetBuffer(user.PVPRating, user.IsOnBufferRating);
    static Field GetBracket(long rating, bool isOnBuffer) => ("bracketID", GetBracketIDByPVPRating(rating, isOnBuffer));
    /// <summary>
    /// On buffer rating "bracketID" and "bufferID" carry the same number, found by the buffer
    /// thresholds; otherwise "bufferID" is left out.
    /// </summary>
    static Field GetBuffer(long rating, bool isOnBuffer) => ("bufferID", isOnBuffer ? GetBracketIDByPVPRating(rating, true) : null);

    /// <summary>The highest bracket that the rating reaches. A rating below all of them counts as the last bracket.</summary>
    public static int GetBracketIDByPVPRating(long rating, bool isOnBufferRating)
    {
        // Sorted by the same threshold that is compared below, so FindLast gives the highest one
        // reached: with 0, 1000 and 2000, a rating of 1500 gets the bracket of 1000.
        var brackets = GameData.Current.Matchmaking.OrderBy(GetRequired).ToList();
        Check.That(brackets.Count > 0 || isOnBufferRating, "Bracket not found");
        // With no brackets at all the id is 0.
        return (brackets.FindLast(bracket => rating >= GetRequired(bracket)) ?? brackets.LastOrDefault())?.PVPBracket ?? 0;

        long GetRequired(PVPBracketData bracket) => isOnBufferRating ? bracket.BufferRatingRequired : bracket.PVPRatingRequired;
    }
}
