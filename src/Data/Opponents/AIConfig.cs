/*
 * Holds the tuning of the computer player: one record of limits and card types per difficulty, and
 * three kinds of card weights for opening, continuing and answering. The records only carry data.
 * An opponent finds its settings through the difficulty text that AIEquipment stores.
 */
using System.Collections.ObjectModel;

namespace Quenvar.Lirra.Data;

/// <summary>The settings of the computer player for one difficulty.</summary>
public sealed record AIConfig
{
    /// <summary>
    /// The key of the record, to which AIEquipment.AIDifficulty refers by the same text.
    /// </summary>
    [JsonPropertyName("ai_difficulty")] public string AIDifficulty { get; init; } = "";
    [JsonPropertyName("hand_depth")] public int HandDepth { get; init; }
    [JsonPropertyName("damage_buff_theshold"), DecimalText] public FP DamageBuffThreshold { get; init; }
    /// <summary>
    /// Null means that no value was given, which stays distinct from a stamina of 0.
    /// </summary>
    [JsonPropertyName("init_stamina")] public long? InitialStamina { get; init; }
    [JsonPropertyName("def_success_rate")] public float DefenseSuccessRate { get; init; }
    /// <summary>
    /// This and the other pairs of a minimum and a maximum are kept as read, without a check of
    /// their order.
    /// </summary>
    [JsonPropertyName("reaction_min")] public float MinReactionTime { get; init; }
    [JsonPropertyName("reaction_max")] public float MaxReactionTime { get; init; }
    [JsonPropertyName("counter_stamina_benchmark")] public int CounterStaminaBenchmark { get; init; }
    [JsonPropertyName("counter_range")] public int CounterRange { get; init; }
    [JsonPropertyName("approach_min")] public float ApproachMin { get; init; }
    [JsonPropertyName("approach_max")] public float ApproachMax { get; init; }
    [JsonPropertyName("back_movement_length_min")] public float RetreatMin { get; init; }
    [JsonPropertyName("back_movement_length_max")] public float RetreatMax { get; init; }
    /// <summary>
    /// The keys name rows of ai_patterns. Without data this is an empty dictionary, so it can be
    /// enumerated without a null check.
    /// </summary>
    [JsonPropertyName("patterns"), PairText(DefaultValue = "1"), RowOf("ai_patterns")]
    public IReadOnlyDictionary<string, int> Patterns { get; init; } = ReadOnlyDictionary<string, int>.Empty;
    /// <summary>
    /// These three lists hold types of cards, whereas the weight records below name single cards.
    /// </summary>
    [JsonPropertyName("initiate_card_types"), CommaText] public CardType[] InitiateCardTypes { get; init; } = [];
    [JsonPropertyName("combo_card_types"), CommaText] public CardType[] ComboCardTypes { get; init; } = [];
    [JsonPropertyName("counter_card_types"), CommaText] public CardType[] CounterCardTypes { get; init; } = [];
    [JsonPropertyName("player_idle_timeout_min")] public float IdleTimeoutMin { get; init; }
    [JsonPropertyName("player_idle_timeout_max")] public float IdleTimeoutMax { get; init; }
    [JsonPropertyName("combo_dept_min")] public int ComboDepthMin { get; init; }
    [JsonPropertyName("combo_dept_max")] public int ComboDepthMax { get; init; }
}

/// <summary>The weight with which the computer begins with a card.</summary>
public sealed record AIInitiateWeight
{
    [JsonPropertyName("card_id"), RowOf("cards")] public string CardID { get; init; } = "";
    [JsonPropertyName("weight")] public float Weight { get; init; }
}

/// <summary>The weight with which it follows one card with another.</summary>
public sealed record AIComboWeight
{
    /// <summary>
    /// The pair has a direction: a weight for A followed by B says nothing about B followed by A,
    /// which needs a record of its own.
    /// </summary>
    [JsonPropertyName("card_id"), RowOf("cards")] public string CardID { get; init; } = "";
    [JsonPropertyName("combo_card_id"), RowOf("cards")] public string ComboCardID { get; init; } = "";
    [JsonPropertyName("weight")] public float Weight { get; init; }
}

/// <summary>The weight with which it answers an enemy's card with one of its own.</summary>
public sealed record AICounterWeight
{
    /// <summary>
    /// The enemy's card comes first and the answer second; swapping them changes the meaning of the
    /// record.
    /// </summary>
    [JsonPropertyName("card_id"), RowOf("cards")] public string CardID { get; init; } = "";
    [JsonPropertyName("counter_card_id"), RowOf("cards")] public string CounterCardID { get; init; } = "";
    [JsonPropertyName("weight")] public float Weight { get; init; }
}
