using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Spare pieces, duplicates and perks, and cards that are new, upgradable or at their highest level.</summary>
sealed class LoadoutBelongings : Belongings
{
    public const string Twin = "EQ-marshal-ls", Legendary = "EQ-sunforged-ls";

    static readonly string[] spareSets = ["ferry", "lantern", "stag"];

    public override void Give(Account player)
    {
        GiveEquipment(player);
        GiveCards(player.Data);
    }

    void GiveEquipment(Account player)
    {
        var equipments = player.Data.Equipments;
        // Two perks of one group, so that one of them is not active.
        SetPerk(equipments.First(piece => piece.GameDataID == "EQ-marshal-helmet"), "PK-lining-1");
        SetPerk(equipments.First(piece => piece.GameDataID == "EQ-marshal-waist"), "PK-lining-2");
        foreach (var piece in GameData.Equipments.Where(piece => spareSets.Contains(piece.Set)))
            if (piece is not GameDataEquipmentWeapon { WeaponType: var weapon } || weapon == WeaponType.LongSword)
                Add(piece.ID).IsNew = piece is { Set: "stag", SlotID: EquipmentSlotType.Helmet or EquipmentSlotType.HipArmor };
        Add(Twin);
        Add(Twin);
        Add(Twin).IsLocked = true;
        var legendary = Add(Legendary);
        (legendary.OverchargeLevel, legendary.OverchargeStats, legendary.IsNew) = (1, 11, true);
        SetPerk(legendary, legendary.GetGameData(GameData)!.GetPossiblePerks(GameData).MaxBy(entry => entry.Perk.PerkRank).Perk.ID);

        PlayerEquipment Add(string id)
        {
            var made = EquipmentMaker.Make(GameData, GameData.GetGameDataEquipmentById(id)!, player.ID);
            equipments.Add(made);
            return made;
        }
    }

    void SetPerk(PlayerEquipment equipment, string perkID) =>
        equipment.Perks = new() { [perkID] = FormattableString.Invariant($"{GameData.GetEquipmentPerkById(perkID)!.MaxValue}") };

    void GiveCards(PlayerData data)
    {
        var rank = data.User.GetPVPRank(GameData)!.Rank;
        var found = GameData.Cards.Where(card => card.UnlockRank <= rank && !data.Cards.Has(card.ID));
        // The last two of each weapon type stay to be found.
        foreach (var (index, card) in found.GroupBy(card => card.WeaponType).SelectMany(cards => cards.SkipLast(2).Index()).ToArray())
        {
            var owned = new PlayerCard(card.ID, 1 + index % 4) { PlayerID = data.User.PlayerId, IsNew = index == 1 };
            owned.Amount = index % 3 == 0 ? owned.GetLevelByRarity(GameData)!.CardRequired + 1 : 1;
            if (index == 2)
                owned.Level = GameData.CardsLevels.First(level => level.GetDataByRarity(card.Rarity).CardRequired == 0).Level;
            data.Cards.Add(owned);
        }
    }
}
