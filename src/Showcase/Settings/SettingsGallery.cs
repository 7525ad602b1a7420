/*
 * Shows the settings and their popups one at a time, each under the name in its GalleryEntry
 * attribute. Entries derived from SettingsPopupGallery sign a player in from Show and open the
 * popup from Choose, which receives the words and hands them on to Prepare. The settings widgets
 * come from a layout instead, and SettingsWidgetsPage joins their quality switch to its button.
 */
namespace Quenvar.Lirra.Showcase;

[GalleryEntry("settings")] sealed class SettingsGallery : DialogGallery<NewSettingDialog>;

[GalleryEntry("language")]
sealed class LanguageGallery : DialogGallery
{
    /// <summary>
    /// The close handler calls Show again, so a new dialog with its own handler takes the place of
    /// the closed one.
    /// </summary>
    protected override void Show() =>
        DialogManager.Show<LanguageChangeDialog>(dialog => dialog.UseDefaultLocalization = true).DialogClosed += _ => Show();
}

[GalleryEntry("rate-us")]
sealed class RateUsGallery : WidgetGallery
{
    protected override void Fill(GameData data) => DialogManager.Show<RateUsDialog>().DialogClosed += _ => Fill(data);
}

/// <summary>A popup of the settings. A word replaces its header.</summary>
abstract class SettingsPopupGallery<TPopup> : DialogGallery, IGalleryChoice where TPopup : SettingsPopup
{
    /// <summary>
    /// Only signs in, since the popup needs the words, and those arrive in Choose.
    /// </summary>
    protected override void Show() => GalleryPlayer.SignIn();

    public void Choose(IReadOnlyList<string> words)
    {
        var popup = DialogManager.Show<TPopup>();
        // With no words the popup keeps its own header; reading words[0] from an empty list would
        // throw.
        if (words.Count > 0)
            popup.SetHeaderText(words[0]);
        Prepare(popup, words);
    }

    /// <summary>
    /// Runs after the popup is shown and its header is set. The list can be empty, so an override
    /// must check the count before it reads a word; index 0 is already used for the header.
    /// </summary>
    protected virtual void Prepare(TPopup popup, IReadOnlyList<string> words) { }
}

/// <summary>The popup for feedback. A second word replaces its question.</summary>
[GalleryEntry("feedback")]
sealed class FeedbackGallery : SettingsPopupGallery<FeedbackDialog>
{
    protected override void Prepare(FeedbackDialog popup, IReadOnlyList<string> words)
    {
        if (words.Count > 1)
            popup.SetDescriptionText(words[1]);
        // The argument of the event is ignored, so the response follows however the popup was
        // closed.
        popup.DialogClosed += _ => DialogManager.Show<FeedbackResponseDialog>();
    }
}

[GalleryEntry("feedback-response")] sealed class FeedbackResponseGallery : DialogGallery<FeedbackResponseDialog>;

[GalleryEntry("redeem-code")] sealed class RedeemCodeGallery : SettingsPopupGallery<RedeemCodeDialog>;

/// <summary>Words: "failure" or "invalidcode".</summary>
[GalleryEntry("redeem-code-response")]
sealed class RedeemCodeResponseGallery : DialogGallery, IGalleryChoice
{
    protected override void Show() => GalleryPlayer.SignIn();

    /// <summary>
    /// No words means Success. The case of a word does not matter, but one that names no member
    /// makes Enum.Parse throw.
    /// </summary>
    public void Choose(IReadOnlyList<string> words) => DialogManager.Show<RedeemCodeResponseDialog>(dialog =>
        dialog.Init(words.Count == 0 ? RedeemCodeResponse.Success : Enum.Parse<RedeemCodeResponse>(words[0], ignoreCase: true)));
}

[GalleryEntry("sign-in")] sealed class SignInGallery : DialogGallery<LoginWithSocialDialog>;

/// <summary>A linked player who is too old to enter a referral code, and so sees his own.</summary>
[GalleryEntry("user-info")]
sealed class UserInfoGallery : DialogGallery
{
    protected override void Show()
    {
        // The epoch makes the account decades old, whatever the clock says.
        GalleryPlayer.SignIn(change: player =>
            (player.Data.User.PublisherID, player.Data.User.CreatedDate) = ("linked", DateTime.UnixEpoch));
        DialogManager.Show<UserInfoDialog>();
    }
}

[GalleryEntry("help")] sealed class HelpGallery : SettingsPopupGallery<HelpDialog>;

/// <summary>The two switches and the scene buttons, including those that the game itself does not use.</summary>
[GalleryEntry("settings-widgets")]
sealed class SettingsWidgetsGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        Texts.ServerTexts.Use();
        World.Layouts.Build<SettingsWidgetsPage>(Object);
    }
}

sealed class SettingsWidgetsPage : Component
{
    [Element] OptionSwitch qualitySwitch = null!;
    [Element] Button applyQualityButton = null!;
    [Element] Button contactUsButton = null!;

    protected override void OnWake() => contactUsButton.Clicked += () => EngineLog.Info("ContactUS button clicked");

    protected override void OnStart()
    {
        var quality = qualitySwitch.Get<SwitchQuality>()!;
        applyQualityButton.Clicked += quality.ConfirmSelectedQuality;
        // On yes the index stays; otherwise it returns to World.Quality, the quality in force. The
        // cast needs the switch's options in the order of the enum's values.
        quality.SelectedQualityConfirmed += isYes => qualitySwitch.Index = isYes ? qualitySwitch.Index : (int)World.Quality;
    }

    /// <summary>
    /// Read anew on each frame, so the button follows the switch without an event.
    /// </summary>
    protected override void OnFrame() => applyQualityButton.Interactable = qualitySwitch.Get<SwitchQuality>()!.QualityChanged;
}
