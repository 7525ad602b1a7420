namespace Quenvar.Lirra.Server;

/// <summary>Makes a resident's account: a look and a loadout that his level and rank allow, the same on every server.</summary>
static class ResidentMaker
{
    static readonly (CardType Type, int Count)[] deckShape = [(CardType.Attack, 5), (CardType.Defense, 2), (CardType.Support, 1)];

    public static Account Make(Resident resident, GameData data, DateTime now)
    {
        var account = new Account { IsResident = true };
        var player = account.Data;
        player.User = new()
        {
            PlayerId = resident.ID, Name = resident.Name, CharacterCreated = true, CreatedDate = now.AddDays(-3 * resident.Level),
        };
        NewPlayer.Equip(player, data, now);
        player.User.Level = resident.Level;
        player.User.XP = data.GetMinimumXPRequireToLevelUp(resident.Level);
        player.User.PVPRating = resident.UsualRating;

        var chance = resident.GetChance("account");
        var rank = player.User.GetPVPRank(data)?.Rank ?? 1;
        ChooseLook(resident, player, data, chance);
        player.User.ActivePreset = player.CardPresets.Keys.Where(id => PresetRules.GetWeaponType(id) == resident.Weapon).Min();
        var equipment = AddEquipment(resident, player, rank, data, chance);
        var deck = AddDeck(resident, player, rank, data, chance);
        player.StorePreset(player.User.ActivePreset, data, equipment, deck);
        ResidentCareer.Begin(resident, player, data);
        return account;
    }

    static void ChooseLook(Resident resident, PlayerData player, GameData data, Random chance)
    {
        player.User.Gender = resident.Gender;
        player.User.DrawFace(data, chance);
        // The longer somebody has played, the likelier he owns a set of skins.
        if (chance.Next(80) >= resident.Level)
            return;
        var set = Pick(data.EquipmentSkinSets, chance);
        string[] skins = [.. set.ArmorSkins, set.GetWeaponSkin(resident.Weapon)];
        player.EquipmentSkins.Put([.. skins.Select(id => new PlayerEquipmentSkin { CosmeticID = id, PlayerID = resident.ID })]);
        player.SkinPresets[resident.Weapon.Value] = skins;
    }

    /// <summary>A weapon, and armour that is mostly of one set, all at about his level.</summary>
    static PlayerEquipment[] AddEquipment(Resident resident, PlayerData player, int rank, GameData data, Random chance)
    {
        var weapon = PickGood(data.EquipmentWeapons.Where(piece => piece.WeaponType == resident.Weapon && piece.UnlockRank <= rank));
        // A beginner soon wears the first uncommon set. So that he does not meet his twin, residents wear later ones even in lower ranks.
        var beginnersRank = data.EquipmentArmors.Where(piece => piece.Rarity == Rarity.Uncommon).Min(piece => piece.UnlockRank);
        var others = data.EquipmentArmors.Where(piece => piece.UnlockRank > beginnersRank).ToArray();
        var armorRank = Math.Max(rank, others.Min(piece => piece.UnlockRank));
        var armor = others.Where(piece => piece.UnlockRank <= armorRank).ToArray();
        var favorite = PickGood(armor).Set;
        PlayerEquipment[] made =
        [
            Make(weapon),
            .. armor.GroupBy(piece => piece.SlotID).Select(slot =>
                Make(slot.FirstOrDefault(piece => piece.Set == favorite && chance.Next(5) > 0) ?? PickGood(slot))),
        ];
        player.Equipments.Put(made);
        return made;

        // The rarest of three draws, as a player keeps the best that he finds.
        GameDataEquipment PickGood(IEnumerable<GameDataEquipment> pieces) =>
            chance.GetItems<GameDataEquipment>([.. pieces], 3).MaxBy(piece => piece.Rarity.RarityLevel)!;

        PlayerEquipment Make(GameDataEquipment piece)
        {
            var wanted = Math.Max(1, resident.Level - chance.Next(4));
            var level = data.GetEquipmentLevelByLevelAndRarity(piece.Rarity, wanted, fallbackToMaxLevel: true)!;
            var (min, max) = piece.GetStatRange(level);
            return new()
            {
                PlayerID = resident.ID, EquipmentDbId = $"{resident.ID}/{piece.ID}", GameDataID = piece.ID, Slot = (int)piece.SlotID,
                Level = (int)level.Level, XP = level.XPRequired, Stats = (int)chance.NextInt64(min, max + 1),
                BonusStats = data.GameConfig.MinBonusStats,
            };
        }
    }

    /// <summary>Rarer cards lag behind in level, as their copies are harder to find.</summary>
    static PlayerCard[] AddDeck(Resident resident, PlayerData player, int rank, GameData data, Random chance)
    {
        var open = data.Cards.Where(card => card.WeaponType == resident.Weapon && card.UnlockRank <= rank).ToArray();
        chance.Shuffle(open);
        var shaped = deckShape.SelectMany(part => open.Where(card => card.CardType == part.Type).Take(part.Count));
        PlayerCard[] deck =
        [
            .. shaped.Union(open).Take(data.GameConfig.PresetCardAmount).Select(card =>
                new PlayerCard(card.ID, Math.Max(1, resident.Level / 5 + chance.Next(1, 3) - card.Rarity.Pick(0, 0, 1, 2)))
                {
                    PlayerID = resident.ID, Amount = chance.Next(1, 10),
                }),
        ];
        player.Cards.Put(deck);
        return deck;
    }

    static T Pick<T>(IEnumerable<T> choices, Random chance) => chance.GetItems<T>([.. choices], 1)[0];
}
