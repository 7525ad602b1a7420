using Quenvar.Forge;

namespace Quenvar.Lirra.SeasonPass;

/// <summary>Shows season rewards on the player's fighter, always in the whole skin set that they advertise.</summary>
static class SeasonPassPreviews
{
    /// <summary>The fighter in the set of a skin, or in a full-body set; null for what cannot be worn.</summary>
    public static Look? GetLook(RewardData reward) => reward.GetItem() switch
    {
        GameDataFullBodySkinSet outfit => CurrentPlayer.Player.GetPreviewLook(outfit),
        GameDataEquipment skin when reward.Type == RewardType.Skin && FindSet(skin.PreviewSet) is { } set =>
            GetLook(set, skin.IsWeapon ? skin.ID : set.EquipmentSlotLongSword),
        _ => null,
    };

    /// <summary>The icon of a reward's preview button, and what it opens; no action for rewards that have no preview.</summary>
    public static (string Symbol, Action? Open) Find(RewardData reward, SeasonPassData season) => reward.GetItem() switch
    {
        GameDataEmote emote => ("play", () => ShowEmote(emote, season)),
        GameDataLootbox box => ("info", () => LootBoxes.LootBoxInfoDialog.Show(box)),
        GameDataEquipment { IsWeapon: false } skin when reward.Type == RewardType.Skin => ("eye", () => ShowArmour(skin)),
        { } item when reward.Type == RewardType.Skin || item is GameDataFullBodySkinSet => ("eye", () => CosmeticPreview.Show(item)),
        _ => ("", null),
    };

    static void ShowEmote(GameDataEmote emote, SeasonPassData season)
    {
        if (FindSet(season.EmotePreviewSetID) is not { } set)
            return;
        DialogManager.Show<EmotePreviewDialog>(dialog =>
        {
            dialog.PreviewOnlyInit(emote);
            dialog.SetCustomAvatar(GetLook(set, set.EquipmentSlotLongSword) with { Weapon = null });
        });
    }

    static void ShowArmour(GameDataEquipment skin)
    {
        if (FindSet(skin.PreviewSet) is not { } set)
            return;
        LirraAnalyticsGeneral.Instance.LogItemPreview(skin.ID);
        DialogManager.Show<SkinPreviewDialog>(dialog =>
        {
            dialog.Init(GetLook(set, set.EquipmentSlotLongSword), skin.GetPreviewMode(CurrentPlayer.Profile.Gender));
            dialog.SetSkinName(set.LocalizationName.Get());
        });
    }

    static Look GetLook(GameDataEquipmentSkinSet set, string weaponID) => AvatarLook.Create(GameData.Current, CurrentPlayer.Profile,
        CurrentPlayer.Profile.Gender, set.ArmorSkins.Append(weaponID).Select(GameData.Current.GetSkin).OfType<GameDataEquipment>(),
        Fighters.FighterStudio.Instance.Wardrobe);

    static GameDataEquipmentSkinSet? FindSet(string id)
    {
        var set = GameData.Current.GetGameDataEquipmentSkinSetById(id);
        Check.That(set != null, $"Skin set {id} not found");
        return set;
    }
}
