namespace Quenvar.Lirra.Showcase;

/// <summary>The main menu of a made-up player. The word "all" shows the places of features that do not exist yet, and the warning on the rank.</summary>
[GalleryEntry("main-menu")]
sealed class MainMenuGallery : Component, IGalleryChoice
{
    public void Choose(IReadOnlyList<string> words)
    {
        GalleryPlayer.SignIn();
        CurrentPlayer.Profile.IsOnBufferRating = words.Contains("all");
        DialogFrame.Open();
        Object.Add<MainMenu.MainMenu>();
        if (words.Contains("all"))
            DialogManager.Instance.DialogOpened += ShowPlaces;
    }

    static void ShowPlaces(BaseDialog dialog)
    {
        foreach (var place in MenuButton.Places(dialog.Object))
            place.Visible = true;
        dialog.Object.GetInChildren<CharacterButton>()?.Open();
        foreach (var (number, badge) in dialog.Object.GetAllInChildren<Badge>(includeInactive: true).Index())
            badge.Count = number * 5 % 13;
    }
}
