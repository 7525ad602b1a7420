namespace Quenvar.Media;

/// <summary>A picture in memory: 4 bytes a pixel (red, green, blue, alpha), colours multiplied by alpha, top row first.</summary>
public sealed record ImageData(int Width, int Height, byte[] Pixels)
{
    public ImageData(int width, int height) : this(width, height, new byte[width * height * 4])
    {
    }
}
