using Quenvar.Forge;

namespace Quenvar.Lirra.Appearance;

/// <summary>What a preview shows: the whole body, a face, or a weapon alone.</summary>
public enum PreviewMode { Character, FacialM, LongSword, SwordAndShield, GreatWeapon, FacialF }

public static class PreviewModeExtension
{
    public static bool IsFacial(this PreviewMode mode) => mode is PreviewMode.FacialM or PreviewMode.FacialF;

    public static PreviewMode GetFacialPreviewMode(string gender) =>
        gender switch { Gender.Male => PreviewMode.FacialM, Gender.Female => PreviewMode.FacialF, _ => PreviewMode.Character };

    /// <summary>The face for a helmet, the whole body for any other skin.</summary>
    public static PreviewMode GetPreviewMode(this GameDataEquipment skin, string gender) =>
        skin.SlotID == EquipmentSlotType.Helmet ? GetFacialPreviewMode(gender) : PreviewMode.Character;
}

/// <summary>
/// The stage of a skin preview. A drag moves the camera around the whole body, and turns the figure itself in a face view.
/// </summary>
public sealed class SkinPreviewRenderer : AvatarRenderer
{
    const float MinAngleX = -25, MaxAngleX = 15, MinDistance = 3.5f, MaxDistance = 5, DegreesPerUnit = .25f;

    public PreviewMode Mode { get; private set; }
    public CameraOrbit Orbit { get; private set; } = new();

    public void SetViewProperty(PreviewMode mode)
    {
        Mode = mode;
        SetOrbit(mode switch
        {
            PreviewMode.FacialM => new() { Distance = 2.3f, Height = 1.63f, FieldOfView = 24 },
            PreviewMode.FacialF => new() { Distance = 2.3f, Height = 1.58f, FieldOfView = 24 },
            _ => new() { Distance = MinDistance, Height = .98f, FieldOfView = 40 },
        });
    }

    /// <summary>Orbits the camera by a drag, and increases its distance as it rises.</summary>
    public void Rotate(Vector2 drag)
    {
        var pitch = Math.Clamp(Orbit.Pitch + drag.Y * DegreesPerUnit, MinAngleX, MaxAngleX);
        var distance = float.Lerp(MinDistance, MaxDistance, Math.Max(0, pitch / MinAngleX));
        SetOrbit(Orbit with { Pitch = pitch, Yaw = Orbit.Yaw - drag.X * DegreesPerUnit, Distance = distance });
    }

    protected override void OnDragged(PointerEvent pointer)
    {
        if (Mode.IsFacial())
            base.OnDragged(pointer);
        else
            Rotate(pointer.Delta);
    }

    void SetOrbit(CameraOrbit orbit) => (Orbit = orbit).Apply(Stage.Camera);
}

/// <summary>Shows a figure in a skin or a full-body set, for the player to look at from all sides.</summary>
public class SkinPreviewDialog : LirraDialog
{
    [Element] protected SkinPreviewRenderer AvatarRenderer { get; private set; } = null!;
    [Element] protected CosmeticCaption SkinName { get; private set; } = null!;

    /// <summary>May be called again with another look; the camera stays where it is as long as the mode does.</summary>
    public void Init(Look look, PreviewMode mode, bool showsWeapon = false)
    {
        if (AvatarRenderer.Avatar.Look == null || mode != AvatarRenderer.Mode)
            AvatarRenderer.SetViewProperty(mode);
        var avatar = AvatarRenderer.Avatar;
        avatar.Wear(showsWeapon ? look : look with { Weapon = null });
        avatar.Play(showsWeapon && look.Weapon != null ? AnimationState.IdleUI : AnimationState.SkinUI, blend: 0);
        avatar.Face.StopIdle();
        avatar.Face.StartBlinking();
    }

    public void SetSkinName(string name) => SkinName.Show(name);

    public void SetSkinName(ISeasonPassUIInfo skin) => SkinName.Show(skin);
}

/// <summary>Closes a preview, as the back key does.</summary>
public sealed class PreviewCloseButton : Button
{
    protected override void OnWake() => Clicked += () => Object.GetInParents<LirraDialog>()?.OnBackButton();
}

/// <summary>Opens previews from offers and rewards.</summary>
public static class CosmeticPreview
{
    /// <summary>Opens the preview of a skin, a full-body set or an emote; other items have none.</summary>
    public static void Show(ISeasonPassUIInfo item)
    {
        var player = CurrentPlayer.Player;
        switch (item)
        {
            case GameDataEmote emote:
                DialogManager.Show<EmotePreviewDialog>(dialog => dialog.PreviewOnlyInit(emote));
                break;
            case GameDataEquipmentWeapon weapon:
                LirraAnalyticsGeneral.Instance.LogItemPreview(weapon.ID);
                DialogManager.Show<SkinWeaponPreviewDialog>(dialog => dialog.Init(weapon));
                break;
            case GameDataEquipment skin:
                var gender = player.Profile.Gender;
                ShowFigure(skin.ID, player.GetPreviewLook(gender, [skin]), skin.GetPreviewMode(gender));
                break;
            case GameDataFullBodySkinSet set:
                ShowFigure(set.ID, player.GetPreviewLook(set), PreviewMode.Character);
                break;
        }

        void ShowFigure(string id, Look look, PreviewMode mode)
        {
            LirraAnalyticsGeneral.Instance.LogItemPreview(id);
            DialogManager.Show<SkinPreviewDialog>(dialog =>
            {
                dialog.Init(look, mode);
                dialog.SetSkinName(item);
            });
        }
    }
}
