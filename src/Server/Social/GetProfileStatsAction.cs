namespace Quenvar.Lirra.Server;

/// <summary>An open action, because the player id of this request names the owner of the profile, not the asker.</summary>
sealed class GetProfileStatsAction : OpenAction<GetProfileStatsRequest, GetProfileStatsResult>
{
    protected override GetProfileStatsResult Answer(GetProfileStatsRequest request, Caller caller)
    {
        if (caller.PlayerID == null)
            throw new Refused(ErrorCode.BadRequest);
        if (Documents.Find<Account>(request.PlayerID ?? caller.PlayerID)?.Data is not { } player)
            throw new Refused(ErrorCode.NotFound);
        return new()
        {
            User = player.User.ForOthers(), Stats = player.PlayerStats.Stats, SkinPresets = player.SkinPresets,
            FullBodySkinPresets = player.FullBodySkinPresets,
            EquipmentPresets = player.EquipmentPresets.ToDictionary(preset => preset.Key,
                preset => preset.Value.Select(piece => player.Equipments.Find(piece.EquipmentDbId)).OfType<PlayerEquipment>().ToArray()),
            // A stored deck has the card levels of when it was saved; the profile shows the current ones.
            CardPresets = player.CardPresets.ToDictionary(preset => preset.Key,
                preset => preset.Value.Where(card => player.Cards.Has(card.GameDataID)).Select(card => new CardPresetElement
                {
                    PlayerID = card.PlayerID, GameDataID = card.GameDataID, Level = player.Cards.Find(card.GameDataID)!.Level,
                }).ToArray()),
        };
    }
}
