using System.Text.Json.Serialization;
using Quenvar.Json;
using Quenvar.Lirra.Cinematics;

namespace Quenvar.Lirra.Films;

/// <summary>A film that is a camera's flight through an arena; the file of any other film is a <see cref="Storyboard"/>.</summary>
sealed record FilmFlight(
    [property: JsonPropertyName("flight")] Timeline? Flight,
    [property: JsonPropertyName("sound")] string? Sound,
    [property: JsonPropertyName("shots")] StoryboardShot[]? Shots);

/// <summary>Where the films are: among the game's own files, or in a bundle.</summary>
public static class FilmFiles
{
    const string Folder = "films", SubtitleFolder = Folder + "/subtitles";

    static AssetStore Assets => World.Current.Assets;

    extension(CutsceneIDs film)
    {
        /// <summary>Each build has its own credits.</summary>
        string FileName => film == CutsceneIDs.Credits ? Path.GetFileNameWithoutExtension(Build.GameEnvironment.CreditVideo) : film.Value;

        /// <summary>The film of the player's language, or else the common one; empty when there is neither.</summary>
        internal string GetVideoURL() => new[] { PathHelper.GetPathByCurrentLanguage(Folder, film.FileName), $"{Folder}/{film.FileName}" }
            .FirstOrDefault(path => Assets.Has($"{path}.json"), "");

        /// <summary>In the player's language, or in the default one.</summary>
        internal string GetSubtitle() => Assets.TryLoad<string>(PathHelper.GetPathByCurrentLanguage(SubtitleFolder, $"{film.FileName}.srt"))
            ?? Assets.TryLoad<string>(PathHelper.GetDefaultPath(SubtitleFolder, $"{film.FileName}.srt")) ?? "";
    }

    /// <summary>The timelines of the films that are flights, by the names of their files.</summary>
    internal static IEnumerable<(string Name, Timeline Timeline)> ReadFlights(string contentFolder) =>
        from root in RootsIn(contentFolder)
        let common = Path.Combine(root, Folder)
        where Directory.Exists(common)
        from folder in Directory.GetDirectories(common).Prepend(common)
        from film in CutsceneIDs.Members!
        let file = Path.Combine(folder, film.FileName + ".json")
        where File.Exists(file)
        let flight = AuthoredFile.Read<FilmFlight>(file).Flight
        where flight != null
        select (film.FileName, flight);

    /// <summary>Names the films, and their subtitles, that neither ship with the game nor lie in a bundle of the server.</summary>
    public static IEnumerable<string> Findings(string contentFolder)
    {
        var roots = RootsIn(contentFolder);
        // The last rank has no film.
        return from film in CutsceneIDs.Members!.Where(film => film != CutsceneIDs.CyberRank)
               from file in new[] { $"{Folder}/{film.FileName}.json", PathHelper.GetDefaultPath(SubtitleFolder, $"{film.FileName}.srt") }
               where !roots.Any(root => File.Exists(Path.Combine(root, file)))
               select $"The film {film.Value} has no file {file}.";
    }

    static string[] RootsIn(string contentFolder) => [contentFolder, .. Directory.GetDirectories(Path.Combine(contentFolder, "bundles"))];
}
