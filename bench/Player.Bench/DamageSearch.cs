/*
 * Climbs towards the strongest deck by trial and error. Run starts 24 independent searches for
 * each player level and kind of target, and keeps the attempt with the highest share. Search
 * changes one card or perk at a time, Try turns a fighter into a share of the bound from GetMax,
 * and Fight plays one round for it. A share above 1 means that the simulation did more damage than
 * the server counts, and makes Run return 1.
 */
using System.Globalization;
using Quenvar.Numerics;

namespace Quenvar.Bench;

/// <summary>
/// Searches for legal decks and perks that do more to a boss than the server counts (<see cref="BossDamage"/>). Each search changes a
/// random deck card by card and keeps what brings the damage closer to the bound; its target either stands still or fights back.
/// </summary>
static class DamageSearch
{
    /// <summary>
    /// One search tries 151 decks, the first and one for each step, in two battles each. That makes
    /// 302 battles, and 7248 for each printed row.
    /// </summary>
    const int Searches = 24, Steps = 150, BattlesPerDeck = 2, TargetHealth = 10_000_000;

    static readonly int[] playerLevels = [4, 20, 50];
    /// <summary>
    /// Read once and shared by the battles of all searches.
    /// </summary>
    static readonly IReadOnlyList<Move> moves = Move.ReadAll();

    /// <param name="Share">The damage as a share of what the server counts at most.</param>
    sealed record Attempt(PlayerBattleData Fighter, double Share, int Damage);

    /// <summary>
    /// Returns 1 when any deck passed the bound. A null difficulty leaves the target without an AI,
    /// so it stands still.
    /// </summary>
    public static int Run()
    {
        using var player = new Player(new(2027, 3, 1, 10, 0, 0, DateTimeKind.Utc), seed: 1, Life.PastTutorial);
        var data = player.GameData;
        var highest = 0.0;
        foreach (var level in playerLevels)
            foreach (var difficulty in new[] { null, AIDifficulty.Normal.Value })
            {
                // Each search owns its random numbers, seeded with its own number, so the searches
                // can run side by side.
                var best = Enumerable.Range(1, Searches).AsParallel().Select(seed => Search(data, level, difficulty, seed))
                    .MaxBy(attempt => attempt.Share)!;
                highest = Math.Max(highest, best.Share);
                var deck = best.Fighter.Cards.Select(card => $"{card.GameDataID}:{card.Level}")
                    .Concat(best.Fighter.EquipmentPerks.Select(perk => perk.GameData.ID));
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                    $"Level {level,2}, {(difficulty == null ? "no defence" : "a fight"),-10}: {best.Damage,6} "
                    + $"is {100 * best.Share:0} % of what counts, with {string.Join(' ', deck)}"));
            }
        return highest > 1 ? 1 : 0;
    }

    /// <summary>
    /// The bound depends on the cards and on how many perks are worn, but not on which perks they
    /// are.
    /// </summary>
    public static int GetMax(GameData data, PlayerBattleData fighter, int defence) => BossDamage.GetMax(data, (float)fighter.Stats.ATK,
        [.. fighter.Cards.Select(card => new PlayerCard(card.GameDataID, card.Level))], fighter.EquipmentPerks.Length, defence);

    /// <summary>
    /// The seed settles the weapon and the card level for the whole search; only the choice of
    /// cards and perks changes afterwards.
    /// </summary>
    static Attempt Search(GameData data, int level, string? difficulty, int seed)
    {
        var random = new Random(seed);
        var weapon = WeaponType.Members![seed % WeaponType.Members!.Count];
        // The upper limit is exclusive, so the levels are 1 to 12.
        var cardLevel = random.Next(1, 13);
        PlayerBattleCard[] cards = [.. data.Cards.Where(card => card.WeaponType == weapon)
            .Select(card => new PlayerBattleCard(data, card.ID, cardLevel))];
        OwnedPerk[] perks = [.. data.EquipmentPerks.Where(perk => perk.PerkRank == Rarity.Legendary)
            .Select(perk => new OwnedPerk(perk, FP.FromFloat((float)perk.MaxValue)))];
        random.Shuffle(cards);
        random.Shuffle(perks);
        // Takes the first cards of the shuffled pool and between none and a full preset of perks.
        // Later steps only swap, so this number of perks stays. With none, a step that picks perks
        // tries the same fighter again.
        var best = Try(SparringMatch.CreateFighter(data, weapon, level) with
        {
            Cards = cards[..data.GameConfig.PresetCardAmount],
            EquipmentPerks = perks[..random.Next(data.GameConfig.PresetEquipmentAmount + 1)],
        });
        for (var step = 0; step < Steps; step++)
        {
            var next = Try(random.Next(2) == 0
                ? best.Fighter with { Cards = ReplaceOne(best.Fighter.Cards, cards) }
                : best.Fighter with { EquipmentPerks = ReplaceOne(best.Fighter.EquipmentPerks, perks) });
            // Each step starts from the best fighter so far, so a change that does not raise the
            // share is dropped.
            if (next.Share > best.Share)
                best = next;
        }
        return best;

        T[] ReplaceOne<T>(T[] chosen, T[] all)
        {
            // Leaving out what is already chosen keeps a card or perk from appearing twice.
            T[] others = [.. all.Except(chosen)];
            // Copies the array before writing, because the best attempt still holds the old one
            // and must keep it if the new deck is worse.
            if (chosen.Length > 0)
                (chosen = [.. chosen])[random.Next(chosen.Length)] = others[random.Next(others.Length)];
            return chosen;
        }

        Attempt Try(PlayerBattleData fighter)
        {
            var boss = data.GetAIEquipmentData(data.BossDataArray[0].AINumber)!;
            // The target has the attack and defence of the first boss, but far more health.
            var target = SparringMatch.CreateFighter(data, WeaponType.GreatWeapon) with
            {
                Stats = new(TargetHealth, boss.AIAtk, boss.AIDef, data.GameConfig.GetPoiseHealth(WeaponType.GreatWeapon)),
            };
            var setup = new BattleSetup
            {
                Data = data, Moves = moves, Master = fighter, Slave = target, IsPVE = true, IsBossFight = true, BossHP = TargetHealth,
            };
            // The better of the two battles counts, since the search looks for the highest damage
            // and not for the usual one.
            var damage = Enumerable.Range(1, BattlesPerDeck).Max(battle => Fight(setup, difficulty, battle));
            // The cast comes before the division; two integers would cut each share below 1 down
            // to 0.
            return new(fighter, (double)damage / GetMax(data, fighter, boss.AIDef), damage);
        }
    }

    static int Fight(BattleSetup setup, string? difficulty, int seed)
    {
        const int AnswersEverything = 100;
        var result = new BattleResult();
        var gameplay = new MainGameplayManager(setup);
        // The damage reaches the result only when the round ends, so this must be attached before
        // the loop and the result read after it.
        gameplay.RoundEnded += (mine, _) => mine.AddTo(result);
        var player = new SparringPlayer(gameplay.Master, seed, AnswersEverything);
        if (difficulty != null)
            gameplay.Slave.EnableAI(true, difficulty, seed);
        gameplay.SetSeed(seed, seed * 3, seed * 7);
        gameplay.InitRound();
        gameplay.SendStartRoundSignal();
        // The player decides before each step, so its input is part of that step.
        while (gameplay.IsRoundActive)
        {
            player.Update();
            gameplay.FixedStep();
        }
        return result.DamageDone;
    }
}
