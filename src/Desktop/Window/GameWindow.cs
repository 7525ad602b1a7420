using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Quenvar.Engine;
using Quenvar.Lirra.Figures;
using Quenvar.Paint;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>The window. It runs the frames of a world, draws its stage and interface, and passes the player's input to it.</summary>
sealed class GameWindow : IDisposable
{
    readonly CanvasRenderer canvas = new();
    readonly Speakers speakers = new();
    readonly Painter painter;
    StageRenderer? stages;
    Photographer? photographer;
    FrameBudget budget = new(0);
    QualityLevel quality;
    int frameRate;
    PointerLook look;

    GameWindow(Painter painter) => this.painter = painter;

    /// <summary>
    /// Opens the window. Prints a message and returns null without a screen or fontconfig, and ends the process without a suitable
    /// graphics driver.
    /// </summary>
    public static unsafe GameWindow? Open(int width = 1280, int height = 720)
    {
        if (!Display.IsAvailable)
        {
            Console.Error.WriteLine("Lirra needs a screen, and found none. Start it from a desktop, or under a virtual screen (xvfb-run).");
            return null;
        }
        if (!Display.CanPaint())
            return null;
        var preparing = Task.Run(PreparePainter);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // A minimised game goes on. Otherwise it would lose a fight against a person, and no link could bring it back.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.SetTraceLogCallback(&EndWithoutDriver);
        Raylib.InitWindow(width, height, "Lirra");
        Raylib.SetTraceLogCallback(null);
        MouseClicks.Watch();
        // Escape goes back; it does not end the game.
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(640, 360);
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.DisableBackfaceCulling();
        return new(preparing.GetAwaiter().GetResult());
    }

    /// <summary>
    /// Prints a warning of InitWindow as Raylib does. Ends the process if there is no OpenGL context, because InitWindow would go on
    /// without one and crash.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void EndWithoutDriver(int level, sbyte* format, sbyte* values)
    {
        var message = Logging.GetLogMessage((nint)format, (nint)values);
        Console.WriteLine($"WARNING: {message}");
        // GLX creates the context on Linux, WGL on Windows.
        string[] causes = ["GLX", "WGL", "OpenGL"];
        if (!causes.Any(message.Contains))
            return;
        Console.Error.WriteLine("Lirra needs a graphics driver with OpenGL 3.3, and found none.");
        Environment.Exit(1);
    }

    /// <summary>Creates the painter, and measures a text so that the fonts are loaded before the first frame.</summary>
    static Painter PreparePainter()
    {
        var painter = new Painter(ContentFiles.Folder);
        painter.Measure(new("Lirra", "body"), float.PositiveInfinity);
        return painter;
    }

    /// <summary>False if the last frame had pictures to paint or to upload, or models to upload.</summary>
    public bool IsComplete => budget.IsComplete;

    /// <summary>
    /// False while a tool takes pictures, so that neither the resting mouse highlights a control nor a minimised window pauses the game.
    /// </summary>
    public bool IsInteractive { get; set; } = true;

    /// <summary>The maximum seconds by which one frame advances the world, however long it really took.</summary>
    public float MaxFrameSeconds { get; set; } = float.PositiveInfinity;

    /// <summary>The longest time between two frames, since a tool set it to zero.</summary>
    public TimeSpan SlowestFrame { get; set; }

    /// <summary>Enlarges the window to two thirds of a screen that is finer than 1920 x 1080, on which it would be tiny.</summary>
    public static void FitScreen()
    {
        var monitor = Raylib.GetCurrentMonitor();
        var screen = new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        var scale = Math.Min(screen.X / 1920, screen.Y / 1080);
        if (scale <= 1)
            return;
        var size = new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()) * scale;
        var corner = Raylib.GetMonitorPosition(monitor) + (screen - size) / 2;
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }

    public static string Title { set => Raylib.SetWindowTitle(value); }

    /// <summary>Creates a world with the painter, sound device and platform of this window.</summary>
    public World CreateWorld(Session session)
    {
        var world = new World(session) { Platform = new DesktopPlatform(), Device = Hardware.Device, AudioDevice = speakers.Mixer };
        world.Screen.Painter = painter;
        world.RenderedPictures = path => NamedPictures.Instance.Find(path);
        world.Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        return world;
    }

    /// <summary>Runs frames until the player closes the window, the game quits, or the callback after a frame returns false.</summary>
    public void Run(World world, Func<bool>? afterFrame = null)
    {
        var isOpen = true;
        void Quit() => isOpen = false;
        var now = Stopwatch.GetTimestamp();
        void Show()
        {
            if (!world.IsPaused)
                Draw(world, now);
        }
        world.QuitRequested += Quit;
        world.Drawing += Show;
        var input = new PlayerInput(world.Input);
        var last = now;
        while (isOpen && !Raylib.WindowShouldClose())
        {
            now = Stopwatch.GetTimestamp();
            var seconds = (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds;
            last = now;
            world.SetFocus(Raylib.IsWindowFocused());
            world.SetPaused(IsInteractive && Raylib.IsWindowMinimized());
            // Many Linux desktops hold up each frame of a hidden window for a second, and with it a fight against a person. Only the
            // gallery still waits: it has no target frame rate, and would draw as fast as it can.
            if (world.HasFocus || world.TargetFrameRate == 0)
                Raylib.SetWindowState(ConfigFlags.VSyncHint);
            else
                Raylib.ClearWindowState(ConfigFlags.VSyncHint);
            world.Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
            if (IsInteractive)
                input.Read();
            // If the focus has moved since the key was pressed, the window of another program would fill the screen.
            if (input.TakeFullScreenKey() && world.HasFocus)
                Display.ToggleFullScreen();
            world.RunFrame(Math.Min(seconds, MaxFrameSeconds));
            if (look != world.Input.PointerLook)
                Raylib.SetMouseCursor((look = world.Input.PointerLook) switch
                {
                    PointerLook.Text => MouseCursor.IBeam, PointerLook.Hand => MouseCursor.PointingHand, _ => MouseCursor.Default,
                });
            isOpen &= afterFrame?.Invoke() ?? true;
            if (frameRate != world.TargetFrameRate)
                Raylib.SetTargetFPS(frameRate = world.TargetFrameRate);
            // Shows the frame, and collects the input since the last one.
            Raylib.EndDrawing();
            var frame = Stopwatch.GetElapsedTime(now);
            if (frame > SlowestFrame)
                SlowestFrame = frame;
        }
        world.Drawing -= Show;
        world.QuitRequested -= Quit;
    }

    public void Dispose()
    {
        photographer?.Dispose();
        stages?.Dispose();
        canvas.Dispose();
        speakers.Dispose();
        Raylib.CloseWindow();
    }

    void Draw(World world, long frameStart)
    {
        if (stages == null || photographer == null || quality != world.Quality)
        {
            photographer?.Dispose();
            stages?.Dispose();
            stages = new(quality = world.Quality);
            photographer = new(stages, quality);
            world.Stage?.QueueUploads();
        }
        budget = new(frameStart, budget);
        stages.BeginFrame(budget);
        if (world is { IsStageCovered: true, Stage: not null })
            stages.Load(world.Stage);
        canvas.Draw(world.Screen, world.IsStageCovered ? null : world.Stage, stages, budget);
        photographer.Advance(world.Photos, budget);
        photographer.EndFrame();
        stages.EndFrame();
    }
}
