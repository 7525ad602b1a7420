namespace Quenvar.Lirra.BattleUI;

/// <summary>What the end of a battle has to show. What is not given stays off the screen.</summary>
public sealed record BattleResultContent(BattleWinState WinState)
{
    public int RoundsWon { get; init; }
    public int RoundsLost { get; init; }
    public long DamageDone { get; init; }
    public long DamageAvoided { get; init; }

    public BattleResultRewards? Rewards { get; init; }
    public RankProgress? Rank { get; init; }
    public BossFightOutcome? Boss { get; init; }

    /// <summary>Of a chapter of the story, in the place of rewards.</summary>
    public IReadOnlyList<ChallengeInfo> Challenges { get; init; } = [];
    public ClanTournamentScore? Clan { get; init; }

    /// <summary>Another fight can be had at once.</summary>
    public bool CanFightAgain { get; init; }
    public bool CanGetStronger { get; init; }
}

/// <param name="Score">The change of the rating, or the points of a tournament.</param>
/// <param name="LuckyHourMultiplier">By how much a lucky hour has already raised the gold; 1 without one.</param>
public sealed record BattleResultRewards(long SoftCurrency, long Score, bool IsTournament = false, int LuckyHourMultiplier = 1);

/// <summary>The way between two ranks.</summary>
/// <param name="Next">None at the highest rank.</param>
/// <param name="Rating">With the change that the battle brought.</param>
public sealed record RankProgress(PVPRank Current, PVPRank? Next, long Rating, long Change);

/// <param name="IsCompleted">In this battle or in an earlier one.</param>
public sealed record ChallengeInfo(string Description, bool IsCompleted)
{
    public RewardData? Reward { get; init; }

    /// <summary>The card that the challenge asks for.</summary>
    public GameDataCard? Card { get; init; }
    public bool IsChapterCompleted { get; init; }
}

/// <param name="IsTooLate">Somebody else had finished the boss.</param>
public sealed record BossFightOutcome(string BossName, long DamageDealt, long RemainingHP, int Attempts, int MostAttempts)
{
    /// <summary>All damage that the clan has done in this fight.</summary>
    public long ClanScore { get; init; }
    public string ClanName { get; init; } = "";

    /// <summary>The symbol of the clan's badge.</summary>
    public string ClanBadge { get; init; } = "";
    public bool IsTimeOut { get; init; }
    public bool IsTooLate { get; init; }
}

public sealed record ClanTournamentScore(string ClanName, string ClanBadge, long Score);
