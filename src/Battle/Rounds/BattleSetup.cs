namespace Quenvar.Lirra.Battle;

/// <summary>The settings of a fight, decided before it begins and equal on every machine that runs it.</summary>
public sealed record BattleSetup
{
    public required GameData Data { get; init; }
    public required IReadOnlyList<Move> Moves { get; init; }
    public required PlayerBattleData Master { get; init; }
    public required PlayerBattleData Slave { get; init; }

    /// <summary>Whether the master is the fighter of the player on this machine. Only what is shown may depend on it.</summary>
    public bool IsLocalMaster { get; init; } = true;

    /// <summary>A fight of the campaign or with a boss, in which damage has no bounds. It is never recorded.</summary>
    public bool IsPVE { get; init; }

    /// <summary>One round without overtime, which the fighter who is not the boss loses on time.</summary>
    public bool IsBossFight { get; init; }

    /// <summary>The health that earlier fights have left to the boss.</summary>
    public int? BossHP { get; init; }

    /// <summary>The stamina of both fighters at the start of a round, if a match against the computer changes it.</summary>
    public long? InitialStamina { get; init; }

    /// <summary>Degrees by which the fight may be turned in its arena.</summary>
    public IReadOnlyList<(FP Min, FP Max)>? ArenaAngles { get; init; }

    /// <summary>Draws the angle from those ranges. It is known before the first round's seed, since the arena shows before that.</summary>
    public int ArenaSeed { get; init; }
    public ITournamentSpecialMode SpecialMode { get; init; } = new NoSpecialMode();
}

/// <summary>The rules that a tournament can change. The defaults change nothing.</summary>
public interface ITournamentSpecialMode
{
    FP DamageMultiplier => FP.One;
    FP SupportEfficiencyMultiplier => FP.One;
    FP StaminaRegenRateMultiplier => FP.One;
    FP GetWeaponDamageMultiplier(PlayerBattleCard card) => FP.One;
    int GetExtraStaminaCost(PlayerBattleCard card) => 0;

    /// <summary>The modes that a replay has to store.</summary>
    IReadOnlyList<TournamentSpecialModeLiveops> Modes => [];
    void OnNewRound() { }

    /// <summary>Once in each step of a round, before its changes are applied.</summary>
    void UpdateTransactionalLogic(MainGameplayManager gameplay, FP deltaTime) { }
}

sealed class NoSpecialMode : ITournamentSpecialMode;

/// <summary>The result of a round for one fighter.</summary>
public sealed record BattleRoundResult
{
    /// <summary>True for the winner; in a draw for both.</summary>
    public bool RoundWon { get; init; }
    public bool RoundDraw { get; init; }
    public BattleWinState WinState => RoundDraw ? BattleWinState.Draw : RoundWon ? BattleWinState.Win : BattleWinState.Lose;
    public int DamageHighest { get; init; }
    public int DamageDone { get; init; }
    public bool FlawlessVictory { get; init; }
    public bool CloseCall { get; init; }
    public int DamageAvoided { get; init; }
    public int RemainingHP { get; init; }
    public int MaxHP { get; init; }
    public int RemainingStamina { get; init; }
    public string? FinalHitCardId { get; init; }
    public IReadOnlyDictionary<string, int> UsedCards { get; init; } = new Dictionary<string, int>();

    /// <summary>Seconds.</summary>
    public float RoundTime { get; init; }
    public int LongestConsecutiveHit { get; init; }
    public int SuccessDodge { get; init; }
    public int SuccessParry { get; init; }
    public int SuccessBlock { get; init; }
    public int Hits { get; init; }
    public int Knockdowns { get; init; }

    /// <summary>Adds this round to the result of the whole battle.</summary>
    public void AddTo(BattleResult result)
    {
        if (RoundDraw)
            result.RoundsDraw++;
        else if (RoundWon)
            result.RoundsWins++;
        else
            result.RoundsLost++;
        result.RoundResults.Add(WinState);
        result.DamageHighest = Math.Max(result.DamageHighest, DamageHighest);
        result.DamageDone += DamageDone;
        result.DamageAvoided += DamageAvoided;
        result.SuccessDodge += SuccessDodge;
        result.SuccessParry += SuccessParry;
        result.SuccessBlock += SuccessBlock;
        result.Hits += Hits;
        result.Knockdowns += Knockdowns;
        result.LongestConsecutiveHit = Math.Max(result.LongestConsecutiveHit, LongestConsecutiveHit);
        result.HPRemaining.Add((float)RemainingHP / MaxHP);
        result.RoundsFlawless.Add(FlawlessVictory ? 1 : 0);
        result.RoundsTime.Add(RoundTime);
        result.FinalHitCards.Add(FinalHitCardId ?? "");
        foreach (var (card, uses) in UsedCards)
            result.UsedCards[card] = result.UsedCards.GetValueOrDefault(card) + uses;
    }
}

/// <summary>The rounds of a match so far, as the master sees them. A draw counts for both.</summary>
public sealed class BattleScore(bool isBossFight)
{
    public int MasterWins { get; private set; }
    public int SlaveWins { get; private set; }
    public int Draws { get; private set; }
    public int RoundCount => MasterWins + SlaveWins + Draws;
    public bool IsFinished => isBossFight ? RoundCount > 0 : MasterWins + Draws >= 2 || SlaveWins + Draws >= 2;

    /// <param name="isMasterWinner">None for a draw.</param>
    public void Add(bool? isMasterWinner)
    {
        if (isMasterWinner == null)
            Draws++;
        else if (isMasterWinner.Value)
            MasterWins++;
        else
            SlaveWins++;
    }

    public void Clear() => MasterWins = SlaveWins = Draws = 0;

    public int GetLosses(bool isMaster) => isMaster ? SlaveWins : MasterWins;
}
