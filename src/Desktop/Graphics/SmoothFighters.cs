using System.Numerics;
using Quenvar.Engine;
using Raylib_cs;
using Rectangle = System.Drawing.Rectangle;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Fighters at twice the size of their picture. The texture holds only a part of the picture, from its lower left corner;
/// it starts with the lowest row.
/// </summary>
readonly record struct FineFighters(RenderTarget Target, Rectangle Part)
{
    /// <summary>The texture coordinates of the part's upper right corner.</summary>
    public Vector2 End => new(2f * Part.Width / Target.Texture.Width, 2f * Part.Height / Target.Texture.Height);
}

/// <summary>Draws the fighters of low quality at twice the size. Scaled down, they have smooth edges.</summary>
sealed class SmoothFighters(ModelPainter models) : IDisposable
{
    /// <summary>The height of a target is a multiple of this, so that it seldom has to grow with a moving fighter.</summary>
    const int Step = 256;

    readonly GraphicsCache<Stage, RenderTarget> targets = new(limit: 0, unusedFrames: 30);
    readonly ShaderProgram shader = new("screen.vert", "smooth.frag");

    /// <summary>Draws the fighters of a stage for a picture of this size, with an empty margin around them.</summary>
    public FineFighters Draw(Stage stage, Model[] fighters, Matrix4x4 camera, int width, int height, int margin = 0)
    {
        var part = Rectangle.Inflate(models.Cover(fighters, camera, width, height), margin, margin);
        part.Intersect(new(0, 0, width, height));
        var target = Target(stage, 2 * width, 2 * part.Height);
        target.Begin();
        Rlgl.Viewport(-2 * part.X, -2 * part.Y, 2 * width, 2 * height);
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        // Nothing is transparent, so no blending is needed.
        Rlgl.DisableColorBlend();
        models.Draw(fighters, ModelPass.Light, camera);
        models.Draw(fighters, ModelPass.Ink, camera);
        Rlgl.EnableColorBlend();
        return new(target, part);
    }

    /// <summary>Scales drawn fighters down into the current target, behind what is nearer there.</summary>
    public void Show(FineFighters fighters)
    {
        var (target, part) = fighters;
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(part.X, part.Y, part.Width, part.Height);
        Rlgl.EnableDepthTest();
        shader.Use();
        shader.Set("picture", 0, target.Texture.Id);
        shader.Set("depth", 1, target.Depth);
        shader.Set("corner", new Vector2(part.X, part.Y));
        Fullscreen.Draw(shader);
        Rlgl.DisableDepthTest();
        Rlgl.DisableScissorTest();
    }

    public void EndFrame() => targets.EndFrame();

    public void Dispose()
    {
        targets.Dispose();
        shader.Dispose();
    }

    /// <summary>
    /// Returns the target of a stage, as wide as its picture. A new one can delay a frame, so it grows only in height, and seldom.
    /// </summary>
    RenderTarget Target(Stage stage, int width, int height)
    {
        if (targets.TryGet(stage, out var old) && old.Texture.Width == width && old.Texture.Height >= height)
            return old;
        var rows = Math.Max(height, old?.Texture.Height ?? 1);
        return targets.Add(stage, new(width, (rows + Step - 1) / Step * Step, hasDepth: true));
    }
}
