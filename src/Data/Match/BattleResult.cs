namespace Quenvar.Lirra.Data;

/// <summary>A request that reports a battle. The server limits its figures before any action sees them.</summary>
public interface IBattleReport
{
    BattleResult Result { get; }
}

/// <summary>The statistics of one side in a whole battle, reported to the server at its end.</summary>
public sealed class BattleResult
{
    public const int MaxRounds = 3, RoundsToWin = 2;

    // Well above what the strongest fighter reaches in the longest round.
    const int MaxDamagePerRound = 100_000, MaxDeedsPerRound = 200, MaxSecondsPerRound = 600, MaxCards = 64;

    [JsonPropertyName("rounds_win")] public int RoundsWins { get; set; }
    [JsonPropertyName("rounds_lose")] public int RoundsLost { get; set; }
    [JsonPropertyName("rounds_draw")] public int RoundsDraw { get; set; }
    [JsonPropertyName("opponent_disconnected")] public bool OpponentDisconnected { get; set; }
    [JsonPropertyName("player_disconnected")] public bool PlayerDisconnected { get; set; }

    /// <summary>The opponent left before the match was decided, and the computer took his place.</summary>
    [JsonPropertyName("opponent_replaced")] public bool OpponentReplaced { get; set; }

    /// <summary>The highest damage of one round.</summary>
    [JsonPropertyName("damage_highest")] public int DamageHighest { get; set; }
    [JsonPropertyName("damage_done")] public int DamageDone { get; set; }
    [JsonPropertyName("damage_avoided")] public int DamageAvoided { get; set; }

    /// <summary>The remaining share of the player's health in each round.</summary>
    [JsonPropertyName("hp_remaining")] public List<float> HPRemaining { get; init; } = [];
    [JsonPropertyName("rounds_result")] public List<BattleWinState> RoundResults { get; init; } = [];

    /// <summary>For each round the card that ended it, or an empty text.</summary>
    [JsonPropertyName("final_hit")] public List<string> FinalHitCards { get; init; } = [];
    [JsonPropertyName("card_data")] public Dictionary<string, int> UsedCards { get; init; } = [];
    [JsonPropertyName("rounds_flawless")] public List<int> RoundsFlawless { get; init; } = [];
    [JsonPropertyName("rounds_time")] public List<float> RoundsTime { get; init; } = [];
    [JsonPropertyName("consecutive_hit")] public int LongestConsecutiveHit { get; set; }
    [JsonPropertyName("success_dodge")] public int SuccessDodge { get; set; }
    [JsonPropertyName("success_parry")] public int SuccessParry { get; set; }
    [JsonPropertyName("success_block")] public int SuccessBlock { get; set; }

    /// <summary>Hits that were not blocked.</summary>
    [JsonPropertyName("hits")] public int Hits { get; set; }

    /// <summary>How often the opponent was knocked down.</summary>
    [JsonPropertyName("knockdowns")] public int Knockdowns { get; set; }

    /// <summary>What the outcomes of the rounds say of a battle.</summary>
    public static BattleResult Of(params IReadOnlyCollection<BattleWinState> rounds) => new()
    {
        RoundResults = [.. rounds], RoundsWins = rounds.Count(round => round == BattleWinState.Win),
        RoundsLost = rounds.Count(round => round == BattleWinState.Lose), RoundsDraw = rounds.Count(round => round == BattleWinState.Draw),
    };

    /// <summary>Limits the values of a report to what three rounds can reach; false if no battle can have ended that way.</summary>
    public bool TryLimit()
    {
        System.Collections.ICollection?[] perRound = [HPRemaining, RoundResults, FinalHitCards, RoundsFlawless, RoundsTime];
        int[] rounds = [RoundsWins, RoundsLost, RoundsDraw];
        if (perRound.Any(list => list is not { Count: <= MaxRounds }) || UsedCards is not { Count: <= MaxCards }
            || rounds.Any(count => count is < 0 or > MaxRounds) || rounds.Sum() > MaxRounds
            || FinalHitCards.Contains(null!) || !RoundResults.All(Enum.IsDefined))
            return false;
        DamageHighest = Math.Clamp(DamageHighest, 0, MaxDamagePerRound);
        DamageDone = Damage(DamageDone);
        DamageAvoided = Damage(DamageAvoided);
        Hits = Deeds(Hits);
        Knockdowns = Deeds(Knockdowns);
        LongestConsecutiveHit = Deeds(LongestConsecutiveHit);
        SuccessDodge = Deeds(SuccessDodge);
        SuccessParry = Deeds(SuccessParry);
        SuccessBlock = Deeds(SuccessBlock);
        foreach (var card in UsedCards.Keys)
            UsedCards[card] = Deeds(UsedCards[card]);
        Cut(HPRemaining, 1);
        Cut(RoundsTime, MaxSecondsPerRound);
        return true;

        static int Damage(int figure) => Math.Clamp(figure, 0, MaxRounds * MaxDamagePerRound);
        static int Deeds(int figure) => Math.Clamp(figure, 0, MaxRounds * MaxDeedsPerRound);

        static void Cut(List<float> figures, float most)
        {
            for (var i = 0; i < figures.Count; i++)
                figures[i] = figures[i] > 0 ? Math.Min(figures[i], most) : 0;
        }
    }

    /// <summary>
    /// Whether the battle was fought with a weapon type, a type of card or one card, named as quests and challenges do.
    /// </summary>
    public bool HasUsed(string what, WeaponType weapon, GameData data) => what == weapon.QuestObjective
        || UsedCards.Keys.Any(id => id == what || data.GetGameDataCardById(id)?.CardType?.QuestObjective == what);

    /// <summary>The rounds are enough for an outcome. A drawn one counts for both.</summary>
    [JsonIgnore] public bool IsDecided => Math.Max(RoundsWins, RoundsLost) + RoundsDraw >= RoundsToWin;

    public BattleWinState WinState =>
        OpponentDisconnected ? BattleWinState.Win
        : PlayerDisconnected ? BattleWinState.Lose
        : RoundsDraw == 2 || (RoundsWins, RoundsLost, RoundsDraw) == (1, 1, 1) ? BattleWinState.Draw
        : RoundsWins > RoundsLost ? BattleWinState.Win : BattleWinState.Lose;

    /// <summary>An opponent who left has lost, whatever the computer then did in his place.</summary>
    [JsonIgnore] public BattleWinState WinStateAgainstPerson => OpponentReplaced ? BattleWinState.Win : WinState;

    /// <summary>Both people were there to the end.</summary>
    [JsonIgnore] public bool IsFoughtOut => !PlayerDisconnected && !OpponentReplaced;

    /// <summary>Only the computer has beaten the player, which costs him nothing.</summary>
    [JsonIgnore] public bool IsSpared => OpponentReplaced && WinState != BattleWinState.Win;
}
