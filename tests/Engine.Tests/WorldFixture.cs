/*
 * Gives each derived test class a fresh world that is entered for the length of a test, since
 * lookups such as singletons depend on the entered world. Time moves only when Frames is called,
 * which keeps the tests repeatable.
 */
using System.Numerics;
using Quenvar.Engine;

namespace Quenvar.Tests;

/// <summary>A world with a canvas, and helpers that run its frames and use its pointer.</summary>
public abstract class WorldFixture : IDisposable
{
    readonly Session.Scope scope;

    protected WorldFixture()
    {
        World = new(new Session());
        scope = World.Enter();
        Canvas = World.Create("canvas");
        Canvas.Add<Canvas>();
    }

    protected World World { get; }
    protected SceneObject Canvas { get; }

    public virtual void Dispose()
    {
        // The world goes first, while it is still the entered one; the scope is left afterwards.
        World.Dispose();
        scope.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Frames(int count = 1, float seconds = 0.02f)
    {
        for (var i = 0; i < count; i++)
            World.RunFrame(seconds);
    }

    protected void Tap(Component target) => Tap(target.Rect.Center);

    protected void Tap(Vector2 point)
    {
        // Frames run before the press, between press and release, and after it, so the world sees
        // each state of the pointer separately.
        Frames();
        var pixel = World.Screen.ToPixels(point);
        World.Input.Move(pixel);
        World.Input.Press(pixel);
        Frames();
        World.Input.Release(pixel);
        Frames();
    }

    protected void Drag(Vector2 from, Vector2 to)
    {
        Frames();
        World.Input.Press(World.Screen.ToPixels(from));
        // Five moves with a frame after each, at 20, 40, 60, 80 and 100 percent of the way, so the
        // drag is seen as movement and not as one jump.
        for (var i = 1; i <= 5; i++)
        {
            World.Input.Move(World.Screen.ToPixels(Vector2.Lerp(from, to, i / 5f)));
            Frames();
        }
        World.Input.Release(World.Screen.ToPixels(to));
        Frames();
    }
}
