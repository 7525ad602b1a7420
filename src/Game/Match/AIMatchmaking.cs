namespace Quenvar.Lirra.Match;

/// <summary>Decides whether a player meets the computer, and which of its opponents.</summary>
public sealed class AIMatchmaking(GameData data, PlayerData player, WeaponType weapon, Random? random = null)
{
    readonly Random random = random ?? Random.Shared;

    long Rating => player.User.PVPRating;
    PlayerStatistics Statistics => player.PlayerStats.Stats;

    /// <summary>The opponent that a lesson names.</summary>
    public AIEquipment? GetTutorialAI(TutorialCheckpointData? checkpoint) => checkpoint?.AINumber is { } number ? data.GetAIEquipmentData(number) : null;

    public AIEquipment? RandomAIMatch() => ShouldMatchWithAI() ? GetSameBracketAI(false) : null;

    /// <summary>Beginners and small collections always; others by a chance, which consoles those who keep losing.</summary>
    public bool ShouldMatchWithAI() => Rating <= data.GameConfigLive.AIMatchmakingForceRating || !HasEnoughCards() || random.NextSingle() < GetAIChances();

    public bool HasEnoughCards() => player.Cards.Count(card => card.GetGameData(data)?.WeaponType == weapon) >= data.GameConfig.PresetCardAmount;

    public float GetAIChances()
    {
        if (player.User.GetPVPRank(data) is not { } rank)
            return 0;
        // Without any fight the rate is no number, which counts as low.
        return (float)Statistics.GamesWon / Statistics.TotalFights >= rank.MeanWinRate ? rank.AIChance : rank.LowWinAIChance;
    }

    /// <summary>An opponent of the player's bracket; with the fall-back any other when it has none.</summary>
    public AIEquipment? GetSameBracketAI(bool fallbackToRandomAI)
    {
        var candidates = GetSameBracketAIs();
        if (candidates.Length == 0 && fallbackToRandomAI)
            candidates = [.. data.AIEquipments.Where(opponent => opponent.Matchmaking)];
        return candidates.Length == 0 ? null : GetSelectedAI(candidates) ?? candidates[random.Next(candidates.Length)];
    }

    public AIEquipment[] GetSameBracketAIs() => GetBracket() is not var (lower, upper) ? [] :
        [.. data.AIEquipments.Where(opponent => opponent.Matchmaking && GetSelection(opponent)?.PVPRating is { } rating && rating >= lower && rating < upper)];

    /// <summary>The ratings between which the player's equals are, the upper one excluded.</summary>
    (long Lower, long Upper)? GetBracket()
    {
        var bounds = data.Matchmaking.Select(bracket => bracket.PVPRatingRequired).ToArray();
        if (!Check.That(bounds.Any(bound => bound <= Rating), $"Matched bracket not found, pvpRating: {Rating}"))
            return null;
        return (bounds.Where(bound => bound <= Rating).Max(), bounds.Where(bound => bound > Rating).DefaultIfEmpty(long.MaxValue).Min());
    }

    AISelection? GetSelection(AIEquipment opponent) => data.AISelections.FirstOrDefault(row => row.AISelectionId == opponent.AISelectionId);

    /// <summary>The one that fits a drawn weapon and style and the player's record, nearest to his rating.</summary>
    AIEquipment? GetSelectedAI(AIEquipment[] candidates)
    {
        var config = data.GameConfig;
        var opponentWeapon = Draw(config.AISelectionWeaponWeight) ?? WeaponType.LongSword;
        var style = Draw(config.AISelectionStyleWeight) ?? AIStyle.Aggressive;
        var winRate = Statistics.TotalFights == 0 ? 0 : Statistics.GamesWon * 100f / Statistics.TotalFights;
        var difficulty = Reach(config.AISelectionWinCount, Statistics.ConsecutiveWin) ?? Reach(config.AISelectionWinRate, winRate) ?? AIDifficulty.Normal;
        return candidates
            .Select(opponent => (Opponent: opponent, Selection: GetSelection(opponent)))
            .Where(entry => entry.Selection is { } selection && selection.AIDifficulty == difficulty && selection.AIStyle == style && selection.AIWeapon == opponentWeapon)
            .OrderBy(entry => Math.Abs(entry.Selection!.PVPRating - Rating))
            .FirstOrDefault().Opponent;
    }

    /// <summary>The highest step that a number reaches.</summary>
    static AIDifficulty? Reach(IReadOnlyDictionary<AIDifficulty, int> steps, float value) =>
        steps.OrderByDescending(step => step.Value).FirstOrDefault(step => step.Value <= value).Key;

    /// <summary>Draws by weight, the first entry a little more often; what weighs nothing never comes.</summary>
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
