using System.Diagnostics;
using Quenvar.Backend;
using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Lirra.Showcase;
using Quenvar.Lirra.Sound;
using Quenvar.Lirra.Startup;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra tour" plays each <see cref="Journey"/>, and logs an error when a step is not reached.</summary>
sealed class TourCommand(ParseResult arguments, GameWindow window, string folder)
{
    static readonly Argument<string> folderArgument = Options.Words<string>("DIR", "Gets the pictures.", ArgumentArity.ExactlyOne);

    public static Command Command { get; } = new("tour", "Plays each journey through the game and leaves a picture of each station.")
    {
        folderArgument, Options.Only, Options.Part, Options.Quality, Options.Size, Options.Language, Options.Shift, Options.Folder,
    };

    static readonly TimeSpan timeout = TimeSpan.FromSeconds(120);

    /// <summary>The time before a picture in which dialogs slide in and numbers count up.</summary>
    const float SettlingSeconds = 1;

    /// <summary>The maximum seconds of game time per frame: on a busy machine the game runs slower, so that no screen is missed.</summary>
    const float MaxFrameSeconds = .125f;

    public static int Run(ParseResult arguments)
    {
        Journey[] all = [.. OwnTypes.All.Where(type => type.IsSubclassOf(typeof(Journey)) && !type.IsAbstract)
            .Select(Create)
            .OrderBy(journey => journey.PlayerLife).ThenBy(journey => journey.Name)];
        var journeys = arguments.Choose(all, journey => journey.Name);
        if (journeys == null)
        {
            var names = string.Join(", ", all.Select(journey => journey.Name));
            Console.Error.WriteLine($"The tour has no such journey. It has: {names}");
            return 2;
        }
        SoundLibrary.ReadAhead();
        using var window = arguments.OpenWindow();
        if (window == null)
            return 1;
        window.IsInteractive = false;
        var tour = new TourCommand(arguments, window, arguments.GetRequiredValue(folderArgument));
        // Those in the list stay in memory to the end, and would keep their servers and games there: each is played as a new one.
        foreach (var journey in journeys)
            tour.Play(Create(journey.GetType()));
        return 0;

        static Journey Create(Type type) => (Journey)Activator.CreateInstance(type)!;
    }

    void Play(Journey journey)
    {
        var start = Stopwatch.GetTimestamp();
        using var sandbox = new Sandbox(journey.PlayerLife == null ? arguments.GetValue(Options.Folder) : null);
        using var server = journey.Server = Sandbox.StartServer(sandbox.Folder);
        server.Clock.Shift = arguments.GetShift();
        using var session = sandbox.CreateSession(server.RemoteConfigURL);
        using var world = window.CreateWorld(session);
        using var scope = world.Enter();
        if (journey.PlayerLife is { } life)
            server.AddPlayer(life, journey.Prepare).Write();
        Looks.Choose(arguments);
        GameScenes.Play(world, journey.HasTools ? new(sandbox.Folder) : null);
        SafeInvoke.Invoke(() =>
        {
            foreach (var (index, step) in journey.Steps.Index())
            {
                if (!Take(step, world, journey, start))
                    return;
                // Unless the journey is about the start, its first step only waits for that.
                if (index == 0 && journey.PlayerLife != null)
                    window.SlowestFrame = default;
            }
        });
    }

    bool Take(Step step, World world, Journey journey, long journeyStart)
    {
        var (start, isDone, completeFrames, slowest) = (Stopwatch.GetTimestamp(), false, 0, TimeSpan.Zero);
        var (settled, waited) = (world.Clock.UnscaledTime + SettlingSeconds, TimeSpan.Zero);
        window.MaxFrameSeconds = MaxFrameSeconds;
        window.Run(world, () =>
        {
            waited = Stopwatch.GetElapsedTime(start);
            // Results of one frame only show in the next ones.
            completeFrames = window.IsComplete && world.IsComplete ? completeFrames + 1 : 0;
            var isSettled = world.Clock.UnscaledTime >= settled;
            // While figures and pictures are still loading, the clock almost stops.
            if (step.Picture != null && isSettled)
                window.MaxFrameSeconds = completeFrames == 0 ? .001f : MaxFrameSeconds;
            isDone = step.IsDone() && (step.Picture == null || isSettled && completeFrames > 3 && ShowsSomething());
            if (!isDone && waited < timeout)
                return true;
            if (!isDone)
                Looks.SavePicture(world, Path.Combine(folder, $"{journey.Name}-missed.png"));
            else if (step.Picture != null)
            {
                slowest = window.SlowestFrame;
                Looks.SavePicture(world, Path.Combine(folder, $"{step.Picture}.png"));
            }
            return false;
        });
        if (!isDone)
            EngineLog.Write(EngineLogType.Error, $"The journey {journey.Name} waited in vain for {step.Goal}, "
                + $"with {DialogManager.Instance.GetTopDialog()?.GetType().Name ?? "no dialog"} on top.", "");
        else if (step.Picture != null)
        {
            Console.WriteLine($"{step.Picture}, {Stopwatch.GetElapsedTime(journeyStart, start).TotalSeconds:0.0} s into {journey.Name}, "
                + $"slowest frame {slowest.TotalMilliseconds:0} ms");
            window.SlowestFrame = default;
            // The game's clock has lagged behind, and an upload is refused if its time is wrong by a minute.
            BackendService.Instance.TimeManager.UpdateServerTime(journey.Server.Clock.Milliseconds);
        }
        return isDone;
    }

    /// <summary>False for an empty picture: on a busy machine a screen may already be fading out when it is complete.</summary>
    static bool ShowsSomething()
    {
        using var picture = new Snapshot();
        return picture.HasContent;
    }
}
