/*
 * Fills the data of a new player from the game data and the time passed in. Equip sets the user's
 * own fields first, then adds equipment, cards, presets and cosmetics. That order matters, because
 * AddPresets picks weapons, armour and cards from what the two steps before it have put into the
 * player. The records made here copy player.User.PlayerId, so the id must be set before the call.
 */
namespace Quenvar.Lirra.Server;

/// <summary>Equips a new player with a complete preset for each weapon type, some currency, and cosmetics of every kind.</summary>
static class NewPlayer
{
    const long SoftCurrency = 500;
    const long HardCurrency = 50;

    public static void Equip(PlayerData player, GameData data, DateTime now)
    {
        player.User.Level = 1;
        player.User.SoftCurrency = SoftCurrency;
        player.User.HardCurrency = HardCurrency;
        player.User.Gender = Gender.Male;
        player.User.FacePreset = Face.Male;
        player.User.HairColor = First(CharacterCustomizationSlot.HairColor);
        player.User.EyeColor = First(CharacterCustomizationSlot.EyeColor);
        player.User.SkinColor = First(CharacterCustomizationSlot.SkinColor);
        player.User.ActivePreset = 1;
        player.User.EnergyStartTime = now.AddDays(-1);
        // Both daily limits first reset at the next day start and not a full day after the account
        // was made.
        player.User.DailyXPGainResetTime = player.User.DailyMatchExpiredTime = data.GetNextDayStart(now);
        player.User.IsTutorialLootboxAvailable = true;

        AddEquipment(player, data);
        AddCards(player, data);
        AddPresets(player, data);
        AddCosmetics(player, data, now);
        player.DailyRewards.Add(new()
        {
            PlayerID = player.User.PlayerId, RewardID = DailyRewardType.LootBox.Value, ClaimedTimestamp = now.AddDays(-7),
        });

        // Takes the first choice listed for the slot, so the order of the game data decides the
        // look. First throws if a slot has no choice at all.
        string First(CharacterCustomizationSlot slot) => data.CharacterCustomizations.First(choice => choice.PresetSlot == slot).PresetID;
    }

    /// <summary>The plainest weapon of each class with the armour that belongs to it.</summary>
    static void AddEquipment(PlayerData player, GameData data)
    {
        GameDataEquipment[] weapons = [.. WeaponType.Members!.Select(weapon =>
            data.GetEquipmentWeaponById(data.GameConfig.GetDefaultWeaponIDByWeaponType(weapon))!)];
        // The set of the first weapon type's default weapon decides the armour for the whole
        // player; the other weapons do not bring their own.
        var armor = data.EquipmentArmors.Where(piece => piece.Set == weapons[0].Set);
        foreach (var piece in weapons.Concat(armor))
            player.Equipments.Add(EquipmentMaker.Make(data, piece, player.User.PlayerId));
    }

    /// <summary>The first decks. There are enough copies of the card that the tutorial upgrades.</summary>
    static void AddCards(PlayerData player, GameData data)
    {
        foreach (var card in data.Cards.Where(card => card.InitWeaponType != ""))
        {
            // The card is made before its amount is settled, because the level row below is looked
            // up through the owned card. If that row has CardRequired 4, the tutorial card gets 4
            // copies; without a row it keeps 1.
            var owned = new PlayerCard(card.ID, 1) { PlayerID = player.User.PlayerId, Amount = 1 };
            if (card.ID == data.GameConfig.CardUpgradeTutorialId)
                owned.Amount = owned.GetLevelByRarity(data)?.CardRequired ?? 1;
            player.Cards.Add(owned);
        }
    }

    /// <summary>The first preset of each weapon is complete, the others are empty.</summary>
    static void AddPresets(PlayerData player, GameData data)
    {
        for (var id = 1; id <= data.GameConfig.Presets; id++)
        {
            var weapon = PresetRules.GetWeaponType(id);
            // Ids count from 1, so the first of each block leaves remainder 1. With 5 presets per
            // weapon, those are 1, 6 and 11. The block size must be above 1, since no id leaves 1
            // when divided by 1.
            var isFirst = id % PresetRules.PresetsPerWeapon == 1;
            // Whatever has no weapon type is armour here. Keeping one piece per slot stops a
            // preset from receiving two for the same slot.
            var armor = player.Equipments.Where(piece => piece.GetWeaponType(data) == null).DistinctBy(piece => piece.Slot);
            player.StorePreset(id, data,
                isFirst ? [player.GetAnyWeaponOfType(weapon, data)!, .. armor] : [],
                isFirst ? [.. player.Cards.Where(card => card.GetGameData(data)?.WeaponType == weapon)] : []);
        }
        // Gives each weapon type an entry although no skin is chosen, so a lookup by weapon finds
        // an empty value and not a missing key.
        foreach (var weapon in WeaponType.Members!)
        {
            player.SkinPresets[weapon.Value] = [];
            player.FullBodySkinPresets[weapon.Value] = "";
        }
    }

    static void AddCosmetics(PlayerData player, GameData data, DateTime now)
    {
        Add(player.Backgrounds, data.Backgrounds.Take(1).Select(item => item.ID));
        Add(player.ChatBubbles, data.ChatBubbles.Take(1).Select(item => item.ID));
        Add(player.IntroBanners, [data.GameConfig.DefaultBannerID]);
        Add(player.Emotes, data.Emotes.Where(item => item.HardCurrencyPrice == 0).Select(item => item.ID));
        Add(player.Emoticons, data.Emoticons.Where(item => item.Rarity == Rarity.Common).Select(item => item.ID));
        Add(player.EquipmentSkins, data.GameConfig.InitialSkins);
        foreach (var emote in player.Emotes)
            emote.PurchasedAt = now;
        // Must follow the adding above. Slots count from 0: with 3 slots and 5 emoticons, the
        // first three get 0, 1 and 2, and the others keep their default.
        foreach (var (slot, emoticon) in player.Emoticons.Take(PlayerEmoticon.SlotCount).Index())
            emoticon.SlotID = slot;

        void Add<T>(PlayerRecords<T> records, IEnumerable<string> ids) where T : BasePlayerCosmetic, new()
        {
            // The record type alone decides: equipment skins are owned but not switched on, the
            // other kinds start active.
            var isActive = typeof(T) != typeof(PlayerEquipmentSkin);
            foreach (var id in ids)
                records.Add(new() { CosmeticID = id, PlayerID = player.User.PlayerId, IsActive = isActive });
        }
    }
}
