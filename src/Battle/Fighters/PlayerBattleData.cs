namespace Quenvar.Lirra.Battle;

/// <summary>A perk with the value that its owner has of it.</summary>
public sealed record OwnedPerk(GameDataPerk GameData, FP Value);

/// <summary>Everything about one fighter that the rules of a fight read. Appearance, name and clan are not part of it.</summary>
public sealed record PlayerBattleData
{
    public required WeaponType Weapon { get; init; }

    /// <summary>The stats before perks and effects.</summary>
    public required PlayerStats Stats { get; init; }
    public required PlayerBattleCard[] Cards { get; init; }

    /// <summary>Cards that a boss plays without holding them in its hand.</summary>
    public PlayerBattleCard[] ExtraCards { get; init; } = [];
    public OwnedPerk[] EquipmentPerks { get; init; } = [];

    /// <summary>Perks of a computer opponent besides those of its equipment.</summary>
    public OwnedPerk[] AIPerks { get; init; } = [];

    /// <summary>Card sequences that a computer opponent plays when their conditions are met.</summary>
    public GameDataMoveset[] Movesets { get; init; } = [];

    /// <summary>False for an opponent who always leaves one last point of health.</summary>
    public bool IsAbleToKill { get; init; } = true;

    /// <summary>Creates a fighter from the data of a match.</summary>
    public static PlayerBattleData Create(GameData data, MatchmakingUserData fighter)
    {
        var weapon = fighter.Equipments.Select(equipment => equipment.GetWeaponType(data)).FirstOrDefault(type => type != null)
            ?? WeaponType.LongSword;
        var stats = PlayerStatsCalculator.GetTotalStats(data, fighter.User.Level, fighter.Equipments);
        var opponent = fighter.AIBattleData;
        if (opponent?.AIEquipment is { IsCustomStats: true } custom)
            stats = stats with { MaxHP = custom.AIHealth, ATK = custom.AIAtk, DEF = custom.AIDef };
        var boss = opponent?.BossData;
        return new()
        {
            Weapon = weapon,
            Stats = stats,
            Cards = GetCards(data, fighter.Cards, opponent?.IsCampaignAI == true),
            ExtraCards = GetExtraCards(data, boss?.ExtraCardDeck ?? []),
            EquipmentPerks = GetPerks(data, fighter.Equipments),
            AIPerks = [.. (opponent?.Perks ?? []).Select(perk => new OwnedPerk(perk, perk.PerkValue))],
            Movesets = [.. data.AIMovesets.Where(moveset => boss?.Movesets.Contains(moveset.ID) == true)],
            IsAbleToKill = opponent?.AIEquipment.IsAbleToKill ?? true,
        };
    }

    /// <summary>The first copy of a card keeps the plain id, by which movesets find it.</summary>
    public static PlayerBattleCard[] GetExtraCards(GameData data, IEnumerable<ExtraCard> cards) =>
    [
        .. from copies in cards.GroupBy(card => card.ID)
           from copy in copies.Index()
           select new PlayerBattleCard(data, copies.Key, copy.Item.Level, copy.Index == 0 ? "" : $"_{copy.Index}", isExtraDeck: true),
    ];

    /// <summary>The perks of some pieces of equipment, in their order.</summary>
    public static OwnedPerk[] GetPerks(GameData data, IEnumerable<PlayerEquipment> equipments) =>
    [
        .. from equipment in equipments
           from perk in equipment.PerkFPs
           let gameData = data.GetEquipmentPerkById(perk.Key)
           where gameData != null
           select new OwnedPerk(gameData, perk.Value),
    ];

    /// <summary>Battle cards for owned ones; a campaign's opponents may hold one card more than once.</summary>
    public static PlayerBattleCard[] GetCards(GameData data, IEnumerable<PlayerCard> cards, bool isCampaignAI = false) =>
        [.. cards.Select((card, index) => new PlayerBattleCard(data, card.GameDataID, card.Level, isCampaignAI ? $"_{index}" : ""))];
}
