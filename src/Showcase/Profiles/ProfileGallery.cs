using Quenvar.Lirra.Profiles;

namespace Quenvar.Lirra.Showcase;

/// <summary>A resident's profile.</summary>
[GalleryEntry("profile")]
sealed class ProfileGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn();
        PlayerProfileDialog.Show("P-001");
    }
}

/// <summary>The profile of somebody who has only just begun.</summary>
[GalleryEntry("profile-new")]
sealed class NewProfileGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.Fresh);
        PlayerProfileDialog.Show(CurrentPlayer.Profile.PlayerId);
    }
}
