/*
 * Deals cards in a repeating cycle of random and queued turns. Reset sorts the cards into lists by
 * rarity, from which DrawCard draws at random until turnCounter reaches shuffledTurns. OnUsedCard
 * advances the turn and moves cards between the lists, usedCards and queuedDeck. Reset must run
 * before the first draw, since the lists and the queue start empty.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>
/// The normal deck. For some turns it draws at random, weighted by rarity. Then the remaining and the played cards come in a
/// fixed order, and it starts again.
/// </summary>
public sealed class CardDeck(GameData data, PlayerBattleCard[] cards, PlayerBattleCard[]? extraCards = null)
    : DeckBase(cards, extraCards ?? [])
{
    /// <summary>
    /// The index is the rarity level, so levels must lie between 0 and 3.
    /// </summary>
    readonly List<PlayerBattleCard>[] deckByRarity = [[], [], [], []];
    readonly Queue<PlayerBattleCard> queuedDeck = [];

    /// <summary>Played in the random turns.</summary>
    readonly List<PlayerBattleCard> usedCards = [];
    readonly Randomize random = new();
    int turnCounter;
    int shuffledTurns;

    int QueuedTurns => data.GameConfig.QueuedTurns;

    public override void Reset(int seed)
    {
        base.Reset(seed);
        random.SetSeed(seed);
        queuedDeck.Clear();
        usedCards.Clear();
        foreach (var list in deckByRarity)
            list.Clear();
        foreach (var card in AllCards)
            GetList(card).Add(card);
        turnCounter = 0;
        // Capped so that a cycle is no longer than the deck: 8 cards with 3 queued turns allow at
        // most 4 random ones. The queue is empty at first, so this must be above zero, which takes
        // at least QueuedTurns + 2 cards.
        shuffledTurns = Math.Min(data.GameConfig.ShuffledTurns, AllCards.Count - QueuedTurns - 1);
    }

    List<PlayerBattleCard> GetList(PlayerBattleCard card) => deckByRarity[card.GameData.Rarity.RarityLevel];

    protected override PlayerBattleCard DrawCard()
    {
        if (turnCounter >= shuffledTurns)
            return queuedDeck.Dequeue();
        var list = DrawRarity();
        var index = random.Next(0, list.Count);
        var card = list[index];
        list.RemoveAt(index);
        return card;
    }

    List<PlayerBattleCard> DrawRarity()
    {
        // Only rarities with cards left count, and their chances are scaled to a sum of one. If
        // 0.3 and 0.1 remain, the limits are 0.75 and 1, and a roll of 0.8 takes the second.
        var total = FP.Zero;
        foreach (var item in data.DeckRarityChances)
            if (deckByRarity[item.Rarity.RarityLevel].Count > 0)
                total += item.Chance;
        var roll = random.NextFP();
        var cumulative = FP.Zero;
        // The fallback when rounding leaves the last limit just below the roll, or when no listed
        // rarity has cards.
        var last = deckByRarity.First(list => list.Count > 0);
        foreach (var item in data.DeckRarityChances)
        {
            if (deckByRarity[item.Rarity.RarityLevel] is not { Count: > 0 } list)
                continue;
            last = list;
            cumulative += item.Chance / total;
            if (roll <= cumulative)
                break;
        }
        return last;
    }

    public override void OnUsedCard(PlayerBattleCard card)
    {
        turnCounter++;
        base.OnUsedCard(card);
        if (turnCounter < shuffledTurns)
        {
            // The last card of the fixed order returns after one turn, so that it is not drawn twice in a row.
            if (queuedDeck.TryDequeue(out var last))
                GetList(last).Add(last);
            usedCards.Add(card);
        }
        else if (usedCards.Count > 0 || deckByRarity.Any(list => list.Count > 0))
        {
            usedCards.Add(card);
            // The undrawn cards go first, by rarity level, then the played ones in the order of
            // play, with the card just used at the very end.
            foreach (var list in deckByRarity.Append(usedCards))
            {
                foreach (var waiting in list)
                    queuedDeck.Enqueue(waiting);
                list.Clear();
            }
        }
        else
        {
            queuedDeck.Enqueue(card);
        }
        // With 4 random and 3 queued turns, the eighth use starts the cycle again.
        if (turnCounter <= shuffledTurns + QueuedTurns)
            return;
        turnCounter = 0;
        // One card stays behind: the one just used, which was queued last.
        while (queuedDeck.Count > 1)
        {
            var waiting = queuedDeck.Dequeue();
            GetList(waiting).Add(waiting);
        }
    }

    internal override void Describe(StateTrail trail)
    {
        base.Describe(trail);
        trail.Add("DeckTurn", turnCounter);
        trail.Add("DeckDraws", random.Drawn);
    }
}
