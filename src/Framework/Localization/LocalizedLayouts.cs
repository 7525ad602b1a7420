using Quenvar.Engine;

namespace Quenvar.Localization;

/// <summary>Brings the texts of the current language into the layouts.</summary>
public static class LocalizedLayouts
{
    /// <summary>Layouts find their texts here from now on, and those on the screen follow every change of language.</summary>
    public static void ShowIn(this LocalizationManager manager, World world)
    {
        world.Layouts.Texts = key => manager.HasLocalizedKey(key) ? manager.GetLocalizedString(key) : null;
        manager.LanguageDataParsed += Refresh;
        Refresh();

        void Refresh()
        {
            world.Screen.IsRightToLeft = manager.WritingDirection == WritingDirection.RightToLeft;
            world.Screen.TextStyles = manager.SupportedLanguages.GetValueOrDefault(manager.CurrentLanguageCode)?.TextStyles;
            world.Layouts.RefreshTexts();
        }
    }
}
