using System.Numerics;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>The depth of the fighters as seen from the key light.</summary>
sealed class ShadowMap : IDisposable
{
    const float Height = 6.5f, Depth = 20;

    readonly uint frame = Rlgl.LoadFramebuffer();
    readonly uint depth, color;
    readonly int size;

    public unsafe ShadowMap(int size)
    {
        this.size = size;
        depth = Rlgl.LoadTextureDepth(size, size, false);
        Rlgl.FramebufferAttach(frame, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        // Unused, but before OpenGL 4.1 a driver may refuse to draw depth alone, and everything would lie in shadow.
        color = Rlgl.LoadTexture(null, size, size, PixelFormat.UncompressedGrayscale, 1);
        Rlgl.FramebufferAttach(frame, color, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
    }

    public Matrix4x4 Camera { get; private set; }

    /// <summary>Points the light's camera at the centre of the shadows, and clears the map.</summary>
    public void Begin(Stage stage)
    {
        var middle = stage.ShadowFocus ?? new Vector3(stage.Camera.Target.X, 1, 0);
        Camera = Matrix4x4.CreateLookAt(middle + Vector3.Normalize(stage.Light.KeyDir) * Depth / 2, middle, Vector3.UnitY)
            * Matrix4x4.CreateOrthographic(Height, Height, 0, Depth) * StageRenderer.FullDepth;
        Rlgl.EnableFramebuffer(frame);
        Rlgl.Viewport(0, 0, size, size);
        Rlgl.ClearScreenBuffers();
    }

    public void Bind(ShaderProgram program)
    {
        program.Set("shadowMap", 3, depth);
        program.Set("shadowCamera", Camera);
        program.Set("shadowBias", .12f / Depth);
    }

    public void Dispose()
    {
        Rlgl.UnloadFramebuffer(frame);
        Rlgl.UnloadTexture(depth);
        Rlgl.UnloadTexture(color);
    }
}
