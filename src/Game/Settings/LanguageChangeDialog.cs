namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Every language of the game; the chosen one takes effect at once.</summary>
public sealed class LanguageChangeDialog : LirraDialog
{
    [Element] Column languageItemContainer = null!;
    [Element] Button cancelButton = null!;
    [Element] Button selectButton = null!;
    readonly Dictionary<string, Toggle> languageItemLookup = [];

    /// <summary>Before the sign-in the texts that ship with the game serve, and nobody is told.</summary>
    public bool UseDefaultLocalization { get; set; }

    public void DisableCancelButton(bool disable) => cancelButton.Visible = !disable;

    protected override void OnCreated()
    {
        cancelButton.Clicked += Close;
        selectButton.Clicked += Select;
        var group = languageItemContainer.Object.GetOrAdd<ToggleGroup>();
        foreach (var code in LocalizationManager.Instance.SupportedLanguages.Keys)
        {
            var item = World.Layouts.Build("LanguageItem", languageItemContainer.Object).Get<Toggle>()!;
            item.Text = LocalizationHelper.GetLanguageName(code);
            item.Group = group;
            languageItemLookup[code] = item;
        }
    }

    protected override void OnActive()
    {
        base.OnActive();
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
        var overlay = LoadingOverlay.Show(this);
        if (!UseDefaultLocalization)
            BackendService.Instance.SendRequest(new ChangeUserLanguageRequest(language));
        texts.LanguageDataParsed += OnParsed;
        texts.ChangeLanguage(language, UseDefaultLocalization);

        void OnParsed()
        {
            texts.LanguageDataParsed -= OnParsed;
            overlay.Dispose();
            Close();
        }
    }
}
