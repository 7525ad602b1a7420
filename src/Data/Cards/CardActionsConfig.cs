namespace Quenvar.Lirra.Data;

/// <summary>How a card acts in a fight: its move, its hits, the defences that it breaks, and its effects.</summary>
public sealed record CardActionsConfig
{
    [JsonPropertyName("id"), RowOf("cards")] public string GameDataID { get; init; } = "";

    /// <summary>A computer opponent walks into reach before it plays this attack; otherwise it attacks from where it stands.</summary>
    [JsonPropertyName("walk_toward_enemy")] public bool WalkTowardEnemy { get; init; }
    [JsonPropertyName("attack_type")] public CardAttackType? AttackType { get; init; }

    /// <summary>The move recorded for a special hit; none keeps <see cref="AttackType"/>.</summary>
    [JsonPropertyName("special_attack_type")] public CardAttackType? SpecialAttackType { get; init; }
    [JsonPropertyName("special_attack_condition")] public CardSpecialAttackConditionType? SpecialAttackCondition { get; init; }

    /// <summary>The family of defences that this attack ignores.</summary>
    [JsonPropertyName("ignore_defense_type")] public CardDefenseCategory? IgnoringDefense { get; init; }

    /// <summary>The family of defences that this attack breaks.</summary>
    [JsonPropertyName("break_defense_type")] public CardDefenseCategory? BreakingDefense { get; init; }
    [JsonPropertyName("dodgeable")] public bool Dodgeable { get; init; }
    [JsonPropertyName("stoppable")] public bool Stoppable { get; init; }
    [JsonPropertyName("interrupt_attack_type")] public bool InterruptAttack { get; init; }
    [JsonPropertyName("defense_type")] public CardDefenseType? DefenseType { get; init; }
    [JsonPropertyName("defense_category")] public CardDefenseCategory? DefenseCategory { get; init; }
    [JsonPropertyName("counter_attack_type")] public CardAttackType? CounterAttackType { get; init; }
    [JsonPropertyName("offbalance_direction")] public HitDirection? OffBalanceDirection { get; init; }
    [JsonPropertyName("support_type")] public CardSupportType? SupportType { get; init; }

    /// <summary>The opponent's reaction to each hit.</summary>
    [JsonPropertyName("get_hit_type"), CommaText] public CardGetHitType[] GetHitTypes { get; init; } = [];
    [JsonPropertyName("combo_get_hit_type"), CommaText] public CardGetHitType[] ComboGetHitTypes { get; init; } = [];
    [JsonPropertyName("special_get_hit_type"), CommaText] public CardGetHitType[] SpecialGetHitTypes { get; init; } = [];

    /// <summary>A factor on the distance of safe approaches and retreats, as decimal text.</summary>
    [JsonPropertyName("param_1")] public string Param1 { get; init; } = "";

    /// <summary>The <see cref="CardDefenseType"/> whose animation a retreat plays when it does not hit.</summary>
    [JsonPropertyName("param_2")] public string Param2 { get; init; } = "";

    /// <summary>What each hit takes from the opponent's poise.</summary>
    [JsonPropertyName("poise_damage"), CommaText(KeepEmpty = true)] public FP[] PoiseDamage { get; init; } = [];

    /// <summary>The next card may be chosen while this one still runs.</summary>
    [JsonPropertyName("cancel_allowed")] public bool CancelAllowed { get; init; }

    /// <summary>Applied when the action starts. An effect is written as "name;event;event", with the events that end it.</summary>
    [JsonPropertyName("initial_effect"), CommaText] public string[] InitialEffects { get; init; } = [];

    /// <summary>Applied when a support card is cast.</summary>
    [JsonPropertyName("post_action_effects1"), CommaText] public string[] FirstPostActionEffects { get; init; } = [];
    [JsonPropertyName("post_action_effects2"), CommaText] public string[] SecondPostActionEffects { get; init; } = [];

    /// <summary>Applied when a hit lands.</summary>
    [JsonPropertyName("on_hit_effect"), CommaText] public string[] OnHitEffects { get; init; } = [];

    /// <summary>How far each hit pushes the opponent, as a ratio.</summary>
    [JsonPropertyName("get_hit_distance"), CommaText] public FP[] GetHitDistanceRatios { get; init; } = [];
    [JsonPropertyName("movement_delay"), DecimalText] public FP MovementDelay { get; init; }

    [JsonIgnore] public string[] PostActionEffects => [.. FirstPostActionEffects, .. SecondPostActionEffects];

    /// <summary>The reaction to the counter attack of a defence card.</summary>
    [JsonIgnore] public CardGetHitType? CounterGetHitType => GetHitTypes.FirstOrDefault();

    /// <summary>The animation of the attack, the defence or the support, by the card's type.</summary>
    public AnimationState? GetAnimationState(CardType? type) =>
        type == CardType.Attack ? AttackType?.AnimationState
        : type == CardType.Defense ? DefenseType?.AnimationState
        : SupportType?.AnimationState;

    public FP GetPoiseDamageByHit(int index) => PoiseDamage.ElementAtOrDefault(index);
}
