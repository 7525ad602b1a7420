namespace Quenvar.Lirra.Showcase;

/// <summary>Character creation, for a player who has just registered.</summary>
[GalleryEntry("character-creation")]
sealed class CharacterCreationGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.Fresh);
        DialogManager.Show<CharacterSelectionDialog>();
    }
}

/// <summary>The skin dialog, with the initial skins put on.</summary>
[GalleryEntry("skins")]
sealed class SkinsGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        CurrentPlayer.EquipmentSkinManager.EquipInitialSkins();
        EquipmentSkinDialog.Show();
    }
}

/// <summary>The skin dialog of a player without skins.</summary>
[GalleryEntry("skins-empty")]
sealed class NoSkinsGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.PastTutorial, player => player.Data.EquipmentSkins = []);
        EquipmentSkinDialog.Show();
    }
}

[GalleryEntry("cosmetics")]
sealed class CosmeticsGallery : WidgetGallery
{
    protected override void Fill(GameData data) => CosmeticDialog.Show();
}

/// <summary>A full-body set under the orbiting camera.</summary>
[GalleryEntry("skin-preview")]
sealed class SkinPreviewGallery : WidgetGallery
{
    protected override void Fill(GameData data) => CosmeticPreview.Show(data.GetGameDataFullBodySkinSetByID("FB-statue")!);
}

/// <summary>A helmet in close-up.</summary>
[GalleryEntry("skin-preview-face")]
sealed class FacePreviewGallery : WidgetGallery
{
    protected override void Fill(GameData data) => CosmeticPreview.Show(data.GetSkin("SK-frost-helmet")!);
}

/// <summary>A single weapon skin.</summary>
[GalleryEntry("weapon-preview")]
sealed class WeaponPreviewGallery : WidgetGallery
{
    protected override void Fill(GameData data) => CosmeticPreview.Show(data.GetSkin("SK-ember-ls")!);
}

/// <summary>The weapons of an offer, with a preset for each class.</summary>
[GalleryEntry("weapon-preview-offer")]
sealed class WeaponOfferGallery : WidgetGallery
{
    protected override void Fill(GameData data) =>
        DialogManager.Show<SkinWeaponPreviewDialog>(dialog => dialog.Init(data.GetGameDataSkinShopByID("SS-frost")!, startIndex: 1));
}

/// <summary>An offer whose presets are numbered, as opened from the shop's figure.</summary>
[GalleryEntry("weapon-preview-numbered")]
sealed class NumberedPresetsGallery : WidgetGallery
{
    protected override void Fill(GameData data) => DialogManager.Show<SkinWeaponPreviewDialog>(dialog =>
    {
        dialog.Init(data.GetGameDataSkinShopByID("FB-scarecrow")!, startIndex: 1);
        dialog.ShowFullViewButton();
    });
}

/// <summary>An emote that can be bought.</summary>
[GalleryEntry("emote-preview")]
sealed class EmotePreviewGallery : WidgetGallery
{
    protected override void Fill(GameData data) => DialogManager.Show<EmotePreviewDialog>(dialog => dialog.ShopInit(data.Emotes[^1]));
}

/// <summary>A character with its own parts, size, emote, sound and camera performs in place of the player's.</summary>
[GalleryEntry("avatar-override")]
sealed class AvatarOverrideGallery : WidgetGallery
{
    protected override void Fill(GameData data) => DialogManager.Show<EmotePreviewDialog>(dialog =>
    {
        dialog.PreviewOnlyInit(data.Emotes[0]);
        dialog.SetName("The Grinder");
        dialog.SetCustomAvatar(FighterCast.Find("sword"), new()
        {
            Parts = new Look { Body = "minion" }.Wearing(FighterStudio.Instance.Wardrobe.Find("statue", 3)), Weapon = new("SK-ember-gw", 3),
            Scale = 1.15f, Emote = "EmoteCoolPowerBurst", EmoteSound = "DragonRoar", EmoteCamera = "towering",
            IntroCameraAnimation = "towering",
        });
    });
}

/// <summary>Every cell from game data and as a reward, and the cell of an owned emote.</summary>
[GalleryEntry("cosmetic-cells")]
sealed class CosmeticCellsGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        ISeasonPassUIInfo[] items =
        [
            data.GetSkin("SK-frost-helmet")!, data.EquipmentFullBodySkinSets[0], data.Backgrounds[3], data.ChatBubbles[^1],
            data.Emoticons[^2], data.IntroBanners[2], data.Emotes[2],
        ];
        var (offered, rewards, emotes) = (AddRow(60), AddRow(470), AddRow(700));
        foreach (var item in items)
        {
            BaseCosmeticItemHolder.Build(item, offered);
            var reward = BaseCosmeticItemHolder.Build(item, rewards);
            reward.SetAsReward();
            reward.Rect.Size = new(180, 180);
        }
        AddEmote().Init(CurrentPlayer.Data.Emotes.First());
        AddEmote().Init(CurrentPlayer.Data.Emotes.First(emote => emote.IsNew));

        EmoteIconUI AddEmote() => World.Layouts.Build<EmoteIconUI>(emotes);
    }

    SceneObject AddRow(float top)
    {
        var row = Object.Create("Row").Add<Row>();
        (row.Spacing, row.Align) = (28, new(0, 1));
        row.Rect.Margin = new(70, top, 0, 0);
        return row.Object;
    }
}
