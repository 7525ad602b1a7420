namespace Quenvar.Lirra.Match;

/// <summary>Decides whether a player fights against the computer, and chooses the opponent.</summary>
public sealed class AIMatchmaking(GameData data, PlayerData player, WeaponType weapon, Random? random = null)
{
    readonly Random random = random ?? Random.Shared;

    long Rating => player.User.PVPRating;
    PlayerStatistics Statistics => player.PlayerStats.Stats;

    /// <summary>The opponent of a tutorial checkpoint.</summary>
    public AIEquipment? GetTutorialAI(TutorialCheckpointData? checkpoint) =>
        checkpoint?.AINumber is { } number ? data.GetAIEquipmentData(number) : null;

    public AIEquipment? RandomAIMatch() => ShouldMatchWithAI() ? GetSameBracketAI(false) : null;

    /// <summary>Always true for beginners and small collections; otherwise by a chance that is higher after many defeats.</summary>
    public bool ShouldMatchWithAI() =>
        Rating <= data.GameConfigLive.AIMatchmakingForceRating || !HasEnoughCards() || random.NextSingle() < GetAIChances();

    public bool HasEnoughCards() =>
        player.Cards.Count(card => card.GetGameData(data)?.WeaponType == weapon) >= data.GameConfig.PresetCardAmount;

    public float GetAIChances()
    {
        if (player.User.GetPVPRank(data) is not { } rank)
            return 0;
        // Without any fight the rate is NaN, which counts as low.
        return (float)Statistics.GamesWon / Statistics.TotalFights >= rank.MeanWinRate ? rank.AIChance : rank.LowWinAIChance;
    }

    /// <summary>An opponent of the player's bracket. If the bracket has none, null or, with the fallback, any other.</summary>
    public AIEquipment? GetSameBracketAI(bool fallbackToRandomAI)
    {
        var candidates = GetSameBracketAIs();
        if (candidates.Length == 0 && fallbackToRandomAI)
            candidates = [.. data.AIEquipments.Where(opponent => opponent.Matchmaking)];
        return candidates.Length == 0 ? null : GetSelectedAI(candidates) ?? candidates[random.Next(candidates.Length)];
    }

    public AIEquipment[] GetSameBracketAIs() => GetBracket() is not var (lower, upper) ? [] :
    [
        .. data.AIEquipments.Where(opponent =>
            opponent.Matchmaking && GetSelection(opponent)?.PVPRating is { } rating && rating >= lower && rating < upper),
    ];

    /// <summary>The lowest rating of the player's bracket, and the lowest of the next one.</summary>
    (long Lower, long Upper)? GetBracket()
    {
        var bounds = data.Matchmaking.Select(bracket => bracket.PVPRatingRequired).ToArray();
        if (!Check.That(bounds.Any(bound => bound <= Rating), $"Matched bracket not found, pvpRating: {Rating}"))
            return null;
        return (bounds.Where(bound => bound <= Rating).Max(), bounds.Where(bound => bound > Rating).DefaultIfEmpty(long.MaxValue).Min());
    }

    AISelection? GetSelection(AIEquipment opponent) => data.AISelections.FirstOrDefault(row => row.AISelectionId == opponent.AISelectionId);

    /// <summary>The candidate nearest to the player's rating, with a random weapon and style, and the difficulty for his record.</summary>
    AIEquipment? GetSelectedAI(AIEquipment[] candidates)
    {
        var config = data.GameConfig;
        var opponentWeapon = Draw(config.AISelectionWeaponWeight) ?? WeaponType.LongSword;
        var style = Draw(config.AISelectionStyleWeight) ?? AIStyle.Aggressive;
        var winRate = Statistics.TotalFights == 0 ? 0 : Statistics.GamesWon * 100f / Statistics.TotalFights;
        var difficulty = GetReached(config.AISelectionWinCount, Statistics.ConsecutiveWin)
            ?? GetReached(config.AISelectionWinRate, winRate) ?? AIDifficulty.Normal;
        return candidates
            .Select(opponent => (Opponent: opponent, Selection: GetSelection(opponent)))
            .Where(entry => entry.Selection is { } selection
                && selection.AIDifficulty == difficulty && selection.AIStyle == style && selection.AIWeapon == opponentWeapon)
            .OrderBy(entry => Math.Abs(entry.Selection!.PVPRating - Rating))
            .FirstOrDefault().Opponent;
    }

    /// <summary>The difficulty of the highest threshold that a value reaches.</summary>
    static AIDifficulty? GetReached(IReadOnlyDictionary<AIDifficulty, int> thresholds, float value) =>
        thresholds.OrderByDescending(threshold => threshold.Value).FirstOrDefault(threshold => threshold.Value <= value).Key;

    /// <summary>Draws an entry by its weight, the first one slightly more often. A weight of 0 is never drawn.</summary>
    T? Draw<T>(IReadOnlyDictionary<T, int> weights) where T : class
    {
        var entries = weights.Where(entry => entry.Value > 0).ToArray();
        var left = random.Next(Math.Max(1, entries.Sum(entry => entry.Value)));
        foreach (var (key, weight) in entries)
            if ((left -= weight) <= 0)
                return key;
        return null;
    }
}
