/*
 * Runs the passes that turn a drawn scene into the final picture. A caller draws the scene into
 * the canvas from Begin, and End then extracts a small bright image, blurs it and combines it with
 * the canvas in the picture. The passes all go through Fullscreen.Draw, which fills whatever
 * target was begun last.
 */
using System.Numerics;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Draws over the whole current target.</summary>
static class Fullscreen
{
    /// <summary>
    /// It has no vertex buffers, so the vertex shader has to work out the three corners from the
    /// vertex number alone.
    /// </summary>
    static readonly uint emptyVertexArray = Rlgl.LoadVertexArray();
    static readonly ShaderProgram copyShader = new("screen.vert", "copy.frag");

    public static void Draw(ShaderProgram shader)
    {
        shader.Use();
        Rlgl.EnableVertexArray(emptyVertexArray);
        Rlgl.DrawVertexArray(0, 3);
    }

    public static void Copy(Texture picture)
    {
        copyShader.Use();
        copyShader.Set("picture", 0, picture.Id);
        Draw(copyShader);
    }
}

/// <summary>Blurs a picture, first across and then down.</summary>
sealed class Blur(int width, int height) : IDisposable
{
    readonly RenderTarget across = new(width, height), down = new(width, height);
    readonly ShaderProgram shader = new("screen.vert", "blur.frag");

    /// <summary>Returns the blurred picture. The step is the distance between samples in pixels.</summary>
    public Texture Apply(Texture picture, float step)
    {
        // Steps become fractions of the texture: 1 pixel of 320 is .003125. The result belongs to
        // this object, and the next call overwrites it.
        Pass(picture, across, new(step / width, 0));
        Pass(across.Texture, down, new(0, step / height));
        return down.Texture;
    }

    void Pass(Texture from, RenderTarget to, Vector2 direction)
    {
        to.Begin();
        Rlgl.ClearScreenBuffers();
        shader.Use();
        shader.Set("picture", 0, from.Id);
        shader.Set("direction", direction);
        Fullscreen.Draw(shader);
    }

    public void Dispose()
    {
        across.Dispose();
        down.Dispose();
        shader.Dispose();
    }
}

/// <summary>Post-processing: bloom, colour grading, vignette and screen filters.</summary>
sealed class Finish : IDisposable
{
    /// <summary>
    /// With a limit of 0, a canvas goes once it has been unused for more than 30 frames, for
    /// instance after the window changed its size.
    /// </summary>
    readonly GraphicsCache<(int, int), RenderTarget> canvases = new(limit: 0, unusedFrames: 30);
    readonly RenderTarget bright = new(320, 180);
    readonly Blur blur = new(320, 180);
    readonly ShaderProgram brightShader = new("screen.vert", "bright.frag"), finishShader = new("screen.vert", "finish.frag");

    /// <summary>Returns the target to draw the scene into, larger than the final picture by a factor.</summary>
    public RenderTarget Begin(Target picture, float scale) =>
        canvases.Get(((int)(picture.Width * scale), (int)(picture.Height * scale)), size => new(size.Item1, size.Item2, hasDepth: true));

    public void End(RenderTarget canvas, Target picture, Stage stage)
    {
        bright.Begin();
        Rlgl.ClearScreenBuffers();
        brightShader.Use();
        brightShader.Set("picture", 0, canvas.Texture.Id);
        Fullscreen.Draw(brightShader);
        var bloom = blur.Apply(bright.Texture, 1);

        // Only now, because the bloom passes above have begun targets of their own.
        picture.Begin();
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        finishShader.Use();
        finishShader.Set("picture", 0, canvas.Texture.Id);
        finishShader.Set("bloom", 1, bloom.Id);
        finishShader.Set("pixel", new Vector2(1f / picture.Width, 1f / picture.Height));
        finishShader.Set("vignette", stage.HasVignette ? 1f : 0f);
        finishShader.Set("eyelids", stage.Eyelids);
        Fullscreen.Draw(finishShader);
    }

    /// <summary>
    /// Call it once per frame: the age of the canvases is counted in these calls.
    /// </summary>
    public void EndFrame() => canvases.EndFrame();

    public void Dispose()
    {
        canvases.Dispose();
        bright.Dispose();
        blur.Dispose();
        brightShader.Dispose();
        finishShader.Dispose();
    }
}
