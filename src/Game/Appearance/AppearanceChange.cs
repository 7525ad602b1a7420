namespace Quenvar.Lirra.Appearance;

/// <summary>Gives the fighter a name and a body: when a new player creates him, and later in the shop.</summary>
static class AppearanceChange
{
    const string Texts = "shop/character-shop-panel/";

    public static string GetNameRule() =>
        (Texts + "invalid-name/message").Format(CharacterNameConfig.MinimumNameLength, CharacterNameConfig.MaximumNameLength);

    public static void ShowInvalidName() => LirraDialogHelper.ShowMessage((Texts + "invalid-name/title").Get(), GetNameRule());

    /// <summary>Asks the server. The colours stay as they are.</summary>
    /// <param name="cost">In hard currency.</param>
    public static void Send(Component owner, string name, string gender, string facePreset, long cost, Action succeeded)
    {
        var before = CurrentPlayer.Profile;
        var request = new ChangeAppearanceRequest(name, gender, facePreset, before.HairColor, before.SkinColor, before.EyeColor);
        owner.Ask(request, _ =>
        {
            LirraAnalyticsShop.Instance.LogCharacterCustomized(request, cost, before.HardCurrency);
            succeeded();
        }, explain: failure =>
            LirraDialogHelper.Explain(Texts + "error/title", Texts + "error/description", (int)failure.StatusCode));
    }
}
