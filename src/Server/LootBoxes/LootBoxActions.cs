namespace Quenvar.Lirra.Server;

sealed class OpenLootBoxAction : GameAction<OpenLootBox, RewardResponseData>
{
    protected override RewardResponseData Answer(OpenLootBox request, Account player) =>
        Feature<LootBoxOpener>().Open(player, request.LootBoxDatabaseID, new());
}

/// <summary>Opens a box. The inventory needs one free place before; what is drawn may overflow it.</summary>
sealed class LootBoxOpener : ServerFeature
{
    public RewardResponseData Open(Account player, string databaseID, RewardResponseData reply)
    {
        if (player.Data.LootBoxes.Remove(databaseID) is not [var box]
            || GameData.LootBoxes.FirstOrDefault(row => row.Id == box.LootBoxGameDataID) is not { } record)
            throw new Refused(ErrorCode.NotFound);
        var isTutorial = record.Id == GameData.GameConfig.TutorialQuestLootBoxID;
        if (!isTutorial && player.Data.GetInventoryFreeSpace(GameData) <= 0)
            throw new Refused(ErrorCode.BadRequest, "refused/inventory-full");
        Grant(player, new LootBoxDraw(GameData, Chance, record, box).Draw(), reply);
        if (isTutorial)
            foreach (var piece in reply.RewardObjects.OfType<PlayerEquipment>())
                SetTutorialLevel(piece);
        Report(player, new LootBoxOpened(box));
        return reply;
    }

    /// <summary>The tutorial enhances this piece, which a player of level 1 could not do at a higher starting level.</summary>
    void SetTutorialLevel(PlayerEquipment piece)
    {
        var record = piece.GetGameData(GameData)!;
        var level = GameData.GetEquipmentLevelByLevelAndRarity(
            record.Rarity, GameData.GameConfig.EnhanceTutorialArmorLevel, fallbackToMaxLevel: true)!;
        piece.Level = (int)level.Level;
        piece.XP = level.XPRequired;
        piece.Stats = Math.Min(piece.Stats, record.GetStatRange(level).Max);
    }
}

/// <summary>Gives the free box. Its cooldown starts at the claim, so boxes never pile up.</summary>
sealed class GetFreeLootBoxAction : GameAction<GetFreeLootBoxRequest, GetFreeLootBoxModel>
{
    const string FreeLootBoxID = "LB-free";

    protected override GetFreeLootBoxModel Answer(GetFreeLootBoxRequest request, Account player)
    {
        if (player.Data.GetRemainingDailyRewardCooldownTime(DailyRewardType.LootBox, GameData, Now) > TimeSpan.Zero)
            throw new Refused(ErrorCode.BadRequest, "refused/free-box-not-yet");
        var claim = new PlayerDailyReward { PlayerID = player.ID, RewardID = DailyRewardType.LootBox.Value, ClaimedTimestamp = Now };
        player.Data.DailyRewards.Put(claim);
        return new() { FreeLootBox = player.AddLootBox(FreeLootBoxID, GameData), DailyRewardItem = [claim] };
    }
}

/// <summary>Sells a pack of event boxes; each product has its first-time price once.</summary>
sealed class PurchaseEventLootBoxAction : GameAction<PurchaseEventLootBoxRequest, PurchaseLootBoxModel>
{
    protected override PurchaseLootBoxModel Answer(PurchaseEventLootBoxRequest request, Account player)
    {
        var sale = GameData.EventLootboxes.FirstOrDefault(row => row.ID == request.EventID);
        if (sale == null || !sale.IsAvailable(Now) || !GameData.IsInSegment(sale.UserSegment, player.Data))
            throw new Refused(ErrorCode.NotFound, "refused/no-event");
        var pack = sale.GetPacks().FirstOrDefault(pack => pack.ProductID == request.ProductID) ?? throw new Refused(ErrorCode.NotFound);
        player.Pay(CurrencyID.HardCurrency, pack.GetPrice(player.Data));
        var firstOffer = new PlayerFirstOfferItem { PlayerID = player.ID, PurchaseID = pack.ProductID };
        player.Data.FirstOfferItems.Put(firstOffer);
        var boxes = Grant(player, [new(RewardType.LootBox, sale.LootboxID, pack.Amount)], new RewardResponseData()).RewardObjects;
        return new() { User = player.Data.User, PlayerLootBoxes = [.. boxes.Cast<PlayerLootBox>()], FirstOffer = firstOffer };
    }
}

/// <summary>Names the pool items that are not in the game data.</summary>
sealed class LootBoxCheck : ServerFeature
{
    public override IEnumerable<string> CheckContent() =>
        from box in GameData.LootBoxes
        from item in box.RewardPool.Cards.Where(card => GameData.GetGameDataCardById(card.ID) == null)
            .Concat(box.RewardPool.Equipment.Where(piece => !GameData.Equipments.Any(known => known.ID == piece.ID)))
        select $"{box.Id}: the reward pool names the unknown \"{item.ID}\"";
}
