namespace Quenvar.Lirra.Showcase;

/// <summary>The title screen for a player without an account. A word names its arena.</summary>
[GalleryEntry("title")]
sealed class TitleGallery : DialogGallery, IGalleryChoice
{
    /// <summary>The title has a background of its own.</summary>
    protected override void Show() => Get<Panel>()!.Style = "";

    public void Choose(IReadOnlyList<string> words)
    {
        if (words is [var arena, ..])
            SettingsManager.Instance.SetBackground(arena);
        StartRoutine(Open(DialogManager.Show<TitleDialog>()));
    }

    static IEnumerator Open(TitleDialog title)
    {
        yield return new WaitDialogOpened(title);
        while (true)
            yield return title.WaitForLogin();
    }
}

/// <summary>What a new player agrees to.</summary>
[GalleryEntry("terms")]
sealed class TermsGallery : DialogGallery
{
    protected override void Show() => DialogManager.Show<TermsOfUseDialog>().DialogClosed += _ => Show();
}

/// <summary>The title while the main menu is prepared.</summary>
[GalleryEntry("title-loading")]
sealed class TitleLoadingGallery : DialogGallery
{
    protected override void Show()
    {
        Get<Panel>()!.Style = "";
        DialogManager.Show<TitleDialog>();
        DialogManager.Instance.DialogOpened += dialog => dialog.Object.Find("progressGroup")?.SetActive(true);
        var progress = DialogManager.Show<AssetBundleProgressDialog>().Object.GetInChildren<ProgressBar>(includeInactive: true)!;
        progress.SetValueWithAnimation(0.3f, 1, 20);
    }
}

/// <summary>The notice of a restart.</summary>
[GalleryEntry("restart")]
sealed class RestartGallery : DialogGallery
{
    protected override void Show() => DialogManager.Show<RestartDialog>();
}
