namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Every language of the game; the chosen one takes effect at once.</summary>
public sealed class LanguageChangeDialog : LirraDialog
{
    [Element] Column languageItemContainer = null!;
    [Element] Button cancelButton = null!;
    [Element] Button selectButton = null!;
    readonly Dictionary<string, Toggle> languageItemLookup = [];

    /// <summary>For use before sign-in: takes the texts that ship with the game, and does not tell the server.</summary>
    public bool UseDefaultLocalization { get; set; }

    public void DisableCancelButton(bool disable) => cancelButton.Visible = !disable;

    /// <summary>Lets the player choose at the first start if the game does not have the language of his system.</summary>
    public static IEnumerator AskIfSystemLanguageIsMissing()
    {
        if (LocalizationManager.Instance.IsSystemLanguageMissing)
            yield return new WaitDialogClosed(DialogManager.Show<LanguageChangeDialog>(dialog =>
            {
                dialog.UseDefaultLocalization = true;
                dialog.DisableCancelButton(true);
            }));
    }

    protected override void OnCreated()
    {
        cancelButton.Clicked += Close;
        selectButton.Clicked += Select;
        languageItemContainer.Object.GetOrAdd<ToggleGroup>();
        foreach (var code in LocalizationManager.Instance.SupportedLanguages.Keys)
        {
            var item = World.Layouts.Build("LanguageItem", languageItemContainer.Object).Get<Toggle>()!;
            item.Text = LocalizationHelper.GetLanguageName(code);
            item.Object.Name = code;
            languageItemLookup[code] = item;
        }
    }

    protected override void OnActive()
    {
        var current = LocalizationManager.Instance.CurrentLanguageCode;
        if (Check.That(languageItemLookup.TryGetValue(current, out var item), $"Cannot find current language code in lookup: {current}"))
            item!.IsOn = true;
    }

    void Select()
    {
        var texts = LocalizationManager.Instance;
        var language = languageItemLookup.FirstOrDefault(item => item.Value.IsOn).Key;
        if (language == null || language == texts.CurrentLanguageCode)
        {
            Close();
            return;
        }
        if (!UseDefaultLocalization)
        {
            CurrentPlayer.Send(new ChangeUserLanguageRequest(language));
            LirraAnalyticsSettings.Instance.LogChangeLanguage(texts.CurrentLanguageCode, language);
        }
        ChangeLanguage(this, language, UseDefaultLocalization, Close);
    }

    /// <summary>Changes the language behind the loading overlay.</summary>
    internal static void ChangeLanguage(Component owner, string language, bool usePreloaded, Action? done = null)
    {
        var texts = LocalizationManager.Instance;
        var overlay = LoadingOverlay.Show(owner);
        texts.LanguageDataParsed += OnParsed;
        texts.ChangeLanguage(language, usePreloaded);

        void OnParsed()
        {
            texts.LanguageDataParsed -= OnParsed;
            overlay.Dispose();
            // Texts of layouts follow by themselves. Those that code writes, such as the name of a rank, follow the profile.
            if (CurrentPlayer.Exists)
                CurrentPlayer.Data.UserDataChanged.Raise();
            if (owner.IsAlive)
                done?.Invoke();
        }
    }
}
