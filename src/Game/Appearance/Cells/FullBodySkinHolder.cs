/*
 * Shows the player's own fighter in the set as a portrait that may not be ready at once, so the
 * cell keeps the wanted look and asks for its picture frame by frame.
 */
using Quenvar.Forge;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Appearance;

/// <summary>The cell of a full-body skin set, worn by the player's own fighter.</summary>
public sealed class FullBodySkinHolder : BaseCosmeticItemHolder
{
    [Element] SceneObject foot = null!;
    [Element] SceneObject fade = null!;
    Look? pendingLook;

    protected override string Frame => "card";

    public override void RefreshUI()
    {
        base.RefreshUI();
        foot.SetActive(!IsReward);
        fade.SetActive(!IsReward);
    }

    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataFullBodySkinSet;

    /// <summary>
    /// Filling the cell again replaces the pending look and drops the old picture, so a reused cell
    /// doesn't show the previous set.
    /// </summary>
    protected override void ShowPicture(ISeasonPassUIInfo info)
    {
        pendingLook = CurrentPlayer.Player.GetPreviewLook((GameDataFullBodySkinSet)info);
        IconImage.Picture = null;
    }

    protected override void OnFrame()
    {
        // Clearing the look below ends the requests.
        if (pendingLook == null || FighterStudio.Instance.Pictures.Portrait(pendingLook) is not { } picture)
            return;
        pendingLook = null;
        IconImage.Picture = new BitmapPicture(picture);
    }
}
