/*
 * Lays out up to twelve posters from the data folder in a grid. Choose picks the names and starts
 * a task that reads the files, which then posts each picture back to the world for Show to decode
 * and place. The index travels with the picture, so its cell depends on the order of the names.
 */
using Quenvar.Lirra.Posters;

namespace Quenvar.Lirra.Showcase;

/// <summary>The first posters, or those whose names contain one of the given words.</summary>
[GalleryEntry("posters")]
sealed class PostersGallery : Component, IGalleryChoice
{
    const int Columns = 4, Rows = 3;

    public void Choose(IReadOnlyList<string> words)
    {
        Object.Add<Canvas>();
        var book = PosterBook.In(Session.Current.DataFolder);
        // Without words each name passes. Otherwise one matching word is enough, and case counts.
        var names = book.Names.Where(name => words.Count == 0 || words.Any(name.Contains)).Take(Columns * Rows).ToArray();
        World.Expect(Task.Run(() =>
        {
            foreach (var (index, name) in names.Index())
            {
                var png = book.Find(name + ".png")!;
                World.Post(() => Show(index, name, png));
            }
        }));
    }

    void Show(int index, string name, byte[] png)
    {
        var pixels = World.Screen.Painter.Decode(png)!;
        var size = new Vector2(pixels.Width, pixels.Height);
        var cell = new Vector2(1920f / Columns, 1080f / Rows);
        // The 16 units leave a margin, and the smaller ratio keeps the whole picture inside its
        // cell. A 1000 by 1000 poster in a 480 by 360 cell has ratios of .464 and .344, and is
        // drawn 344 units square.
        var fit = (cell - new Vector2(16)) / size;
        var image = Object.Create(name).Add<Image>();
        image.Picture = new BitmapPicture(pixels);
        // Positions count from the top left corner, with y negative downwards. Index 5 is column
        // 1, row 1, so its position is (720, -540), the middle of that cell.
        image.Rect.Shape = new()
        {
            AnchorMin = Vector2.UnitY, AnchorMax = Vector2.UnitY, FitWidth = false, FitHeight = false,
            SizeDelta = size * Math.Min(fit.X, fit.Y),
            Position = cell * new Vector2(index % Columns + .5f, -(index / Columns + .5f)),
        };
    }
}
