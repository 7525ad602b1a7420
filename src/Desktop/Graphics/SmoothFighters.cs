using System.Numerics;
using Quenvar.Engine;
using Raylib_cs;
using Rectangle = System.Drawing.Rectangle;

namespace Quenvar.Lirra.Desktop;

/// <summary>Draws the fighters of low quality larger than they are shown. Scaled down, they have smooth edges.</summary>
sealed class SmoothFighters(ModelPainter models) : IDisposable
{
    /// <summary>The greatest width of an enlarged picture. More would take too long in large windows and photos.</summary>
    const float MaxWidth = 2560;

    readonly uint frame = Rlgl.LoadFramebuffer();
    readonly ShaderProgram shader = new("screen.vert", "smooth.frag");

    /// <summary>
    /// By owner. They stay for some seconds after their last use, and one of the window's size always stays, because a new one delays its
    /// frame.
    /// </summary>
    readonly GraphicsCache<object, Texture> textures = new(limit: 20 << 20, unusedFrames: 300);

    /// <summary>Shared by all textures, and at least as large.</summary>
    Texture? depth;

    /// <summary>This frame has created a texture.</summary>
    bool hasNew;

    public bool HasTexture(object owner) => textures.Contains(owner);

    /// <summary>Draws fighters for a picture of this size, with an empty margin around them.</summary>
    /// <param name="owner">Keeps the result until it draws again. Null if <see cref="Show"/> follows at once.</param>
    /// <returns>The enlarged fighters; null if the owner has to wait for its texture until the next frame.</returns>
    public ViewPicture? Draw(Model[] fighters, Matrix4x4 camera, int width, int height, Stage? owner = null, int margin = 0)
    {
        var scale = Math.Clamp(MaxWidth / width, 1, 2);
        int Scaled(int pixels) => (int)(pixels * scale);
        if (Begin(owner ?? (object)this, Scaled(width), Scaled(height)) is not { } texture)
            return null;
        var part = Rectangle.Inflate(models.Cover(fighters, camera, width, height), margin, margin);
        part.Intersect(new(0, 0, width, height));
        Rlgl.Viewport(0, 0, Scaled(width), Scaled(height));
        // Materials and interpolation also read pixels around the part.
        var used = Rectangle.Inflate(part, margin + 2, margin + 2);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(Scaled(used.X), Scaled(used.Y), Scaled(used.Width), Scaled(used.Height));
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        // Nothing is transparent, so no blending is needed.
        Rlgl.DisableColorBlend();
        models.Draw(fighters, ModelPass.Light, camera);
        models.Draw(fighters, ModelPass.Ink, camera);
        Rlgl.EnableColorBlend();
        Rlgl.DisableScissorTest();
        return new ViewPicture(texture, part, scale);
    }

    /// <summary>Scales the fighters that were drawn last down into the current target, behind what is nearer there.</summary>
    public void Show(ViewPicture fighters)
    {
        var (texture, part, scale) = fighters;
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(part.X, part.Y, part.Width, part.Height);
        Rlgl.EnableDepthTest();
        shader.Use();
        shader.Set("picture", 0, texture.Id);
        shader.Set("depth", 1, depth!.Id);
        shader.Set("scale", scale);
        Fullscreen.Draw(shader);
        Rlgl.DisableDepthTest();
        Rlgl.DisableScissorTest();
    }

    public void EndFrame()
    {
        textures.EndFrame();
        hasNew = false;
    }

    public void Dispose()
    {
        textures.Dispose();
        // Unloads the attached depth too.
        Rlgl.UnloadFramebuffer(frame);
        shader.Dispose();
    }

    /// <summary>
    /// Begins to draw into a texture of at least this size. Returns null if the owner has none yet, and the frame has already created one
    /// for another owner.
    /// </summary>
    Texture? Begin(object owner, int width, int height)
    {
        bool Fits(Texture texture) => texture.Width >= width && texture.Height >= height;
        var hasOwn = textures.TryGet(owner, out var texture);
        if (!(hasOwn && Fits(texture)) && !textures.TryReuse(owner, Fits, out texture))
        {
            if (hasNew && !hasOwn && owner != this)
                return null;
            texture = textures.Add(owner, new(width, height));
            hasNew = true;
        }
        if (depth == null || depth.Width < texture.Width || depth.Height < texture.Height)
        {
            var old = depth;
            depth = Texture.CreateDepth(Math.Max(old?.Width ?? 0, texture.Width), Math.Max(old?.Height ?? 0, texture.Height));
            old?.Dispose();
            Rlgl.FramebufferAttach(frame, depth.Id, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        }
        Rlgl.FramebufferAttach(frame, texture.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.EnableFramebuffer(frame);
        return texture;
    }
}
