using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Analytics;

/// <summary>How players find their opponents, and how each of their battles went.</summary>
public sealed class LirraAnalyticsBattle : BaseLirraAnalyticsModule<LirraAnalyticsBattle>
{
    double searchStart, searchEnd, battleStart;
    long ratingBefore;
    bool wasComputer;

    static double Now => World.Current.Clock.UnscaledTime;
    static int TotalPVPBattles => Player.PlayerStats.Stats.TotalFights - Player.PlayerStats.Stats.TotalAIMatches;

    static string NameOf(BattleType type) => type switch
    {
        BattleType.FriendlyPVP => "FRIENDLYMATCH",
        BattleType.TournamentPVP => "TOURNAMENT",
        BattleType.Campaign => "CAMPAIGN",
        BattleType.CustomMatch => "CUSTOM",
        BattleType.BossFight => "BOSS",
        _ => "NORMAL",
    };

    public void LogMatchmakingStart(BattleType type)
    {
        searchStart = searchEnd = Now;
        Log("matchmakingStart", () => [("battleType", NameOf(type)), ("pvpRating", Player.User.PVPRating), ("totalPVPBattle", TotalPVPBattles)]);
    }

    /// <summary>The server has taken the player into its queue.</summary>
    public void OnMatchmakingSuccess() => searchEnd = Now;

    public void LogMatchmakingCancel(BattleType type)
    {
        searchStart = searchEnd = 0;
        Log("matchmakingCancel", () => [("battleType", NameOf(type)), ("pvpRating", Player.User.PVPRating)]);
    }

    internal void LogBattleStart(BattleType type, BattleDataManager battle)
    {
        (battleStart, ratingBefore, wasComputer) = (Now, Player.User.PVPRating, IsComputer(type));
        Log("battleStart", () =>
        [
            ("battleType", NameOf(type)), ("aiEnemy", wasComputer), ("matchmakingTime", (float)(searchEnd - searchStart)),
            ("sceneName", battle.Scene.Scene.ToString()), ("graphicQuality", World.Current.Quality.ToString().ToUpperInvariant()),
            ("roomID", battle.MatchmakingData.RoomId), ("totalPVPBattle", TotalPVPBattles),
        ]);
    }

    /// <param name="isAlone">The computer has taken the place of a person who left.</param>
    internal void LogBattleEnd(BattleType type, BattleDataManager battle, bool isAlone)
    {
        Log(type switch { BattleType.Campaign => "chapterBattleLog", BattleType.BossFight => "bossBattleLog", _ => "battleLog" }, () =>
        [
            ("battleType", NameOf(type)), .. PlayerInfo, ("pvpRank", Player.User.GetPVPRank()?.Rank), ("roomID", battle.MatchmakingData.RoomId),
            ("totalPVPBattle", TotalPVPBattles), ("battleProgression", (float)(Now - battleStart)), ("playerName", Player.User.Name),
            ("clanID", Player.User.ClanID is { Length: > 0 } clan ? clan : null),
            .. LirraAnalyticsCosmetic.GetSkinIDParameters(CurrentPlayer.EquipmentSkinManager.GetCurrentPreset()),
            ("battleResult", battle.Result.WinState.ToString().ToUpperInvariant()),
            .. type == BattleType.BossFight ? [] : DescribeRounds(battle),
            .. type is BattleType.BossFight or BattleType.Campaign ? [] : DescribeOpponent(battle, wasComputer || isAlone),
        ]);
        (searchStart, searchEnd) = (0, 0);
    }

    static bool IsComputer(BattleType type) => type is BattleType.Singleplayer or BattleType.Campaign;

    static IEnumerable<(string, object?)> DescribeRounds(BattleDataManager battle)
    {
        yield return ("softCurrencyChange", battle.Rewards?.SoftCurrency ?? 0);
        foreach (var (i, result) in battle.Result.RoundResults.Index())
        {
            yield return ($"roundResult{i + 1}", result.ToString().ToUpperInvariant());
            yield return ($"isRoundOvertime{i + 1}", battle.Result.RoundsTime[i] >= (float)GameData.Current.GameConfigLive.RoundDurationFP);
        }
    }

    IEnumerable<(string, object?)> DescribeOpponent(BattleDataManager battle, bool isComputer) =>
    [
        ("pvpRatingBeforeBattle", ratingBefore), ("pvpRatingChange", battle.Rewards?.PVPRating ?? 0),
        ("aiEnemyStart", wasComputer), ("aiEnemyEnd", isComputer), ("matchmakingTime", (float)(searchEnd - searchStart)),
        ("enemyPVPRating", battle.MatchmakingData.OpponentData.User.PVPRating),
    ];
}
