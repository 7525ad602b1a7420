namespace Quenvar.Lirra.Battle;

/// <summary>Chooses a random one of the most useful cards in the hand: the fewer of them are configured, the better it plays.</summary>
public sealed class CardSelector(PlayerController self, AIConfig config, Random random)
{
    const int DefaultHandDepth = 3;
    static readonly FP defaultSafetyFactor = FP.Ratio(18, 10);
    static readonly CardType[] defaultTypes = [CardType.Attack, CardType.Support];

    /// <summary>What an answer of each kind is worth against a card of each kind.</summary>
    static readonly Dictionary<(CardType Enemy, CardType Own), float> counterScores = new()
    {
        [(CardType.Attack, CardType.Attack)] = 2, [(CardType.Attack, CardType.Defense)] = 3, [(CardType.Attack, CardType.Support)] = 1,
        [(CardType.Defense, CardType.Attack)] = 1, [(CardType.Defense, CardType.Defense)] = 0, [(CardType.Defense, CardType.Support)] = 2,
        [(CardType.Support, CardType.Attack)] = 2, [(CardType.Support, CardType.Defense)] = 0, [(CardType.Support, CardType.Support)] = 1,
    };

    GameData Data => self.Gameplay.Setup.Data;

    public PlayerBattleCard? ChooseOpening(CardType[] types) => Choose(FirstGiven(types, config.InitiateCardTypes), GetOpeningScore);

    public PlayerBattleCard? ChooseCombo(CardType[] types, PlayerBattleCard previous) =>
        Choose(FirstGiven(types, config.ComboCardTypes), card => GetComboScore(previous, card));

    public PlayerBattleCard? ChooseCounter(PlayerBattleCard enemyCard) =>
        Choose(config.CounterCardTypes, card => GetCounterScore(enemyCard, card));

    /// <summary>The card to play only to draw a new one; null while the hand has an attack to wait for.</summary>
    public PlayerBattleCard? ChooseLeastUseful()
    {
        var hand = GetHand([]);
        return hand.Any(card => card.IsAttack && !IsForbiddenKill(card)) ? null
            : hand.OrderBy(card => card.IsAttack).ThenBy(GetNeed).ThenBy(card => card.BattleStaminaCost).FirstOrDefault();
    }

    static CardType[] FirstGiven(CardType[] types, CardType[] configured) =>
        types.Length > 0 ? types : configured.Length > 0 ? configured : defaultTypes;

    /// <summary>Takes another kind if no card of the wanted ones is useful now. Null if none is.</summary>
    PlayerBattleCard? Choose(CardType[] types, Func<PlayerBattleCard, float> getScore)
    {
        var cards = GetBest(GetHand(types), getScore);
        if (cards.Length == 0)
            cards = GetBest(GetHand(defaultTypes), getScore);
        return cards.Length > 0 ? cards[random.Next(cards.Length)] : null;
    }

    /// <param name="types">None means any.</param>
    PlayerBattleCard[] GetHand(CardType[] types) =>
        [.. self.Deck.HandCards.Where(card => card != self.Deck.GetNextCard() && (types.Length == 0 || types.Contains(card.CardType)))];

    PlayerBattleCard[] GetBest(PlayerBattleCard[] hand, Func<PlayerBattleCard, float> getScore)
    {
        var cards = from card in hand
                    where card.BattleStaminaCost <= self.BattleController.CurrentStamina && !IsForbiddenKill(card)
                    let score = getScore(card) * GetNeed(card)
                    where score > 0
                    orderby score descending
                    select card;
        return [.. cards.Take(config.HandDepth < 1 ? DefaultHandDepth : config.HandDepth)];
    }

    /// <summary>Weights a healing card by the share of missing health; 1 for other cards.</summary>
    float GetNeed(PlayerBattleCard card) =>
        card.IsHealCard ? 1 - (float)(self.BattleController.CurrentHP / self.BattleController.MaxHP) : 1;

    /// <summary>Some opponents are not allowed to kill.</summary>
    bool IsForbiddenKill(PlayerBattleCard card) => card.IsAttack && !self.IsKillAllowed && IsDeadly(card);

    bool IsDeadly(PlayerBattleCard card)
    {
        var safety = config.DamageBuffThreshold.Raw == 0 ? defaultSafetyFactor : config.DamageBuffThreshold;
        var enemy = self.Other.BattleController;
        return enemy.PredictDamage(card) * safety >= enemy.CurrentHP;
    }

    float GetOpeningScore(PlayerBattleCard card) =>
        Data.AIInitiateWeights.LastOrDefault(row => row.CardID == card.GameDataID)?.Weight ?? 1;

    float GetComboScore(PlayerBattleCard previous, PlayerBattleCard card) =>
        Data.AIComboWeights.LastOrDefault(row => row.CardID == previous.GameDataID && row.ComboCardID == card.GameDataID)?.Weight ?? 1;

    /// <summary>
    /// An answer is useless if it would take effect after the enemy's card has ended, even with the shortest reaction time.
    /// </summary>
    float GetCounterScore(PlayerBattleCard enemyCard, PlayerBattleCard card)
    {
        var start = FP.FromFloat(config.MinReactionTime) + TimingPredictor.GetStart(self, card);
        if (start >= TimingPredictor.GetEnd(self.Other, enemyCard))
            return 0;
        var known = start >= TimingPredictor.GetStart(self.Other, enemyCard) ? null
            : Data.AICounterWeight.LastOrDefault(row => row.CardID == enemyCard.GameDataID && row.CounterCardID == card.GameDataID);
        var score = known?.Weight
            ?? counterScores.GetValueOrDefault((enemyCard.CardType ?? CardType.Support, card.CardType ?? CardType.Support));
        return card.IsDefense ? score * config.DefenseSuccessRate : score;
    }
}
