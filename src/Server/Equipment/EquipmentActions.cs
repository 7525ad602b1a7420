/*
 * Changes the equipment a player owns: enhancing, overcharging, selling and locking pieces, and
 * enlarging the inventory that holds them. The equipment actions find pieces through GetPiece, and
 * those that use pieces up go through TakeMaterials, which checks the whole list before it removes
 * anything. Enhancing and overcharging then take payment, change the target, give the blacksmith
 * experience and report the deed once the piece shows its new state. Materials leave the inventory
 * before some later checks, so these actions rely on a refusal rolling the account back.
 */
namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The one free enhancement of the tutorial is used.</summary>
    [JsonPropertyName("used_free_enhancement")] public bool UsedFreeEnhancement { get; set; }
}

sealed class UpgradeEquipmentAction : GameAction<UpgradeEquipmentRequest, UpgradeEquipmentResult>
{
    protected override UpgradeEquipmentResult Answer(UpgradeEquipmentRequest request, Account player)
    {
        var (target, piece) = player.GetPiece(request.TargetEquipmentID, GameData);
        // Materials need only share the target's slot; they may be different pieces.
        var materials = player.TakeMaterials(request.EquipmentDbIDs, target, GameData, other => other.SlotID == piece.SlotID);
        var levels = materials.Select(material => material.GetEquipmentLevel(GameData)!).ToArray();
        if (!target.CanEnhance(GameData, player.Data.User.Level))
            throw new Refused(ErrorCode.BadRequest, "refused/equipment-capped");
        long smithXP = levels.Sum(level => level.NpcXpGain);
        if (IsTutorialEnhancement(player, target, materials))
        {
            // It lifts the blacksmith to his second level, so that the tutorial can show his gift.
            player.UsedFreeEnhancement = true;
            // Tops the gain up to what the second level still lacks. If that level needs 100, he
            // has 30 and the materials give 20, he gets 70. Once he is past it the difference is
            // negative, and the materials' own gain stands.
            smithXP = Math.Max(smithXP, GameData.GetNpcXpByLevel(2) - player.Data.User.BlacksmithNpcXp);
        }
        else
        {
            player.Pay(CurrencyID.SoftCurrency, levels.Sum(level => level.SoftCurrencyRequiredPerItem));
        }
        var cap = target.GetLevelCap(GameData, player.Data.User.Level);
        // Experience above the cap is lost, though every material is used and paid for: 90 plus
        // two materials of 20, with a cap of 120, ends at 120. The level is then read from this
        // capped value.
        target.XP = Math.Min(target.XP + levels.Sum(level => level.XPGiven), cap.XPRequired);
        Grow(target, GameData.GetEquipmentLevelByXPAndRarity(target.XP, piece.Rarity)!);
        var gifts = Feature<Advisers>().AddXP(player, NPC.Blacksmith, smithXP);
        Report(player, new EquipmentEnhanced(target));
        return new() { User = player.Data.User, Equipment = target, LootBoxes = gifts };
    }

    /// <summary>
    /// The draws replace the stats instead of adding to them, so the growth ranges must describe
    /// the piece's new totals. Next excludes its upper bound, hence the + 1: a range of 5 to 7 can
    /// give 5, 6 or 7. The level can rise but never fall.
    /// </summary>
    void Grow(PlayerEquipment target, GameDataEquipmentLevel reached)
    {
        var growth = target.GetGrowth(GameData, reached);
        target.Level = Math.Max(target.Level, (int)reached.Level);
        target.Stats = Chance.Next(growth.MinStats, growth.MaxStats + 1);
        target.BonusStats = Chance.Next(growth.MinBonus, growth.MaxBonus + 1);
    }

    /// <summary>Once, during the tutorial set: its piece at its level, with its material alone.</summary>
    bool IsTutorialEnhancement(Account player, PlayerEquipment target, PlayerEquipment[] materials)
    {
        var config = GameData.GameConfig;
        var set = TutorialSetType.EnhanceEquipment;
        // Must be asked before the flag is set and before Grow changes the level, since it
        // compares both. All would accept an empty list, but TakeMaterials has already refused
        // one.
        return !player.UsedFreeEnhancement
            && player.Data.TutorialCheckpoints.Has(set.Value) && !player.Data.IsTutorialSetFinished(set, GameData)
            && target.GameDataID == config.EnhanceTutorialArmorID && target.Level == config.EnhanceTutorialArmorLevel
            && materials.All(material => material.GameDataID == config.EnhanceTutorialMaterialID);
    }
}

