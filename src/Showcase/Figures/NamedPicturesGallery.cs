using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Lirra.Showcase;

/// <summary>Every picture that the game data names, by kind. Words: a part of their paths, for a closer look.</summary>
[GalleryEntry("pictures")]
sealed class NamedPicturesGallery : WidgetGallery, IGalleryChoice
{
    const int MaxPerKind = 5;

    SceneObject wall = null!;

    protected override void Fill(GameData data) => ShowAll("", MaxPerKind);

    public void Choose(IReadOnlyList<string> words)
    {
        if (words.Count > 0)
            ShowAll(words[0], int.MaxValue);
    }

    void ShowAll(string part, int most)
    {
        wall?.Destroy();
        wall = Object.Create("Wall");
        var grid = wall.Add<Grid>();
        var kinds = AssetPaths.Of(GameData.Current).Select(asset => asset.Path).Distinct()
            .Where(path => path.Contains("/UI/") || path.Contains("Customization")).Where(path => path.Contains(part))
            .GroupBy(path => path[..path.LastIndexOf('/')]);
        string[] shown = [.. kinds.SelectMany(kind => kind.Take(most))];
        var side = MathF.Floor(MathF.Sqrt(1920f * 1080 / Math.Max(6, shown.Length) * .8f)) - 12;
        (grid.Cell, grid.Spacing, grid.RowSpacing, grid.Padding) = (new(side, side * .8f), 12, 12, new(16, 16));
        foreach (var path in shown)
            grid.Object.Create(path).Add<Image>().Sprite = path;
    }
}
