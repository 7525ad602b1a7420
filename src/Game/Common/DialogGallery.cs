using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Lirra.Data;

namespace Quenvar.Lirra.Common;

/// <summary>A dialog by itself over an empty screen, as a player meets it.</summary>
public abstract class DialogGallery : Component
{
    protected override void OnWake()
    {
        Object.Add<Canvas>();
        Object.Add<Panel>().Style = "screen";
        DialogFrame.Open();
        Show();
    }

    protected abstract void Show();
}

/// <summary>The common question, with a price.</summary>
[GalleryEntry("popup")]
sealed class PopupGallery : DialogGallery
{
    protected override void Show() => LirraDialogHelper
        .ShowConfirmation("A bigger chest?", "Ten more places for helmets, boots and everything that you cannot part with.", _ => Show())
        .SetShowCurrency(1200, CurrencyID.HardCurrency);
}

/// <summary>A message, and what comes when the player must not go back.</summary>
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
    protected override void Show() => LoadingOverlay.ShowLoading(transparent: false);
}

/// <summary>The way out of a story.</summary>
[GalleryEntry("skip")]
sealed class SkipGallery : DialogGallery
{
    protected override void Show() => DialogManager.Show<SkipDialog>(dialog => dialog.Init(Show));
}
