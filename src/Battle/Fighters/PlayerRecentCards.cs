namespace Quenvar.Lirra.Battle;

/// <summary>Measures time and frame rate while one card is used. The game supplies it, since a fight reads no clock.</summary>
public interface IUsageMeter
{
    /// <summary>Seconds, unscaled.</summary>
    float Time => 0;
    float AverageFPS => 0;
    float MinFPS => 0;
    void Stop() { }
}

sealed class NoUsageMeter : IUsageMeter;

/// <summary>How one use of a card went; for statistics alone.</summary>
public sealed class CardUsageHistory(PlayerBattleCard card, string? previousCardID, PlayerController player, IUsageMeter meter)
{
    public PlayerBattleCard Card => card;
    public string? PreviousCardID => previousCardID;
    public FP StaminaBeforeConsumption { get; } = player.BattleController.CurrentStamina;
    public int ConsumedStamina { get; } = card.BattleStaminaCost;

    /// <summary>Along the line on which both fighters walk.</summary>
    public FP PlayerPosition { get; } = player.AnimationController.Transform.LocalPosition.Z;
    public FP EnemyPosition { get; } = player.Other.AnimationController.Transform.LocalPosition.Z;
    public float StartTime { get; } = meter.Time;
    public float EndTime { get; private set; }
    public float AverageFPS { get; private set; }
    public float MinFPS { get; private set; }
    public bool IsSuccess { get; private set; }
    public bool IsBlocked { get; private set; }
    public bool IsDodged { get; private set; }
    public bool IsSpecialAttack { get; private set; }
    public FP FinalDamage { get; private set; }

    public void End(BattleHitInfo? hit, bool isInterrupted, bool isSuccessDefense)
    {
        EndTime = meter.Time;
        meter.Stop();
        (AverageFPS, MinFPS) = (meter.AverageFPS, meter.MinFPS);
        IsSuccess = card.IsAttack ? hit?.FinalDamage.Raw > 0 : card.IsDefense ? isSuccessDefense : !isInterrupted;
        if (hit?.Card != card)
            return;
        IsBlocked = hit.BlockResult == BlockResultType.Blocked;
        IsDodged = hit.IsDodged;
        IsSpecialAttack = hit.IsSpecialAttack;
        FinalDamage = hit.FinalDamage;
    }
}

/// <summary>The last cards that a fighter used in this round, oldest first.</summary>
public sealed class PlayerRecentCards
{
    const int MaxHistorySize = 3;

    readonly PlayerController player;
    readonly List<CardUsageHistory> histories = [];
    readonly List<CardUsageHistory> currentCards = [];
    bool isRoundEnded;

    public PlayerRecentCards(PlayerController player)
    {
        this.player = player;
        player.CardUseStarting += OnCardUseStarting;
        player.CardUseEnded += OnCardUsageEnded;
    }

    /// <summary>A use ended and was added to <see cref="Histories"/>.</summary>
    public event Action? UseEnded;

    /// <summary>A use is removed from <see cref="Histories"/>, which keeps only the latest.</summary>
    public event Action<CardUsageHistory>? UseForgotten;

    public int TotalCardsUsed { get; private set; }
    public IReadOnlyList<CardUsageHistory> Histories => histories;

    /// <summary>Begins a round.</summary>
    public void Reset()
    {
        histories.Clear();
        currentCards.Clear();
        TotalCardsUsed = 0;
        isRoundEnded = false;
    }

    void OnCardUseStarting(PlayerBattleCard card)
    {
        if (isRoundEnded)
            return;
        if (currentCards.Exists(use => use.Card == card))
            OnCardUsageEnded(card, false, player.PlayerBattleState.DefenseState.IsDefenseSuccess);
        currentCards.Add(new(card, histories.LastOrDefault()?.Card.BattleID, player, player.Gameplay.CreateUsageMeter()));
    }

    void OnCardUsageEnded(PlayerBattleCard card, bool isInterrupted, bool isSuccessDefense)
    {
        var use = currentCards.Find(use => use.Card == card);
        if (use == null || isRoundEnded)
            return;
        use.End(player.BattleController.AttackHitInfo, isInterrupted, isSuccessDefense);
        TotalCardsUsed++;
        currentCards.Remove(use);
        histories.Add(use);
        if (histories.Count > MaxHistorySize)
        {
            UseForgotten?.Invoke(histories[0]);
            histories.RemoveAt(0);
        }
        UseEnded?.Invoke();
    }

    /// <summary>Records the cards that are still in play as interrupted, and stops recording.</summary>
    public void OnRoundEnded()
    {
        foreach (var use in currentCards.ToArray())
            OnCardUsageEnded(use.Card, true, player.PlayerBattleState.DefenseState.IsDefenseSuccess);
        isRoundEnded = true;
    }

    /// <summary>Seconds for which both were in play; negative when they were not.</summary>
    public static float GetOverlapTime(CardUsageHistory one, CardUsageHistory other) =>
        MathF.Min(one.EndTime, other.EndTime) - MathF.Max(one.StartTime, other.StartTime);

    public CardUsageHistory? GetMostOverlappedCard(CardUsageHistory source) =>
        histories.Where(use => GetOverlapTime(use, source) > 0).MaxBy(use => GetOverlapTime(use, source));

    public bool DidUseCardAfter(float time) => histories.Exists(use => use.StartTime >= time);
}
