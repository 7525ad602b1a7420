using System.Numerics;
using System.Runtime.InteropServices;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Draws the interface: one textured rectangle for each item, cut to its clip area.</summary>
sealed class CanvasRenderer : IDisposable
{
    [StructLayout(LayoutKind.Sequential)]
    record struct Corner(Vector2 Position, Vector2 Coordinate, uint Color, float Grey);

    readonly record struct Run(uint Texture, Material? Material, Vector4 Box, int Start, int Count);

    readonly List<Corner> corners = [];
    readonly List<Run> runs = [];
    readonly VertexStream<Corner> vertices = new(new(2), new(2), new(4, true, true), new(1));
    readonly PictureCache pictures = new();
    readonly ShaderProgram shader = new("canvas.vert", "canvas.frag");
    readonly Dictionary<string, ShaderProgram> materials = [];
    readonly Dictionary<RenderView, ViewPicture?> views = [];

    /// <summary>The stage behind the interface in the last frame; null if it was hidden.</summary>
    Stage? shown;

    /// <summary>Draws the stage, if there is one, and the interface over it.</summary>
    public void Draw(Screen screen, Stage? background, StageRenderer stages, FrameBudget budget)
    {
        corners.Clear();
        runs.Clear();
        views.Clear();
        int width = screen.PixelWidth, height = screen.PixelHeight;
        // The models of a hidden stage may have been unloaded. All at once would delay the frame in which it appears again.
        if (background != shown)
            (shown = background)?.QueueUploads();
        var window = new Target(0, width, height);
        if (background != null)
            stages.Draw(background, window);
        else
        {
            window.Begin();
            Rlgl.ClearColor(0, 0, 0, 255);
            Rlgl.ClearScreenBuffers();
        }
        foreach (ref readonly var item in screen.Items)
            if (item.View != null && !views.ContainsKey(item.View))
                views[item.View] = stages.Draw(item.View);
        // After the stages, so that pictures wait for a later frame if this one already takes long.
        pictures.Prepare(screen.Items, screen.Painter, screen.Scale, budget);
        screen.IsUnfinished = false;
        foreach (ref readonly var item in screen.Items)
            Add(item, screen);
        pictures.EndFrame();
        if (corners.Count == 0)
            return;
        window.Begin();
        vertices.Fill(CollectionsMarshal.AsSpan(corners));
        foreach (var run in runs)
        {
            var program = run.Material == null ? shader : Program(run.Material);
            program.Use();
            program.Set("window", new Vector2(width, height));
            program.Set("picture", 0, run.Texture);
            if (run.Material != null)
            {
                program.Set("box", run.Box);
                program.Set("time", (float)Raylib.GetTime());
            }
            vertices.Draw(run.Start, run.Count);
        }
    }

    public void Dispose()
    {
        pictures.Dispose();
        vertices.Dispose();
        shader.Dispose();
        foreach (var program in materials.Values)
            program.Dispose();
    }

    void Add(in DrawItem item, Screen screen)
    {
        if (item.View != null)
        {
            if (views[item.View] is not { } view)
                return;
            var part = view.Part;
            var pixel = item.Size / new Vector2(item.View.Width, item.View.Height);
            // The view's rows are counted from below.
            var from = new Vector2(part.Left, item.View.Height - part.Bottom) * pixel;
            Add(item, view.Texture.Id, from, from + new Vector2(part.Width, part.Height) * pixel, view.Coordinates);
        }
        else if (item.Picture != null && pictures.Find(item, screen.Scale) is { } painted)
            Add(item, painted.Texture.Id, painted.Corner, painted.Corner + painted.Size, new(0, 0, 1, 1));
        else
            screen.IsUnfinished |= item.Picture is not (null or BitmapPicture);
    }

