namespace Quenvar.Lirra.Showcase;

/// <summary>A dialog by itself over an empty screen.</summary>
public abstract class DialogGallery : Component
{
    protected override void OnWake()
    {
        Object.Add<Canvas>();
        var ground = Object.Add<Panel>();
        ground.Style = "screen";
        DialogManager.Instance.DialogOpened += dialog => ground.Enabled &= !dialog.HideOther;
        DialogFrame.Open();
        Show();
    }

    protected abstract void Show();
}

/// <summary>A dialog that needs no more than a signed-in player.</summary>
public abstract class DialogGallery<TDialog> : WidgetGallery where TDialog : BaseDialog
{
    protected override void Fill(GameData data) => DialogManager.Show<TDialog>();
}

/// <summary>The common question, with a price.</summary>
[GalleryEntry("popup")]
sealed class PopupGallery : DialogGallery
{
    protected override void Show() => LirraDialogHelper
        .ShowConfirmation("A bigger chest?", "Ten more places for helmets, boots and everything that you cannot part with.", _ => Show())
        .SetShowCurrency(1200, CurrencyID.HardCurrency);
}

/// <summary>A message, and the warning that shows when the player must not go back.</summary>
[GalleryEntry("popup-message")]
sealed class MessageGallery : DialogGallery
{
    protected override void Show()
    {
        var popup = LirraDialogHelper.ShowMessage("Connection lost", "The ring is quiet for a moment. We start again together.", Show);
        DialogManager.Instance.DialogOpened += _ => popup.ShowWarningNotification("Not in the middle of a fight.");
    }
}

/// <summary>The screen while it waits for the server.</summary>
[GalleryEntry("loading")]
sealed class LoadingGallery : DialogGallery
{
    protected override void Show() => LoadingOverlay.Show(this, transparent: false);
}

/// <summary>The dialog that skips a story.</summary>
[GalleryEntry("skip")]
sealed class SkipGallery : DialogGallery
{
    protected override void Show() => DialogManager.Show<SkipDialog>(dialog => dialog.Init(Show));
}

/// <summary>The choice of a country.</summary>
[GalleryEntry("country")]
sealed class CountryGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var dialog = DialogManager.Show<CountryChooseDialog>(dialog => dialog.Init(data.Countries[2], allowAnyCountry: true));
        dialog.CountrySelected += country => LirraDialogHelper.ShowMessage(country.Country, "There you go.", () => Fill(data));
    }
}

/// <summary>A question with an adviser's portrait.</summary>
[GalleryEntry("popup-adviser")]
sealed class AdviserGallery : WidgetGallery
{
    protected override void Fill(GameData data) => LirraDialogHelper
        .ShowConfirmation("A new edge?", "Your sword has seen better days. Mine too, but I am not fighting tomorrow.", _ => Fill(data))
        .SetNPCPanel(new(NPC.Blacksmith, 400));
}

/// <summary>The base of all progress dialogs, with the player's fighter.</summary>
[GalleryEntry("progress-dialog")] sealed class ProgressGallery : DialogGallery<SampleProgressDialog>;

sealed class SampleProgressDialog : BaseProgressDialog;

/// <summary>The offer to exchange gems for missing gold.</summary>
[GalleryEntry("popup-exchange")]
sealed class ExchangeGallery : WidgetGallery
{
    protected override void Fill(GameData data) => LirraDialogHelper.ShowCurrencyNotEnough(CurrencyID.SoftCurrency, 60_000);
}
