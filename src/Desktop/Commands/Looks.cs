using Quenvar.Engine;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Localization;

namespace Quenvar.Lirra.Desktop;

/// <summary>What gallery and tour share: the options that change how the game looks, and their pictures.</summary>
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

    /// <summary>Saves the frame. A lost end of a word is easily overlooked in it, so a text without room is an error.</summary>
    public static void SavePicture(World world, string file)
    {
        using var picture = new Snapshot();
        picture.Save(file);
        using var scope = world.Enter();
        foreach (var label in world.Screen.CutOffLabels)
            EngineLog.Write(EngineLogType.Error, $"{Path.GetFileName(file)} has no room for \"{label.Text}\" in {label.Object.Path}", "");
    }
}
