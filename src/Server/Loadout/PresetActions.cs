namespace Quenvar.Lirra.Server;

sealed class UploadPresetAction : GameAction<UploadPresetRequest, UploadPresetResult>
{
    protected override UploadPresetResult Answer(UploadPresetRequest request, Account player)
    {
        var data = player.Data;
        var equipments = request.EquipmentIDs.Distinct().Select(id => player.GetPiece(id, GameData).Owned).ToArray();
        var cards = request.CardIDs.Distinct().Select(id => data.Cards.Find(id) ?? throw new Refused(ErrorCode.NotFound)).ToArray();
        if (request.PresetID < 1 || request.PresetID > GameData.GameConfig.Presets)
            throw new Refused(ErrorCode.NotFound);
        if (cards.Length > GameData.GameConfig.PresetCardAmount
            || equipments.DistinctBy(equipment => equipment.Slot).Count() < equipments.Length)
            throw new Refused(ErrorCode.BadRequest);
        var before = data.CardPresets.GetValueOrDefault(request.PresetID, []).Select(card => card.GameDataID).ToArray();
        data.StorePreset(request.PresetID, GameData, equipments, cards);
        // The first filling of a preset is the game's doing, not a change by the player.
        Report(player, new DeckSaved(before.Length == 0 ? 0 : cards.Count(card => !before.Contains(card.GameDataID))));
        return new()
        {
            User = data.User,
            EquipmentPresets = { [request.PresetID] = data.EquipmentPresets[request.PresetID] },
            CardPresets = { [request.PresetID] = data.CardPresets[request.PresetID] },
        };
    }
}

sealed class MarkActivePresetAction : GameAction<MarkActivePresetRequest>
{
    protected override void Execute(MarkActivePresetRequest request, Account player)
    {
        if (!player.Data.EquipmentPresets.ContainsKey(request.PresetID))
            throw new Refused(ErrorCode.NotFound);
        player.Data.User.ActivePreset = request.PresetID;
    }
}

static class PresetStore
{
    /// <summary>Stores a preset and whether it is valid.</summary>
    public static void StorePreset(this PlayerData player, int id, GameData data, IReadOnlyCollection<PlayerEquipment> equipments,
        IReadOnlyCollection<PlayerCard> cards)
    {
        player.EquipmentPresets[id] = [.. equipments.Select(equipment => new EquipmentPresetElement
        {
            PlayerID = equipment.PlayerID, EquipmentDbId = equipment.EquipmentDbId, GameDataId = equipment.GameDataID,
        })];
        player.CardPresets[id] =
            [.. cards.Select(card => new CardPresetElement { PlayerID = card.PlayerID, GameDataID = card.GameDataID, Level = card.Level })];
        player.User.PresetValidationFailedDict[id] = !PresetRules.IsValid(data, id, equipments, cards);
    }
}
