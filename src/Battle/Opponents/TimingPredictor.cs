namespace Quenvar.Lirra.Battle;

/// <summary>Calculates when a card takes effect, how far it reaches, and when to answer it. All times are in seconds.</summary>
public sealed class TimingPredictor(PlayerController self)
{
    /// <summary>By how much a failed defence comes too early or too late.</summary>
    static readonly FP miss = FP.Ratio(1, 10);

    static AnimationState GetMove(PlayerBattleCard card) =>
        card.ActionsConfig.GetAnimationState(card.CardType) ?? AnimationState.None;

    /// <summary>From now, for a card that is being played or would be played now.</summary>
    public static FP GetStart(PlayerController fighter, PlayerBattleCard card) => FromNow(fighter, card, GetWindow(fighter, card).Start);

    /// <inheritdoc cref="GetStart"/>
    public static FP GetEnd(PlayerController fighter, PlayerBattleCard card) => FromNow(fighter, card, GetWindow(fighter, card).End);

    static FP FromNow(PlayerController fighter, PlayerBattleCard card, FP time)
    {
        var animation = fighter.AnimationController;
        return FPMath.Max(animation.CurrentState == GetMove(card) ? time - animation.GetStateTime() : time, FP.Zero);
    }

    /// <summary>When a card begins and ceases to do what it is for, from the start of its move.</summary>
    static (FP Start, FP End) GetWindow(PlayerController fighter, PlayerBattleCard card)
    {
        var animation = fighter.AnimationController;
        var move = GetMove(card);
        var length = animation.GetAnimationLength(move);
        FP? At(AnimationEventType type, bool isLast = false) => animation.GetEvent(move, type, isLast)?.FireTime;

        if (card.IsAttack)
            return (At(AnimationEventType.HitStart) ?? FP.Zero, At(AnimationEventType.HitEnd, isLast: true) ?? length);
        if (!card.IsDefense)
            return (At(AnimationEventType.SupportActivate) ?? FP.Zero, At(AnimationEventType.SupportActivate) ?? length);
        var category = card.ActionsConfig.DefenseCategory;
        if (category == CardDefenseCategory.Parry)
            return (FPMath.Max(DefendParry.GetEffectiveStartTime(animation, card), FP.Zero),
                DefendParry.GetEffectiveEndTime(animation, card));
        if (category == CardDefenseCategory.Dodge)
            return (At(AnimationEventType.DodgeStart) ?? FP.Zero, At(AnimationEventType.DodgeEnd) ?? length);
        if (category != CardDefenseCategory.Block)
            return (FP.Zero, length);
        var raised = At(AnimationEventType.BlockStart) ?? FP.Zero;
        return (raised, raised + card.DefenseParams!.DefenseDuration / 1000);
    }

    /// <summary>The range of an attack without the way that its move goes; other cards reach across the arena.</summary>
    public static FP GetRange(PlayerController fighter, PlayerBattleCard card) =>
        card.IsAttack ? fighter.AnimationController.GetAttackRange(GetMove(card)) : BattleRange.ArenaRadius * 2;

    /// <summary>The distance between two fighters within which the card's first blow lands; its move carries it forward.</summary>
    public static FP GetReach(PlayerController fighter, PlayerBattleCard card)
    {
        var move = GetMove(card);
        var animation = fighter.AnimationController;
        return animation.GetAttackRange(move) + FPMath.Max(animation.GetTravel(move), FP.Zero) + BattleRange.DefaultRange;
    }

    /// <summary>How long to wait before answering an enemy's card, so that the answer works or, on purpose, just fails.</summary>
    public FP GetCounterTime(PlayerBattleCard enemyCard, PlayerBattleCard answer, bool isMeantToWork)
    {
        if (!enemyCard.IsAttack || answer.IsAttack)
            return FP.Zero;
        if (!answer.IsDefense)
            return GetEnd(self.Other, enemyCard) + miss;
        var (start, end) = (GetStart(self, answer), GetEnd(self, answer));
        var blow = GetStart(self.Other, enemyCard);
        if (isMeantToWork)
            return blow - (start + end) * FP.Half;
        var early = blow - end - miss;
        return early.Raw >= 0 ? early : blow + miss - start;
    }
}
