/*
 * Shows the language dialog with default localization, and again after each close.
 */
namespace Quenvar.Lirra.Showcase;

[GalleryEntry("language")]
sealed class LanguageGallery : DialogGallery
{
    protected override void Show() =>
        DialogManager.Show<LanguageChangeDialog>(dialog => dialog.UseDefaultLocalization = true).DialogClosed += _ => Show();
}
