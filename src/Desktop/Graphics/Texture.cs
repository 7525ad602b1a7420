using Quenvar.Media;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Data on the graphics card, with its size.</summary>
interface IGraphicsData : IDisposable
{
    long Bytes { get; }
}

/// <summary>A picture on the graphics card.</summary>
sealed unsafe class Texture : IGraphicsData
{
    const int MagFilter = 0x2800, MinFilter = 0x2801, WrapS = 0x2802, WrapT = 0x2803;
    const int Linear = 0x2601, LinearMipmaps = 0x2703, Repeat = 0x2901, Mirror = 0x8370, Clamp = 0x812F;

    public Texture(ImageData image) : this(image.Width, image.Height, image.Pixels) { }

    public Texture(MipChain image, bool repeats = false) : this(image.Width, image.Height, image.Pixels, image.Levels)
    {
        Rlgl.TextureParameters(Id, MinFilter, LinearMipmaps);
        if (repeats)
        {
            Rlgl.TextureParameters(Id, WrapS, Repeat);
            Rlgl.TextureParameters(Id, WrapT, Repeat);
        }
    }

    public Texture(int width, int height, ReadOnlySpan<byte> pixels = default, int levels = 1)
    {
        (Width, Height) = (width, height);
        fixed (byte* first = pixels)
            Id = Rlgl.LoadTexture(first, width, height, PixelFormat.UncompressedR8G8B8A8, levels);
        Interpolate(Id);
        Rlgl.TextureParameters(Id, WrapS, Clamp);
        Rlgl.TextureParameters(Id, WrapT, Clamp);
    }

    Texture(uint id, int width, int height)
    {
        (Id, Width, Height) = (id, width, height);
        Interpolate(id);
    }

    /// <summary>Creates a texture that takes the depth of rendered pixels.</summary>
    public static Texture CreateDepth(int width, int height) => new(Rlgl.LoadTextureDepth(width, height, false), width, height);

    public uint Id { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>At least one memory page, however small the texture is.</summary>
    public long Bytes => Math.Max(4096, Width * (long)Height * 4);

    /// <summary>Continues the picture on both sides with its mirror image, not with its outermost pixels.</summary>
    public void MirrorSides() => Rlgl.TextureParameters(Id, WrapS, Mirror);

    /// <summary>Passes the pixels to a callback, starting with the lowest row of rendered textures.</summary>
    public void Read(Action<ReadOnlySpan<byte>> look)
    {
        var pixels = Rlgl.ReadTexturePixels(Id, Width, Height, PixelFormat.UncompressedR8G8B8A8);
        look(new(pixels, Width * Height * 4));
        Raylib.MemFree(pixels);
    }

    public void Dispose() => Rlgl.UnloadTexture(Id);

    /// <summary>Lets a texture return the mean of neighbouring pixels.</summary>
    internal static void Interpolate(uint id)
    {
        Rlgl.TextureParameters(id, MagFilter, Linear);
        Rlgl.TextureParameters(id, MinFilter, Linear);
    }
}

/// <summary>A framebuffer to draw into; that of the window is 0.</summary>
readonly record struct Target(uint Frame, int Width, int Height)
{
    public void Begin()
    {
        Rlgl.EnableFramebuffer(Frame);
        Rlgl.Viewport(0, 0, Width, Height);
    }
}

/// <summary>A texture with a framebuffer, so that it can be drawn into.</summary>
sealed class RenderTarget : IGraphicsData
{
    readonly uint frame = Rlgl.LoadFramebuffer();

    public RenderTarget(int width, int height, bool hasDepth = false)
    {
        Texture = new(width, height);
        Rlgl.FramebufferAttach(frame, Texture.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (hasDepth)
        {
            Depth = Rlgl.LoadTextureDepth(width, height, false);
            Texture.Interpolate(Depth);
            Rlgl.FramebufferAttach(frame, Depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        }
        Check.That(Rlgl.FramebufferComplete(frame), $"No texture of {width} x {height} can be drawn into.");
    }

    public Texture Texture { get; }

    /// <summary>The texture with the depth, or 0.</summary>
    public uint Depth { get; }

    public Target Target => new(frame, Texture.Width, Texture.Height);
    public long Bytes => Texture.Bytes * (Depth == 0 ? 1 : 2);

    public void Begin() => Target.Begin();

    /// <summary>Unloads the framebuffer with its depth buffer, and returns the texture.</summary>
    public Texture Finish()
    {
        Rlgl.UnloadFramebuffer(frame);
        return Texture;
    }

    public void Dispose() => Finish().Dispose();
}
