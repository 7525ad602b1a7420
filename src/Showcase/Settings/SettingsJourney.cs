/*
 * Drives the settings by named buttons and typed text, with a station at each screen worth
 * keeping. Walk is an iterator: code between two steps runs only when the next step is asked for,
 * so it sees the game as it is at that moment.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>Through the settings as a guest who signs in, redeems a code, rates the game and changes the language.</summary>
sealed class SettingsJourney() : Journey("settings")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("SettingsButton");
        yield return Press("termOfUseButton");
        yield return Station("settings");
        yield return Press("userInfoButton");
        yield return Press("copyUserIDButton");
        yield return Station("settings-user-info");
        yield return Press("accountLoginButton");
        // The login may finish after the press, so the dialog is closed only once the player is
        // logged in.
        yield return Until(() => CurrentPlayer.IsSocialLoggedIn);
        yield return Press("closeButton");

        yield return Press("redeemCodeButton");
        yield return Type("inputField", " soup");
        yield return Press("redeemButton");
        yield return Opened<CommonModalDialog>();
        yield return Station("settings-code-redeemed");
        yield return Press("YesButton");

        yield return Press("rateUsButton");
        yield return Press("star2");
        yield return Type("feedbackInput", "More soup, please.");
        yield return Station("settings-rating");
        yield return Press("submitButton");
        yield return Press("YesButton");

        yield return Press("changeLanguageButton");
        // Picks a language that differs from the current one: "de" leads to "en", and any other
        // code leads to "de".
        yield return Press(LocalizationManager.Instance.CurrentLanguageCode == "de" ? "en" : "de");
        yield return Press("selectButton");
        yield return Opened<NewSettingDialog>();
        yield return Station("settings-other-language");
        yield return Home();
        yield return Station("main-menu-other-language");
    }
}
