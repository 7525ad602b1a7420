namespace Quenvar.Lirra.Battle;

/// <summary>The cards of one fighter: all of them in a fixed order, which inputs refer to, and those in the hand.</summary>
public abstract class DeckBase
{
    readonly PlayerBattleCard[] allCards;
    readonly List<PlayerBattleCard> handCards = [];

    /// <summary>Cards that a computer opponent plays without holding them in its hand.</summary>
    PlayerBattleCard[] extraCards;
    PlayerBattleCard? nextCard;

    protected DeckBase(IEnumerable<PlayerBattleCard> cards, IEnumerable<PlayerBattleCard> extraCards)
    {
        allCards = Sort(cards);
        this.extraCards = Sort(extraCards);
        Check.That(allCards.DistinctBy(card => card.BattleID).Count() == allCards.Length, "Duplicated card detected!");
    }

    /// <summary>Ordinal, so that the order is the same on every machine.</summary>
    static PlayerBattleCard[] Sort(IEnumerable<PlayerBattleCard> cards) =>
        [.. cards.OrderBy(card => card.BattleID, StringComparer.Ordinal)];

    public IReadOnlyList<PlayerBattleCard> AllCards => allCards;

    /// <summary>The hand in its order, the announced next card among it.</summary>
    public IReadOnlyList<PlayerBattleCard> HandCards => handCards;

    public virtual void Reset(int seed)
    {
        handCards.Clear();
        nextCard = null;
    }

    protected abstract PlayerBattleCard DrawCard();

    public PlayerBattleCard GenerateCard()
    {
        var card = DrawCard();
        handCards.Add(card);
        return card;
    }

    /// <summary>Deals the card that waits beside the hand.</summary>
    public PlayerBattleCard GenerateNextCard() => nextCard = GenerateCard();

    public PlayerBattleCard? GetNextCard() => nextCard;

    public virtual void OnUsedCard(PlayerBattleCard card) =>
        Check.That(handCards.Remove(card), $"There is no card on hand with battle id: {card.BattleID}");

    public PlayerBattleCard? GetCardByBattleID(string battleID, bool isExtra = false) =>
        Array.Find(isExtra ? extraCards : allCards, card => card.BattleID == battleID);

    public bool IsCardOnHand(string battleID) => handCards.Exists(card => card.BattleID == battleID);

    /// <summary>The card at this position of the fixed order, or null.</summary>
    public PlayerBattleCard? FindCard(int order, bool isExtra) => (isExtra ? extraCards : allCards).ElementAtOrDefault(order);

    public int GetCardOrderID(string battleID) => GetOrder(allCards, battleID);
    public int GetExtraCardOrderID(string battleID) => GetOrder(extraCards, battleID);

    static int GetOrder(PlayerBattleCard[] cards, string battleID)
    {
        var order = Array.FindIndex(cards, card => card.BattleID == battleID);
        Check.That(order >= 0, $"Card not found in the deck, card: {battleID}");
        return Math.Max(0, order);
    }

    /// <summary>Adds the cards that movesets use and that are not among the extra cards.</summary>
    public void SetExtraCardsFallback(GameData data, IEnumerable<GameDataMoveset> movesets)
    {
        var cards = extraCards.ToList();
        foreach (var moveset in movesets)
            foreach (var id in moveset.Cards)
            {
                if (cards.Exists(card => card.BattleID == id))
                    continue;
                var card = new PlayerBattleCard(data, id, 1, isExtraDeck: true);
                card.ForceDefenseDuration(moveset.DefenseDuration);
                cards.Add(card);
            }
        extraCards = Sort(cards);
    }

    internal virtual void Describe(StateTrail trail)
    {
        foreach (var card in handCards)
            trail.Add("Hand", card.StableHash);
    }
}

/// <summary>The deck of the first tutorial fights, which deals its cards in a fixed order.</summary>
public sealed class QueuedCardDeck(PlayerBattleCard[] cards) : DeckBase(cards, [])
{
    readonly Queue<PlayerBattleCard> queue = new(cards);

    protected override PlayerBattleCard DrawCard()
    {
        for (var i = 0; i < queue.Count; i++)
        {
            var card = queue.Dequeue();
            queue.Enqueue(card);
            if (!HandCards.Contains(card))
                return card;
        }
        throw new InvalidOperationException("A queued deck needs more cards than the hand holds");
    }
}