    /// <summary>Adds a texture between two corners in the item's own space; "coordinates" are their texture coordinates.</summary>
    void Add(in DrawItem item, uint texture, Vector2 from, Vector2 to, Vector4 coordinates)
    {
        // Parts outside the rectangle, such as a shadow, are drawn on the sides that are not cut.
        Vector2 size = item.Size, low = from, high = to;
        if (item.Part.X > 0) low.X = Math.Max(low.X, item.Part.X * size.X);
        if (item.Part.Y > 0) low.Y = Math.Max(low.Y, item.Part.Y * size.Y);
        if (item.Part.Z < 1) high.X = Math.Min(high.X, item.Part.Z * size.X);
        if (item.Part.W < 1) high.Y = Math.Min(high.Y, item.Part.W * size.Y);
        if (low.X >= high.X || low.Y >= high.Y)
            return;

        Span<Corner> shape = stackalloc Corner[8], spare = stackalloc Corner[8];
        ReadOnlySpan<Vector2> places = [low, new(high.X, low.Y), high, new(low.X, high.Y)];
        var color = Multiply(item.Tint);
        var origin = new Vector2(coordinates.X, coordinates.Y);
        var extent = new Vector2(coordinates.Z, coordinates.W) - origin;
        for (var i = 0; i < 4; i++)
        {
            var fraction = (places[i] - from) / (to - from);
            shape[i] = new(Vector2.Transform(places[i], item.Place), origin + fraction * extent, color, item.Grey);
        }
        var count = Cut(shape, 4, spare, new(1, 0), item.Clip.X);
        count = Cut(spare, count, shape, new(0, 1), item.Clip.Y);
        count = Cut(shape, count, spare, new(-1, 0), -item.Clip.Z);
        count = Cut(spare, count, shape, new(0, -1), -item.Clip.W);
        if (count < 3)
            return;

        if (runs.Count == 0 || runs[^1].Texture != texture || runs[^1].Material != item.Material)
        {
            // The texture coordinates of the rectangle itself.
            var step = extent / (to - from);
            var first = origin - from * step;
            var last = origin + (size - from) * step;
            runs.Add(new(texture, item.Material, new(first, last.X, last.Y), corners.Count, 0));
        }
        for (var i = 2; i < count; i++)
            corners.AddRange((ReadOnlySpan<Corner>)[shape[0], shape[i - 1], shape[i]]);
        runs[^1] = runs[^1] with { Count = corners.Count - runs[^1].Start };
    }

    /// <summary>Clips a polygon to one side of a line, and returns the number of its corners.</summary>
    static int Cut(ReadOnlySpan<Corner> shape, int count, Span<Corner> result, Vector2 direction, float limit)
    {
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            Corner a = shape[i], b = shape[(i + 1) % count];
            float from = Vector2.Dot(a.Position, direction) - limit, to = Vector2.Dot(b.Position, direction) - limit;
            if (from >= 0)
                result[kept++] = a;
            if (from < 0 != to < 0)
            {
                var part = from / (from - to);
                result[kept++] = a with
                {
                    Position = Vector2.Lerp(a.Position, b.Position, part),
                    Coordinate = Vector2.Lerp(a.Coordinate, b.Coordinate, part),
                };
            }
        }
        return kept;
    }

    static uint Multiply(Color color) =>
        (uint)(color.R * color.A / 255 | color.G * color.A / 255 << 8 | color.B * color.A / 255 << 16 | color.A << 24);

    /// <summary>A material's shader is the file "NAME.frag"; its values are the shader's uniforms.</summary>
    ShaderProgram Program(Material material)
    {
        if (!materials.TryGetValue(material.Shader, out var program))
        {
            var file = material.Shader + ".frag";
            var exists = Check.That(ShaderProgram.Exists(file), $"There is no shader for the material \"{material.Shader}\".");
            materials[material.Shader] = program = new("canvas.vert", exists ? file : "canvas.frag");
        }
        program.Use();
        program.SetAll(material.Values);
        return program;
    }
}
