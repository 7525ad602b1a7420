/*
 * Combines a card's fixed data with the level and cost changes of the running battle. Level
 * changes rebuild the parameter object of the card's type, while stamina changes go through one
 * cost calculation that raises an event when the result differs. The constructor prepares the
 * parameters but not the cost, so BattleStaminaCost stays zero until Reset or one of the stamina
 * setters runs.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>A card in a battle: its parameters at its level, and its current stamina cost.</summary>
public sealed class PlayerBattleCard
{
    const int MinStaminaCost = 1;
    const int MinBattleLevel = 1;

    /// <summary>
    /// Multiplies the sum of base cost and extras, but not a forced cost.
    /// </summary>
    FP statusEffectStaminaMultiplier = FP.One;
    /// <summary>
    /// Zero means that no duration is forced.
    /// </summary>
    FP defenseDuration;

    /// <param name="battleIDSuffix">Tells two copies of one card apart.</param>
    public PlayerBattleCard(GameData data, string gameDataID, int level, string battleIDSuffix = "", bool isExtraDeck = false)
    {
        GameDataID = gameDataID;
        Level = level;
        BattleID = gameDataID + battleIDSuffix;
        IsExtraDeck = isExtraDeck;
        StableHash = BattleID.GetStableHash();
        var card = data.GetGameDataCardById(gameDataID);
        Check.That(card != null, $"PlayerBattleCard, Invalid GameDataID: {gameDataID}");
        // An unknown ID still yields a usable object with default data, and a missing
        // configuration is replaced in the same way.
        GameData = card ?? new();
        ActionsConfig = data.GetCardActionsConfig(gameDataID) ?? new();
        UpdateCardParams();
    }

    public event Action? BattleStaminaChanged;

    public string GameDataID { get; }
    public string BattleID { get; }
    public int Level { get; }

    /// <summary>Played outside the hand, by a boss.</summary>
    public bool IsExtraDeck { get; }

    /// <summary>What the card costs now; a boss's extra cards cost nothing.</summary>
    public int BattleStaminaCost { get; private set; }
    public GameDataCard GameData { get; }
    public CardActionsConfig ActionsConfig
    {
        get;
        init
        {
            // The effect arrays are converted together with the configuration, so they match it
            // however it is set, including by an object initializer.
            field = value;
            InitialEffects = Array.ConvertAll(value.InitialEffects, ConfiguredCardEffect.Create);
            PostActionEffects = Array.ConvertAll(value.PostActionEffects, ConfiguredCardEffect.Create);
            OnHitEffects = Array.ConvertAll(value.OnHitEffects, ConfiguredCardEffect.Create);
        }
    }

    public ConfiguredCardEffect[] InitialEffects { get; private init; } = [];
    public ConfiguredCardEffect[] PostActionEffects { get; private init; } = [];
    public ConfiguredCardEffect[] OnHitEffects { get; private init; } = [];
    /// <summary>
    /// UpdateCardParams fills only the member that fits the card type, so the order of this chain
    /// does not matter. Null for a card of another type.
    /// </summary>
    public GameDataCardParams? Params => (GameDataCardParams?)AttackParams ?? (GameDataCardParams?)DefenseParams ?? SupportParams;
    public GameDataCardAttackParams? AttackParams { get; private set; }
    public GameDataCardDefenseParams? DefenseParams { get; private set; }
    public GameDataCardSupportParams? SupportParams { get; private set; }

    /// <summary>A fixed cost, which the first tutorial fight sets for one card.</summary>
    public int? ForcedStaminaCost { get; init; }

    public CardType? CardType => GameData.CardType;
    public bool IsAttack => CardType == CardType.Attack;
    public bool IsDefense => CardType == CardType.Defense;
    public bool IsStepBack => IsDefense && ActionsConfig.DefenseCategory == CardDefenseCategory.StepBack;
    /// <summary>
    /// Compares with the printed cost, so an extra-deck card at zero counts as lowered whenever its
    /// base cost is positive.
    /// </summary>
    public bool IsStaminaCostLowered => BattleStaminaCost < GameData.StaminaCost;
    /// <summary>
    /// A perk can lower the level too, but not below one: level 3 with -5 extra gives 1.
    /// </summary>
    public int BattleLevel => Math.Max(MinBattleLevel, Level + PerkLevelExtra);
    public int PerkLevelExtra { get; private set; }
    public int PerkStaminaExtra { get; private set; }
    public int TourStaminaExtra { get; private set; }
    internal int StableHash { get; }

    public bool IsHealCard => CardType == CardType.Support &&
        (InitialEffects.Any(IsHeal) || PostActionEffects.Any(IsHeal));

    static bool IsHeal(ConfiguredCardEffect effect) =>
        effect.CardEffectType == CardEffectType.PlayerInstantHeal || effect.CardEffectType == CardEffectType.PlayerHealWhileCasting;

    /// <summary>Whether the card passes a filter; what is not given matches everything.</summary>
    public bool IsMatched(CardType? cardType, CardDefenseCategory? defenseCategory, string cardID) =>
        (cardType == null || CardType == cardType) &&
        (defenseCategory == null || (IsDefense && ActionsConfig.DefenseCategory == defenseCategory)) &&
        (cardID == "" || GameDataID == cardID);

    public void ForceDefenseDuration(FP duration)
    {
        // Kept in a field because later level changes replace DefenseParams; UpdateCardParams
        // applies it again each time. Reset keeps it as well.
        defenseDuration = duration;
        UpdateCardParams();
    }

    public void AddPerkLevelModification(int levels)
    {
        // Adds to earlier perk levels, whereas the stamina modification below replaces its
        // previous value.
        PerkLevelExtra += levels;
        UpdateCardParams();
    }

    public void SetPerkStaminaModification(int value)
    {
        // A cost of zero means that it was not calculated yet, or that the card is free, so an
        // unchanged value may be skipped only when the cost is not zero.
        if (value == PerkStaminaExtra && BattleStaminaCost != 0)
            return;
        PerkStaminaExtra = value;
        UpdateStaminaCost();
    }

    public void SetStatusEffectStaminaMultiplier(FP multiplier)
    {
        statusEffectStaminaMultiplier = multiplier;
        UpdateStaminaCost();
    }

    /// <summary>Removes the modifications of the last round.</summary>
    public void Reset(int tourStaminaExtra)
    {
        // Both extras and the multiplier are restored before the two updates, which read them. The
        // cost event fires at most once here.
        PerkLevelExtra = 0;
        PerkStaminaExtra = 0;
        TourStaminaExtra = tourStaminaExtra;
        statusEffectStaminaMultiplier = FP.One;
        UpdateCardParams();
        UpdateStaminaCost();
    }

    void UpdateCardParams()
    {
        // Creates a new object each time, so a reference taken from AttackParams or its siblings
        // before a level change keeps the old numbers.
        if (IsAttack)
            AttackParams = new(GameData, BattleLevel);
        else if (IsDefense)
            DefenseParams = new(GameData, BattleLevel);
        else if (CardType == CardType.Support)
            SupportParams = new(GameData, BattleLevel);
        if (DefenseParams != null && defenseDuration.Raw > 0)
            DefenseParams.DefenseDuration = defenseDuration;
    }

    void UpdateStaminaCost()
    {
        // A forced cost replaces sum and multiplier but still cannot fall below one. Base 4, perk
        // -1 and tour 1 at a multiplier of 0.5 cost 2; a perk of -6 would make the sum negative,
        // and the card costs 1.
        var cost = IsExtraDeck ? 0 : Math.Max(MinStaminaCost, ForcedStaminaCost ??
            (int)((FP)(PerkStaminaExtra + GameData.StaminaCost + TourStaminaExtra) * statusEffectStaminaMultiplier));
        // Listeners hear only of real changes. The new cost is stored before the event, so they
        // can read it from the card.
        if (cost == BattleStaminaCost)
            return;
        BattleStaminaCost = cost;
        BattleStaminaChanged?.Invoke();
    }

    public override string ToString() => BattleID;
}
