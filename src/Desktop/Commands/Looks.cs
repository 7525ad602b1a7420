using Quenvar.Engine;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Localization;

namespace Quenvar.Lirra.Desktop;

/// <summary>Applies the display options of gallery and tour, and saves their pictures.</summary>
static class Looks
{
    /// <summary>Applies --language and --quality to the current session.</summary>
    public static void Choose(ParseResult arguments)
    {
        var language = arguments.GetValue(Options.Language) ?? "en";
        Check.That(LocalizationManager.Instance.Try(language), $"There is no language {language}.");
        if (arguments.GetValue(Options.Quality) is { } quality)
            SettingsManager.Instance.GraphicQualityLevel = World.Current.Quality = quality;
    }

    /// <summary>The same for a world that shows no texts yet.</summary>
    public static void ShowIn(World world, ParseResult arguments)
    {
        Choose(arguments);
        LocalizationManager.Instance.ShowIn(world);
    }

    /// <summary>Saves the current frame, and logs an error for each text that does not fit: in a picture it is easily overlooked.</summary>
    public static void SavePicture(World world, string file)
    {
        using var picture = new Snapshot();
        picture.Save(file);
        using var scope = world.Enter();
        foreach (var label in world.Screen.CutOffLabels)
            EngineLog.Write(EngineLogType.Error, $"{Path.GetFileName(file)} has no room for \"{label.Text}\" in {label.Object.Path}", "");
    }
}
