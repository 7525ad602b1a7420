namespace Quenvar.Lirra.BattleUI;

/// <summary>What the result of a battle shows. Members that are not set are hidden.</summary>
public sealed record BattleResultContent(BattleWinState WinState)
{
    /// <summary>The winner's name, for a viewer.</summary>
    public string? Winner { get; init; }
    public int RoundsWon { get; init; }
    public int RoundsLost { get; init; }
    public long DamageDone { get; init; }
    public long DamageAvoided { get; init; }

    public BattleResultRewards? Rewards { get; init; }
    public RankProgress? Rank { get; init; }
    public BossFightOutcome? Boss { get; init; }

    /// <summary>The challenges of a campaign chapter, in the place of rewards.</summary>
    public IReadOnlyList<ChallengeInfo> Challenges { get; init; } = [];
    public ClanTournamentScore? Clan { get; init; }

    /// <summary>Offers another fight at once.</summary>
    public bool CanFightAgain { get; init; }
    public bool CanGetStronger { get; init; }
}

/// <param name="Score">The change of the rating, or the points of a tournament.</param>
/// <param name="LuckyHourMultiplier">The factor of a lucky hour, already applied to the soft currency; 1 without one.</param>
public sealed record BattleResultRewards(long SoftCurrency, long Score, bool IsTournament = false, int LuckyHourMultiplier = 1);

/// <summary>The progress between two ranks.</summary>
/// <param name="Next">Null at the highest rank.</param>
/// <param name="Rating">The rating after the battle.</param>
public sealed record RankProgress(PVPRank Current, PVPRank? Next, long Rating, long Change);

/// <param name="IsCompleted">In this battle or in an earlier one.</param>
public sealed record ChallengeInfo(string Description, bool IsCompleted)
{
    public RewardData? Reward { get; init; }

    /// <summary>The card that the challenge asks for.</summary>
    public GameDataCard? Card { get; init; }
    public bool IsChapterCompleted { get; init; }
}

public sealed record BossFightOutcome(string BossName, long DamageDealt, long RemainingHP, int Attempts, int MaxAttempts)
{
    /// <summary>All damage that the clan has done in this fight.</summary>
    public long ClanScore { get; init; }
    public string ClanName { get; init; } = "";

    /// <summary>The symbol of the clan's badge.</summary>
    public string ClanBadge { get; init; } = "";
    public bool IsTimeOut { get; init; }

    /// <summary>Somebody else had finished the boss.</summary>
    public bool IsTooLate { get; init; }
}

public sealed record ClanTournamentScore(string ClanName, string ClanBadge, long Score);
