using Quenvar.Json;
using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Lirra.Showcase;

/// <summary>Somebody who is signed in without a server, for the gallery: well on his way, with a whole wardrobe.</summary>
static class GalleryPlayer
{
    public static void SignIn(string set = "marshal")
    {
        var now = DateTime.UtcNow;
        var document = new GameDataDocument(AuthoredContent.Read(ContentFiles.Folder), now);
        var data = JsonText.Read<GameData>(document.Build(now))!;
        foreach (var (key, text) in document.Texts)
            LocalizationManager.Instance.SetLocalizationValue(key, text);
        var player = new PlayerData
        {
            User = new()
            {
                PlayerId = "gallery", Name = "Edda Pike", Level = 27, XP = 0, PVPRating = 1482, SoftCurrency = 48_250, HardCurrency = 1_340, ActivePreset = 1,
                Gender = Gender.Male, FacePreset = "ch_face_m_02", HairColor = "ch_hair_copper", EyeColor = "ch_eye_moss", SkinColor = "ch_skin_2",
            },
        };
        var (level, next) = (data.GetPlayerLevelByLevel(27)!, data.GetPlayerLevelByLevel(28)!);
        player.User.XP = (level.MinimumExperienceRequired + 2 * next.MinimumExperienceRequired) / 3;
        player.Backgrounds.Add(new() { CosmeticID = data.Backgrounds[0].ID, IsActive = true });
        foreach (var piece in data.Equipments.Where(piece => piece.Set == set))
            player.Equipments.Add(new() { EquipmentDbId = piece.ID, GameDataID = piece.ID, Slot = (int)piece.SlotID, Level = 12, Stats = 300 });
        foreach (var card in data.Cards.Where(card => card.InitWeaponType != ""))
            player.Cards.Add(new(card.ID, 3) { Amount = 4 });
        foreach (var id in new[] { 1, 4, 7 })
        {
            var weapon = PresetRules.GetWeaponType(id);
            player.EquipmentPresets[id] = [.. player.Equipments.Where(piece => piece.GetWeaponType(data) is not { } other || other == weapon)
                .Select(piece => new EquipmentPresetElement { EquipmentDbId = piece.EquipmentDbId, GameDataId = piece.GameDataID })];
            player.CardPresets[id] = [.. player.Cards.Where(card => card.GetGameData(data)?.WeaponType == weapon)
                .Select(card => new CardPresetElement { GameDataID = card.GameDataID, Level = card.Level })];
        }
        // A server that is never called: what the player asks of it waits for ever.
        BackendService.Instance.AddConnection(new());
        BackendService.Instance.TimeManager.UpdateServerTime(TimeManager.ConvertDateTimeToTimestamp(now));
        PlayerManager.Instance.Init();
        GameAuthentication.Instance.SetData(player, data);
    }
}
