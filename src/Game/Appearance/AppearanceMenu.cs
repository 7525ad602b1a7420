namespace Quenvar.Lirra.Appearance;

/// <summary>Opens the skins from the main menu. Its badge counts each new skin and full-body set once.</summary>
public sealed class SkinButton : MenuButton
{
    public static int NewCount => CurrentPlayer.Data.Cosmetics.Count(item => item is BasePlayerSkin { IsNew: true });

    public override int GetNotificationCount() => NewCount;

    protected override void OnClicked() => EquipmentSkinDialog.Show(NewCount > 0);
}

/// <summary>Opens the cosmetics from the main menu. Its badge does not count chat bubbles and emoticons.</summary>
public sealed class CosmeticButton : MenuButton
{
    public static int NewCount =>
        CurrentPlayer.Data.Cosmetics.Count(item => item is { IsNew: true } and (PlayerBackground or PlayerEmote or PlayerIntroBanner));

    public override int GetNotificationCount() => NewCount;

    protected override void OnClicked() => CosmeticDialog.Show(NewCount > 0);
}

/// <summary>A player without a character creates one before anything else.</summary>
sealed class CharacterCreationAutoOpen() : AutoOpen(order: 10)
{
    public override bool TryOpen()
    {
        if (CurrentPlayer.Profile.CharacterCreated)
            return false;
        DialogManager.Show<CharacterSelectionDialog>();
        return true;
    }
}
