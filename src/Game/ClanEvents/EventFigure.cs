using Quenvar.Forge;
using Quenvar.Lirra.Figures;

namespace Quenvar.Lirra.ClanEvents;

/// <summary>The figure beside the tabs of an event: the player's fighter, a boss, or somebody who wears the prize.</summary>
public sealed class EventFigure : Component
{
    [Element] AvatarRenderer avatarRenderer = null!;
    [Element] Label captionText = null!;
    [Element] Label nameText = null!;
    [Element] Button previewButton = null!;
    Look? shown;

    protected override void OnWake() => previewButton.Clicked += () => DialogManager.Show<SkinPreviewDialog>(dialog =>
    {
        dialog.Init(shown!, PreviewMode.Character);
        dialog.SetSkinName(nameText.Text);
    });

    public void ShowPlayer() =>
        Show(CurrentPlayer.Player.GetActiveLook(), "", isPrize: false);

    public void ShowBoss(BossData boss) => Show(NamedPictures.LookOf(GameData.Current, boss) with { Weapon = null },
        GameData.Current.GetAIEquipmentData(boss.AINumber)!.Name.Get(), isPrize: false);

    /// <param name="skinID">A skin set or a single skin. Without either the player's fighter shows.</param>
    public void ShowPrize(string skinID)
    {
        var data = GameData.Current;
        if (data.GetGameDataEquipmentSkinSetById(skinID) is { } set)
            ShowSkins(set.ArmorSkins.Select(data.GetSkin).OfType<GameDataEquipment>(), set.LocalizationName);
        else if (skinID != "" && data.GetSkin(skinID) is { } skin)
            ShowSkins([skin], skin.LocalizationName);
        else
            ShowPlayer();
    }

    void ShowSkins(IEnumerable<GameDataEquipment> skins, string nameKey) =>
        Show(CurrentPlayer.Player.GetPreviewLook(CurrentPlayer.Profile.Gender, skins) with { Weapon = null }, nameKey.Get(), isPrize: true);

    void Show(Look look, string name, bool isPrize)
    {
        Visible = true;
        nameText.Text = name;
        captionText.Visible = previewButton.Visible = isPrize;
        if (look == shown)
            return;
        avatarRenderer.Show(shown = look);
        avatarRenderer.Avatar.Play(look.Weapon == null ? AnimationState.SkinUI : AnimationState.IdleUI);
    }
}
