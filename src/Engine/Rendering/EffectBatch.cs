using System.Numerics;
using System.Runtime.InteropServices;
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>The drawing order of effects: each layer is drawn over those before it.</summary>
public enum EffectLayer { Ground, Air, Fight, Front }

/// <summary>How a picture is blended with what is behind it: light is added, everything else covers.</summary>
public enum EffectBlend { Cover, Add }

/// <summary>A visual effect such as light, dust or fire. It is asked for its sprites in each frame.</summary>
public interface IStageEffect
{
    EffectLayer Layer { get; }
    void Draw(EffectBatch batch);
}

/// <summary>A vertex of an effect, in the format of the graphics card. The colour is multiplied by its alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct EffectVertex(Vector3 Position, Vector2 Coordinate, uint Color);

/// <summary>A run of vertices that share one picture.</summary>
public readonly record struct EffectRun(ImageData Picture, bool IsInFront, int Start, int Count);

/// <summary>Collects sprites and strips as triangles. Sizes are half sizes; colours are 0 to 1, red, green, blue and alpha.</summary>
public sealed class EffectBatch
{
    /// <summary>Sprites with less alpha are invisible and are left out.</summary>
    const float Faintest = 1 / 255f;

    readonly List<EffectVertex> vertices = [];
    readonly List<EffectRun> runs = [];

    public ReadOnlySpan<EffectVertex> Vertices => CollectionsMarshal.AsSpan(vertices);
    public ReadOnlySpan<EffectRun> Runs => CollectionsMarshal.AsSpan(runs);

    /// <summary>The camera of the current frame, and its axes.</summary>
    public Camera Camera { get; private set; } = new();
    public Vector3 Right { get; private set; } = Vector3.UnitX;
    public Vector3 Up { get; private set; } = Vector3.UnitY;

    /// <summary>Set while drawing sprites that nothing hides, such as the glow of the sun.</summary>
    public bool IsInFront { get; set; }

    public void Begin(Camera camera)
    {
        vertices.Clear();
        runs.Clear();
        IsInFront = false;
        Camera = camera;
        var view = camera.View;
        Right = new(view.M11, view.M21, view.M31);
        Up = new(view.M12, view.M22, view.M32);
    }

    /// <summary>A sprite that faces the camera, turned in radians.</summary>
    public void Sprite(ImageData picture, Vector3 at, Vector2 size, Vector4 color, EffectBlend blend, float turn = 0)
    {
        var (sin, cos) = MathF.SinCos(turn);
        Quad(picture, at, (Right * cos + Up * sin) * size.X, (Up * cos - Right * sin) * size.Y, color, blend);
    }

    /// <summary>A sprite stretched along a vector, to both sides of its middle, and turned about it towards the camera.</summary>
    public void Streak(ImageData picture, Vector3 at, Vector3 along, float width, Vector4 color, EffectBlend blend)
    {
        var side = Vector3.Cross(along, Camera.Position - at);
        if (side.LengthSquared() > 1e-12f)
            Quad(picture, at, along, Vector3.Normalize(side) * -width, color, blend);
    }

    /// <summary>A picture that lies on the ground.</summary>
    public void Disc(ImageData picture, Vector3 at, Vector2 size, Vector4 color, EffectBlend blend) =>
        Quad(picture, at, Vector3.UnitX * size.X, Vector3.UnitZ * -size.Y, color, blend);

    /// <summary>A picture given by its middle and two half axes; its top row lies towards "up".</summary>
    public void Quad(ImageData picture, Vector3 middle, Vector3 across, Vector3 up, Vector4 color, EffectBlend blend)
    {
        if (color.W < Faintest)
            return;
        var packed = Pack(color, blend);
        Corners(picture,
            new(middle - across + up, new(0, 0), packed), new(middle - across - up, new(0, 1), packed),
            new(middle + across + up, new(1, 0), packed), new(middle + across - up, new(1, 1), packed));
    }

    /// <summary>A band between pairs of points, evenly spread over the picture's width; the second of a pair is its lower edge.</summary>
    public void Strip(ImageData picture, ReadOnlySpan<(Vector3 Top, Vector3 Bottom)> pairs, Vector4 color, EffectBlend blend)
    {
        var packed = Pack(color, blend);
        for (var i = 1; i < pairs.Length; i++)
        {
            float from = (i - 1f) / (pairs.Length - 1), to = (float)i / (pairs.Length - 1);
            Corners(picture,
                new(pairs[i - 1].Top, new(from, 0), packed), new(pairs[i - 1].Bottom, new(from, 1), packed),
                new(pairs[i].Top, new(to, 0), packed), new(pairs[i].Bottom, new(to, 1), packed));
        }
    }

    void Corners(ImageData picture, EffectVertex topLeft, EffectVertex bottomLeft, EffectVertex topRight, EffectVertex bottomRight)
    {
        if (runs.Count == 0 || runs[^1].Picture != picture || runs[^1].IsInFront != IsInFront)
            runs.Add(new(picture, IsInFront, vertices.Count, 0));
        CollectionsMarshal.SetCount(vertices, vertices.Count + 6);
        ReadOnlySpan<EffectVertex> corners = [topLeft, bottomLeft, topRight, topRight, bottomLeft, bottomRight];
        corners.CopyTo(CollectionsMarshal.AsSpan(vertices)[^6..]);
        runs[^1] = runs[^1] with { Count = runs[^1].Count + 6 };
    }

    /// <summary>With colours multiplied by alpha one blending serves both: light has colour, but no alpha that covers.</summary>
    static uint Pack(Vector4 color, EffectBlend blend)
    {
        color = Vector4.Clamp(color, Vector4.Zero, Vector4.One);
        var alpha = color.W * 255;
        return (uint)(color.X * alpha) | (uint)(color.Y * alpha) << 8 | (uint)(color.Z * alpha) << 16
            | (blend == EffectBlend.Add ? 0 : (uint)alpha << 24);
    }
}
