namespace Quenvar.Lirra.Server;

sealed class UpgradeEquipmentAction : GameAction<UpgradeEquipmentRequest, UpgradeEquipmentResult>
{
    protected override UpgradeEquipmentResult Answer(UpgradeEquipmentRequest request, Account player)
    {
        var (target, piece) = player.GetPiece(request.TargetEquipmentID, GameData);
        var materials = player.TakeMaterials(request.EquipmentDbIDs, target, GameData, other => other.SlotID == piece.SlotID);
        var levels = materials.Select(material => material.GetEquipmentLevel(GameData)!).ToArray();
        var cap = GameData.GetEquipmentLevelByPlayerLevelAndRarity(player.Data.User.Level, piece.Rarity)!;
        if (target.XP >= cap.XPRequired)
            throw new Refused(ErrorCode.BadRequest, "The piece cannot grow before its owner does");
        if (!IsFirstLesson(player.Data, target))
            player.Pay(CurrencyID.SoftCurrency, levels.Sum(level => level.SoftCurrencyRequiredPerItem));

        target.XP += levels.Sum(level => level.XPGiven);
        Grow(target, piece, GameData.GetEquipmentLevelByXPAndRarity(Math.Min(target.XP, cap.XPRequired), piece.Rarity)!);
        return player.ThankBlacksmith(target, levels.Sum(level => level.NpcXpGain), GameData);
    }

    /// <summary>The new stat lies in the new level's range, and the bonus changes by as much as there are levels.</summary>
    void Grow(PlayerEquipment target, GameDataEquipment piece, GameDataEquipmentLevel reached)
    {
        var gained = (int)reached.Level - target.Level;
        if (gained <= 0)
            return;
        var (min, max) = EquipmentMaker.GetStatRange(reached, piece);
        target.Level = (int)reached.Level;
        target.Stats = (int)Random.Shared.NextInt64(min, max + 1);
        target.BonusStats = Math.Clamp(target.BonusStats + Random.Shared.Next(-gained, gained + 1), GameData.GameConfig.MinBonusStats, GameData.GameConfig.MaxBonusStats);
    }

    /// <summary>The smith's lesson costs nothing.</summary>
    bool IsFirstLesson(PlayerData player, PlayerEquipment target) =>
        target.GameDataID == GameData.GameConfig.EnhanceTutorialArmorID && player.TutorialCheckpoints.Has(TutorialSetType.EnhanceEquipment.Value)
        && !player.IsTutorialSetFinished(TutorialSetType.EnhanceEquipment, GameData);
}

sealed class OverchargeEquipmentAction : GameAction<OverchargeEquipmentRequest, UpgradeEquipmentResult>
{
    protected override UpgradeEquipmentResult Answer(OverchargeEquipmentRequest request, Account player)
    {
        var (target, piece) = player.GetPiece(request.TargetEquipmentID, GameData);
        var materials = player.TakeMaterials(request.EquipmentDbIDs, target, GameData, other => other.ID == piece.ID);
        if (GameData.GetOverchargeSettingByRarity(piece.Rarity) is not { } setting || target.OverchargeLevel >= setting.OverchargeLimit)
            throw new Refused(ErrorCode.BadRequest, "The piece cannot be overcharged any further");
        var next = GameData.GetOverchargeLevelDataByLevel(target.OverchargeLevel + 1)!;
        if (materials.Length != next.EquipmentRequired || target.Level < next.EquipmentLevelRequired)
            throw new Refused(ErrorCode.BadRequest, $"It takes {next.EquipmentRequired} more of its kind, and level {next.EquipmentLevelRequired}");
        var level = target.GetEquipmentLevel(GameData)!;
        player.Pay(CurrencyID.OverchargeCurrency, level.OverchargeCurrencyRequiredPerItem * materials.Length);

        target.OverchargeLevel++;
        target.OverchargeStats += (int)Random.Shared.NextInt64(setting.MinStat, setting.MaxStat + 1);
        if (!target.HasPerk() && Random.Shared.NextSingle() * 100 < setting.PerkPercent)
            EquipmentMaker.AddPerk(GameData, piece, target);
        return player.ThankBlacksmith(target, level.OverchargeNpcXpGain * materials.Length, GameData);
    }
}

sealed class SellEquipmentAction : GameAction<SellEquipmentRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(SellEquipmentRequest request, Account player)
    {
        var sold = player.TakeMaterials([request.EquipmentID], null, GameData, _ => true)[0];
        player.Data.User.SoftCurrency += sold.GetEquipmentLevel(GameData)!.SellValue;
        return new() { User = player.Data.User };
    }
}

sealed class SetEquipmentLockAction : GameAction<SetEquipmentLockRequest, SetEquipmentLockResult>
{
    protected override SetEquipmentLockResult Answer(SetEquipmentLockRequest request, Account player)
    {
        var (equipment, _) = player.GetPiece(request.EquipmentDbID, GameData);
        equipment.IsLocked = request.LockStatus == 1;
        return new() { Equipment = equipment };
    }
}

sealed class UpgradeInventorySlotAction : GameAction<UpgradeInventorySlotRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(UpgradeInventorySlotRequest request, Account player)
    {
        var user = player.Data.User;
        if (user.InventoryLevel + 1 >= GameData.InventorySlots.Length)
            throw new Refused(ErrorCode.BadRequest, "The chest cannot get larger");
        player.Pay(CurrencyID.HardCurrency, GameData.InventorySlots[user.InventoryLevel].HardCurrencyUpgradePrice);
        user.InventoryLevel++;
        return new() { User = user };
    }
}

static class Smithy
{
    public static (PlayerEquipment, GameDataEquipment) GetPiece(this Account player, string id, GameData data) =>
        player.Data.Equipments.Find(id) is { } owned && owned.GetGameData(data) is { } piece
            ? (owned, piece) : throw new Refused(ErrorCode.NotFound, "The player does not own this equipment");

    /// <summary>Takes pieces away for good: none that is locked, worn or asked for twice.</summary>
    public static PlayerEquipment[] TakeMaterials(this Account player, string[] ids, PlayerEquipment? target, GameData data, Func<GameDataEquipment, bool> fits)
    {
        var worn = player.Data.EquipmentPresets.Values.SelectMany(preset => preset).Select(element => element.EquipmentDbId).ToHashSet();
        if (ids.Length == 0 || ids.Distinct().Count() != ids.Length)
            throw new Refused(ErrorCode.BadRequest, "Each piece can be used once");
        foreach (var id in ids)
        {
            var (equipment, piece) = player.GetPiece(id, data);
            if (equipment == target || equipment.IsLocked || worn.Contains(id) || !fits(piece))
                throw new Refused(ErrorCode.BadRequest, "This piece cannot be given away");
        }
        return player.Data.Equipments.Remove(ids);
    }

    public static UpgradeEquipmentResult ThankBlacksmith(this Account player, PlayerEquipment target, long xp, GameData data)
    {
        var before = player.Data.User.BlacksmithNpcXp;
        player.Data.User.BlacksmithNpcXp += (int)xp;
        var gifts = player.GetFriendshipGifts(before, before + xp, LootBoxCategory.Blacksmith, data);
        return new() { User = player.Data.User, Equipment = target, LootBoxes = gifts };
    }
}
