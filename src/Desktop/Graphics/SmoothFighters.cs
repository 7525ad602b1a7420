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

    /// <summary>Frames after which an unused texture is removed. A new one delays its frame.</summary>
    const int MaxIdleFrames = 100;

    sealed class Sheet(Texture texture)
    {
        public readonly Texture Texture = texture;

        /// <summary>The canvas still has to show its picture in this frame.</summary>
        public bool IsTaken;
        public int IdleFrames;
    }

    readonly uint frame = Rlgl.LoadFramebuffer();
    readonly ShaderProgram shader = new("screen.vert", "smooth.frag");

    /// <summary>The largest one first. It always stays, so that the next fight begins without delay.</summary>
    readonly List<Sheet> sheets = [];

    /// <summary>The depth for all textures, and at least as large.</summary>
    Texture? depth;

    FrameBudget budget = new(0);

    /// <summary>The close-ups of this frame and of the last one.</summary>
    HashSet<Stage> closeUps = [], lastCloseUps = [];

    public void BeginFrame(FrameBudget frame) => budget = frame;

    /// <summary>Whether the last frame showed the fighters of a stage in a close-up.</summary>
    public bool HasShown(Stage closeUp) => lastCloseUps.Contains(closeUp);

    /// <summary>Draws fighters for a picture of this size, with an empty margin around them.</summary>
    /// <param name="closeUp">Keeps the result until the end of the frame. Null if <see cref="Show"/> follows at once.</param>
    /// <returns>The enlarged fighters; null if a close-up has to wait for a texture until the next frame.</returns>
    public ViewPicture? Draw(Model[] fighters, Matrix4x4 camera, int width, int height, Stage? closeUp = null, int margin = 0)
    {
        var scale = Math.Clamp(MaxWidth / width, 1, 2);
        int Scaled(int pixels) => (int)(pixels * scale);
        if (Begin(Scaled(width), Scaled(height), closeUp) is not { } texture)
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

    /// <summary>Frees the textures of all close-ups, once the canvas has shown them.</summary>
    public void EndCloseUps()
    {
        foreach (var sheet in sheets)
            sheet.IsTaken = false;
    }

    public void EndFrame()
    {
        EndCloseUps();
        (lastCloseUps, closeUps) = (closeUps, lastCloseUps);
        closeUps.Clear();
        foreach (var sheet in sheets)
            sheet.IdleFrames++;
        foreach (var sheet in sheets.Skip(1).Where(sheet => sheet.IdleFrames > MaxIdleFrames).ToArray())
        {
            sheets.Remove(sheet);
            sheet.Texture.Dispose();
        }
    }

    public void Dispose()
    {
        foreach (var sheet in sheets)
            sheet.Texture.Dispose();
        // Unloads the attached depth too.
        Rlgl.UnloadFramebuffer(frame);
        shader.Dispose();
    }

    /// <summary>
    /// Begins to draw into a texture of at least this size. Returns null if a new close-up needs a new one, and the frame has already
    /// created one.
    /// </summary>
    Texture? Begin(int width, int height, Stage? closeUp)
    {
        var sheet = sheets.Find(sheet => !sheet.IsTaken && sheet.Texture.Width >= width && sheet.Texture.Height >= height);
        if (sheet == null)
        {
            if (budget.HasNewTarget && closeUp != null && !HasShown(closeUp))
                return null;
            budget.HasNewTarget = true;
            sheet = new(new(width, height));
            sheets.Insert(sheets.FindLastIndex(other => other.Texture.Bytes >= sheet.Texture.Bytes) + 1, sheet);
        }
        (sheet.IsTaken, sheet.IdleFrames) = (closeUp != null, 0);
        if (closeUp != null)
            closeUps.Add(closeUp);
        var texture = sheet.Texture;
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
