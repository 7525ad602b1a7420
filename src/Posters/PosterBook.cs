using System.Text.Json;
using System.Text.RegularExpressions;
using Quenvar.Forge;
using Quenvar.Lirra.Data.Authoring;
using Quenvar.Paint;

namespace Quenvar.Lirra.Posters;

/// <summary>
/// The posters of "content/pictures/*.json" by their file names: "NAME.png", and "NAME-dark.png" for the dimmed form. Each is painted
/// when it is first asked for, and kept on disk. Safe on any thread.
/// </summary>
public sealed partial class PosterBook(string contentFolder, string cacheFolder)
{
    const string DarkSuffix = "-dark", Extension = ".png";
    const int MaxFiles = 500;

    readonly Lock gate = new();
    readonly PosterPainter painter = new(contentFolder, cacheFolder);
    readonly Lazy<Dictionary<string, Poster>> posters = new(() => ReadAll(contentFolder).DistinctBy(poster => poster.Key).ToDictionary());
    readonly Lazy<WorkCache> files = new(() => new(Path.Combine(cacheFolder, "posters"), GetVersion(contentFolder), MaxFiles));

    /// <summary>Creates the book for the program's own content, with its cache in a data folder.</summary>
    public static PosterBook In(string dataFolder) => new(ContentFiles.Folder, Path.Combine(dataFolder, "Figures"));

    public IEnumerable<string> Names => posters.Value.Keys;

    /// <summary>The picture as a PNG file; null when no recipe has that name.</summary>
    public byte[]? Find(string fileName)
    {
        if (FindRecipe(fileName) is not var (poster, isDark))
            return null;
        var key = $"{JsonSerializer.Serialize(poster)} {isDark}";
        if (Load(key) is { } kept)
            return kept;
        lock (gate)
        {
            // Another request may have painted it meanwhile.
            if (Load(key) is { } painted)
                return painted;
            var png = painter.PaintPng(poster, isDark);
            files.Value.Save(key, file => file.Write(png));
            return png;
        }
    }

    byte[]? Load(string key) => files.Value.Load(key, file => file.ReadBytes((int)file.BaseStream.Length));

    (Poster Poster, bool IsDark)? FindRecipe(string fileName)
    {
        if (!fileName.EndsWith(Extension, StringComparison.Ordinal))
            return null;
        var name = fileName[..^Extension.Length];
        var isDark = name.EndsWith(DarkSuffix, StringComparison.Ordinal);
        return posters.Value.TryGetValue(isDark ? name[..^DarkSuffix.Length] : name, out var poster) ? (poster, isDark) : null;
    }

    /// <summary>Finds pictures of the game data without a recipe or file, and recipes with unknown names.</summary>
    public IEnumerable<string> Findings()
    {
        foreach (var row in AuthoredContent.Read(contentFolder).Tables.Values.SelectMany(rows => rows))
            foreach (var name in PictureAddress.Matches(row.Values.ToJsonString()).Select(match => match.Groups[1].Value))
                if (FindRecipe(name) == null && !File.Exists(Path.Combine(contentFolder, "pictures", name)))
                    yield return $"{row}: neither a recipe nor a file makes pictures/{name}";
        foreach (var twice in ReadAll(contentFolder).GroupBy(poster => poster.Key).Where(same => same.Count() > 1))
            yield return $"There are two posters {twice.Key}.";
        var weapons = new Armoury(Path.Combine(contentFolder, "look")).Models.Append("").ToHashSet();
        foreach (var (name, poster) in posters.Value)
        {
            string[] unknown =
            [
                .. poster.Figures.Select(figure => figure.Set).Except(painter.Wardrobe.Sets),
                .. poster.Figures.Select(figure => figure.Weapon).Except(weapons),
                .. poster.Sprites.Select(sprite => sprite.Name).Where(sprite => !painter.Painter.Knows(new SpritePicture(sprite))),
                .. poster.Field == "" || painter.Painter.FindPalette("fields", poster.Field) != null ? [] : new[] { poster.Field },
            ];
            if (unknown.Length > 0)
                yield return $"The poster {name} names what does not exist: {string.Join(", ", unknown)}";
        }
    }

    static IEnumerable<KeyValuePair<string, Poster>> ReadAll(string contentFolder) =>
        new DirectoryInfo(Path.Combine(contentFolder, "pictures")).GetFiles("*.json").OrderBy(file => file.Name, StringComparer.Ordinal)
            .SelectMany(file => RecipeFile.Read<Dictionary<string, Poster>>(file.DirectoryName!, file.Name));

    /// <summary>
    /// Changes with the code that builds figures and paints, and with the content that it reads. It leaves out the game, which only poses
    /// the figures, so that not each of its builds paints every poster anew.
    /// </summary>
    static string GetVersion(string contentFolder) => string.Concat(
        from type in new[] { typeof(PosterBook), typeof(Painter), typeof(FigureBuilder) }
        select type.Module.ModuleVersionId) + Encryption.CheckSum(string.Concat(
        Directory.GetFiles(Path.Combine(contentFolder, "look"))
            .Concat(Directory.GetFiles(Path.Combine(contentFolder, "ui"), "style.json", SearchOption.AllDirectories))
            .Order(StringComparer.Ordinal).Select(File.ReadAllText)));

    [GeneratedRegex(@"""pictures/([^""]+)""")] private static partial Regex PictureAddress { get; }
}
