namespace Quenvar.Lirra.Server;

sealed class UploadPresetAction : GameAction<UploadPresetRequest, UploadPresetResult>
{
    protected override UploadPresetResult Answer(UploadPresetRequest request, Account player)
    {
        var data = player.Data;
        var equipments = request.EquipmentIDs.Distinct().Select(id => data.Equipments.Find(id) ?? throw new Refused(ErrorCode.NotFound, "The player does not own this equipment")).ToArray();
        var cards = request.CardIDs.Distinct().Select(id => data.Cards.Find(id) ?? throw new Refused(ErrorCode.NotFound, "The player does not own this card")).ToArray();
        if (request.PresetID < 1 || request.PresetID > GameData.GameConfig.Presets)
            throw new Refused(ErrorCode.NotFound, "There is no such preset");
        if (cards.Length > GameData.GameConfig.PresetCardAmount || equipments.DistinctBy(equipment => equipment.Slot).Count() < equipments.Length)
            throw new Refused(ErrorCode.BadRequest, "Too much for one preset");
        data.StorePreset(request.PresetID, GameData, equipments, cards);
        return new()
        {
            User = data.User,
            EquipmentPresets = { [request.PresetID] = data.EquipmentPresets[request.PresetID] },
            CardPresets = { [request.PresetID] = data.CardPresets[request.PresetID] },
        };
    }
}

sealed class MarkActivePresetAction : GameAction<MarkActivePresetRequest, NoData>
{
    protected override NoData Answer(MarkActivePresetRequest request, Account player)
    {
        if (!player.Data.EquipmentPresets.ContainsKey(request.PresetID))
            throw new Refused(ErrorCode.NotFound, "There is no such preset");
        player.Data.User.ActivePreset = request.PresetID;
        return new();
    }
}

static class PresetStore
{
    /// <summary>Keeps a preset and whether one can fight with it.</summary>
    public static void StorePreset(this PlayerData player, int id, GameData data, IReadOnlyCollection<PlayerEquipment> equipments, IReadOnlyCollection<PlayerCard> cards)
    {
        player.EquipmentPresets[id] = [.. equipments.Select(equipment =>
            new EquipmentPresetElement { PlayerID = equipment.PlayerID, EquipmentDbId = equipment.EquipmentDbId, GameDataId = equipment.GameDataID })];
        player.CardPresets[id] = [.. cards.Select(card => new CardPresetElement { PlayerID = card.PlayerID, GameDataID = card.GameDataID, Level = card.Level })];
        player.User.PresetValidationFailedDict[id] = !PresetRules.IsValid(data, id, equipments, cards);
    }
}
