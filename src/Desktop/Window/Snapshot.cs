using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>A copy of the current content of the window.</summary>
sealed unsafe class Snapshot : IDisposable
{
    Image image;

    public Snapshot()
    {
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        image = new()
        {
            Data = Rlgl.ReadScreenPixels(width, height),
            Width = width,
            Height = height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
    }

    /// <summary>False if almost all of it has one colour.</summary>
    public bool HasContent
    {
        get
        {
            var pixels = new ReadOnlySpan<uint>(image.Data, image.Width * image.Height);
            var colors = new HashSet<uint>();
            // A colour that more than half of the pixels have keeps a vote at the end.
            var (common, votes) = (0u, 0);
            foreach (var pixel in pixels)
            {
                if (colors.Count <= 8)
                    colors.Add(pixel);
                votes += pixel == common ? 1 : -1;
                if (votes < 0)
                    (common, votes) = (pixel, 1);
            }
            return colors.Count > 8 && pixels.Count(common) < pixels.Length * .995;
        }
    }

    /// <summary>Saves a PNG file, and creates its folder if needed.</summary>
    public void Save(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        Check.That(Raylib.ExportImage(image, file), $"The picture {file} cannot be written.");
        Check.That(HasContent, $"The picture {file} is empty.");
    }

    public void Dispose() => Raylib.UnloadImage(image);
}