sealed class OverchargeEquipmentAction : GameAction<OverchargeEquipmentRequest, UpgradeEquipmentResult>
{
    protected override UpgradeEquipmentResult Answer(OverchargeEquipmentRequest request, Account player)
    {
        var (target, piece) = player.GetPiece(request.TargetEquipmentID, GameData);
        // Unlike enhancing, this takes only copies of the very same piece.
        var materials = player.TakeMaterials(request.EquipmentDbIDs, target, GameData, other => other.ID == piece.ID);
        // CanOvercharge has to come first, because the next step is dereferenced without a null
        // check. The count must match exactly; surplus copies are refused too.
        if (!target.CanOvercharge(GameData) || materials.Length != target.GetNextOvercharge(GameData)!.EquipmentRequired)
            throw new Refused(ErrorCode.BadRequest, "refused/no-overcharge");
        var level = target.GetEquipmentLevel(GameData)!;
        var setting = GameData.GetOverchargeSettingByRarity(piece.Rarity)!;
        player.Pay(CurrencyID.OverchargeCurrency, level.OverchargeCurrencyRequiredPerItem * materials.Length);
        target.OverchargeLevel++;
        // Overcharge stats add up over the steps, each draw including MaxStat.
        target.OverchargeStats += (int)Chance.NextInt64(setting.MinStat, setting.MaxStat + 1);
        // Changes nothing on a piece that already has a perk, so each overcharge is another chance
        // only until one is won.
        EquipmentMaker.RollPerk(GameData, piece, target, Chance);
        var gifts = Feature<Advisers>().AddXP(player, NPC.Blacksmith, level.OverchargeNpcXpGain * materials.Length);
        Report(player, new EquipmentOvercharged(target));
        return new() { User = player.Data.User, Equipment = target, LootBoxes = gifts };
    }
}

sealed class SellEquipmentAction : GameAction<SellEquipmentRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(SellEquipmentRequest request, Account player)
    {
        // With no target and every piece fitting, the checks for locked pieces and pieces in a
        // preset still apply. The removed object remains usable for its price and the report.
        var sold = player.TakeMaterials([request.EquipmentID], null, GameData, _ => true)[0];
        player.Data.User.SoftCurrency += sold.GetEquipmentLevel(GameData)!.SellValue;
        Report(player, new EquipmentSold(sold));
        return new() { User = player.Data.User };
    }
}

sealed class SetEquipmentLockAction : GameAction<SetEquipmentLockRequest, SetEquipmentLockResult>
{
    protected override SetEquipmentLockResult Answer(SetEquipmentLockRequest request, Account player)
    {
        var (equipment, _) = player.GetPiece(request.EquipmentDbID, GameData);
        // Any value other than 1 unlocks the piece.
        equipment.IsLocked = request.LockStatus == 1;
        return new() { Equipment = equipment };
    }
}

sealed class UpgradeInventorySlotAction : GameAction<UpgradeInventorySlotRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(UpgradeInventorySlotRequest request, Account player)
    {
        var user = player.Data.User;
        // The level is an index into the slot table, and its last row cannot be upgraded. With
        // five rows, level 3 may still rise to 4, while level 4 is refused. The price comes from
        // the row being left, so it is read before the increment.
        if (user.InventoryLevel + 1 >= GameData.InventorySlots.Length)
            throw new Refused(ErrorCode.BadRequest, "inventory/max-upgrade-slot/message");
        player.Pay(CurrencyID.HardCurrency, GameData.InventorySlots[user.InventoryLevel].HardCurrencyUpgradePrice);
        user.InventoryLevel++;
        return new() { User = user };
    }
}

static class OwnedEquipment
{
    /// <summary>
    /// Also refuses an owned piece whose game data no longer exist, so callers get both parts or
    /// none.
    /// </summary>
    public static (PlayerEquipment Owned, GameDataEquipment Piece) GetPiece(this Account player, string id, GameData data) =>
        player.Data.Equipments.Find(id) is { } owned && owned.GetGameData(data) is { } piece
            ? (owned, piece) : throw new Refused(ErrorCode.NotFound, "refused/equipment-gone");

    /// <summary>Removes pieces from the inventory; refuses any that is locked, in a preset or named twice.</summary>
    public static PlayerEquipment[] TakeMaterials(this Account player, string[] ids, PlayerEquipment? target, GameData data,
        Func<GameDataEquipment, bool> fits)
    {
        var worn = player.Data.EquipmentPresets.Values.SelectMany(preset => preset).Select(element => element.EquipmentDbId).ToHashSet();
        // A repeated id would pass the loop below each time and count twice as material.
        if (ids.Length == 0 || ids.Distinct().Count() != ids.Length)
            throw new Refused(ErrorCode.BadRequest);
        foreach (var id in ids)
        {
            var (equipment, piece) = player.GetPiece(id, data);
            if (equipment == target || equipment.IsLocked || worn.Contains(id) || !fits(piece))
                throw new Refused(ErrorCode.BadRequest, "refused/equipment-in-use");
        }
        return player.Data.Equipments.Remove(ids);
    }
}
