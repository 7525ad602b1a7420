/*
 * Collects what the two fighters of a played battle did in each round and turns it into event
 * keys. BattleReport fills a RoundReport while the round runs and when it ends; a FighterReport
 * later reads those rounds and picks its own half of each. The same code thus serves the player
 * and the enemy, and the prefix of the keys tells them apart. The fields go to the Log method of
 * the analytics modules, which leaves out null values.
 */
using System.Globalization;
using Quenvar.Lirra.Battle;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Analytics;

/// <summary>What one fighter did in one round.</summary>
sealed class FighterRound
{
    /// <summary>
    /// Starts as a new object, so it can be read before BattleReport sets it at the end of the
    /// round.
    /// </summary>
    public BattleRoundResult Result { get; set; } = new();
    /// <summary>
    /// BattleReport sets it after logging "roundEnd", so it is still 0 for that event;
    /// DescribeRoundEnd counts the result's UsedCards instead.
    /// </summary>
    public int CardsUsed { get; set; }
    public float ForwardDistance { get; private set; }
    public float BackwardDistance { get; private set; }

    /// <summary>
    /// Adds the distance to the total of its direction; movement of another type counts for
    /// neither.
    /// </summary>
    public void Walk(BattleMovementType direction, FP distance)
    {
        if (direction == BattleMovementType.Forward)
            ForwardDistance += (float)distance;
        else if (direction == BattleMovementType.Backward)
            BackwardDistance += (float)distance;
    }
}

/// <summary>The figures of one round of a played battle.</summary>
sealed class RoundReport(int number)
{
    public int Number => number;
    public FighterRound Mine { get; } = new();
    public FighterRound Enemy { get; } = new();
    public int TimeLeft { get; set; }
    public int ForwardTaps { get; set; }
    public int BackwardTaps { get; set; }

    public static Field[] DescribeTaps(IReadOnlyList<RoundReport> rounds) =>
        [("playerTapFront", rounds.Sum(round => round.ForwardTaps)), ("playerTapBack", rounds.Sum(round => round.BackwardTaps))];

    /// <summary>The round's keys in the event at the end of the battle.</summary>
    public Field[] DescribeHistory(bool hasEnemy) =>
    [
        ($"playerTotalDamageRound{number}", Mine.Result.DamageDone), ($"playerRemainingHPRound{number}", Mine.Result.RemainingHP),
        ($"enemyTotalDamageRound{number}", hasEnemy ? Enemy.Result.DamageDone : null), ($"timeLeftRound{number}", TimeLeft),
    ];
}

/// <summary>Builds the keys about one fighter; each begins with "player" or "enemy".</summary>
/// <param name="isAI">The computer has played the fighter from the start, so its number stands for the player id.</param>
sealed class FighterReport(PlayerController fighter, MatchmakingUserData data, bool isAI)
{
    public LirraUser User => data.User;
    public Field Level => Key("Level", User.Level);

    /// <summary>
    /// A person whom the computer replaced during the battle keeps the player id, because isAI is
    /// fixed when the report is built.
    /// </summary>
    public Field ID => Key("ID",
        isAI && data.AIBattleData is { } computer ? computer.AIEquipment.AINumber.ToString(CultureInfo.InvariantCulture) : User.PlayerId);

    public Field[] DescribeStart() =>
        [ID, Key("PVPRating", User.PVPRating), Key("ClanID", data.ClanInfo?.ID is { Length: > 0 } clan ? clan : null)];

    public Field[] DescribeDistances(IReadOnlyList<RoundReport> rounds) =>
    [
        Key("MoveDistanceFront", rounds.Sum(round => Of(round).ForwardDistance)),
        Key("MoveDistanceBack", rounds.Sum(round => Of(round).BackwardDistance)),
    ];

    public Field[] DescribeRoundEnd(RoundReport round)
    {
        var result = Of(round).Result;
        return
        [
            Key("TotalCardUsed", result.UsedCards.Count), Key("TotalDamage", result.DamageDone), Key("RemainingHP", result.RemainingHP), ID,
        ];
    }

    public Field[] DescribeEnd(IReadOnlyList<RoundReport> rounds)
    {
        var stats = fighter.PlayerBattleData.Stats;
        // DistinctBy keeps the first piece of each slot: two pieces of one slot would give the
        // same keys, and Log's Add throws on a repeated key, which loses the whole event.
        return
        [
            .. DescribeTotals(rounds), Key("StatMaxHP", (int)stats.MaxHP), Key("StatAttack", (int)stats.ATK),
            Key("StatDefense", (int)stats.DEF), ID,
            .. data.Equipments.DistinctBy(piece => piece.GetSlotType()).OrderBy(piece => piece.GetSlotType()).SelectMany(Describe),
            .. DescribeDeck(hasLevels: true),
        ];
    }

    public Field[] DescribeBossEnd(IReadOnlyList<RoundReport> rounds) => [.. DescribeTotals(rounds), .. DescribeDeck(hasLevels: false)];

    Field[] DescribeTotals(IReadOnlyList<RoundReport> rounds) =>
    [
        Key("DamageDealt", rounds.Sum(round => Of(round).Result.DamageDone)),
        Key("DamageAvoided", rounds.Sum(round => Of(round).Result.DamageAvoided)),
        Key("CardsUsedCount", rounds.Sum(round => Of(round).CardsUsed)),
    ];

    /// <summary>
    /// Cards are numbered from 1 in deck order. Without levels the value is null, so
    /// DescribeBossEnd gives only the card ids.
    /// </summary>
    IEnumerable<Field> DescribeDeck(bool hasLevels) => fighter.PlayerBattleData.Cards.SelectMany((card, index) =>
        new[] { Key($"CardID{index + 1}", card.GameDataID), Key($"Card{index + 1}Level", hasLevels ? card.Level : null) });

    Field[] Describe(PlayerEquipment piece)
    {
        var part = $"Equip{LirraAnalyticsCosmetic.GetEquipPartName(piece.GetSlotType())}";
        var weapon = piece.GetSlotType() == EquipmentSlotType.Weapon ? piece.GetWeaponType(GameData.Current) : null;
        // "EquipWeaponType" has no slot name in it, so just the weapon may give it a value; other
        // pieces pass null, which Log skips before the keys can clash.
        return
        [
            Key($"{part}ID", piece.GameDataID), Key($"{part}Stat", piece.GetTotalStats()),
            Key($"{part}Rarity", piece.GetGameData().Rarity),
            Key("EquipWeaponType", weapon), Key($"{part}PerkID", piece.PerkFPs.Keys.FirstOrDefault()),
        ];
    }

    FighterRound Of(RoundReport round) => fighter.IsMyController ? round.Mine : round.Enemy;
    Field Key(string suffix, object? value) => ((fighter.IsMyController ? "player" : "enemy") + suffix, value);
}
