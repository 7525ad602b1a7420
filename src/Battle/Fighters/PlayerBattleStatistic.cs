/*
 * Tallies what one fighter does and suffers within a round. PlayerController creates a fresh
 * instance in Init for the coming round, so the counters start at zero and nothing here resets
 * them. Damage is kept per source, both as a sum and as the largest single amount, and the two
 * query methods combine the sources that a caller picks.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>The statistics of one fighter in one round.</summary>
public sealed class PlayerBattleStatistic(int roundNumber)
{
    public int RoundNumber => roundNumber;

    /// <summary>How often each card was played, by its id in the game data.</summary>
    public Dictionary<string, int> UsedCards { get; } = [];
    public DamageBySource DamageTaken { get; } = new();
    public DamageBySource HighestDamageTaken { get; } = new();
    public FP DamageDodged { get; set; }
    public FP DamageBlocked { get; set; }
    public FP DamageAvoided => DamageDodged + DamageBlocked;
    public int LongestConsecutiveHitCount { get; private set; }
    public int CurrentConsecutiveHitCount { get; private set; }
    public int SuccessParry { get; private set; }
    public int SuccessDodge { get; private set; }
    public int SuccessBlock { get; private set; }
    public int Hits { get; private set; }

    /// <summary>How often this fighter went down.</summary>
    public int KnockdownsTaken { get; set; }

    public void OnCardUsed(string cardID) => UsedCards[cardID] = UsedCards.GetValueOrDefault(cardID) + 1;

    public void OnDamageTaken(BattleTransactionSource source, FP damage)
    {
        DamageTaken.Add(source, damage);
        // Compares with the stored value first, so a weaker hit can't lower the record: 5, 9 and 7
        // from one source leave 9 here and add 21 to the sum.
        HighestDamageTaken.Set(source, FPMath.Max(damage, HighestDamageTaken.GetValue(source)));
    }

    /// <summary>
    /// Null and any category other than dodge or parry count as a block.
    /// </summary>
    public void OnDefenseSuccess(CardDefenseCategory? category)
    {
        if (category == CardDefenseCategory.Dodge)
            SuccessDodge++;
        else if (category == CardDefenseCategory.Parry)
            SuccessParry++;
        else
            SuccessBlock++;
    }

    /// <summary>
    /// Three hits, a break and two more give Hits 5, a longest run of 3 and a current run of 2.
    /// </summary>
    public void IncreaseConsecutiveHit()
    {
        Hits++;
        CurrentConsecutiveHitCount++;
        LongestConsecutiveHitCount = Math.Max(LongestConsecutiveHitCount, CurrentConsecutiveHitCount);
    }

    public void BreakConsecutiveHit() => CurrentConsecutiveHitCount = 0;

    /// <summary>
    /// A source listed twice is added twice; an empty array gives zero.
    /// </summary>
    public FP GetTotalDamageTaken(BattleTransactionSource[] sources)
    {
        var total = FP.Zero;
        foreach (var source in sources)
            total += DamageTaken.GetValue(source);
        return total;
    }

    /// <summary>
    /// Takes the largest single amount among the sources, not their sum, so repeated sources change
    /// nothing.
    /// </summary>
    public FP GetHighestDamageTaken(BattleTransactionSource[] sources)
    {
        var highest = FP.Zero;
        foreach (var source in sources)
            highest = FPMath.Max(highest, HighestDamageTaken.GetValue(source));
        return highest;
    }
}
