using System.Diagnostics;
using System.Globalization;
using Quenvar.Engine;
using Quenvar.Lirra.Sound;
using Quenvar.Lirra.Startup;
using Quenvar.Localization;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Lirra.Desktop;

/// <summary>Walks the game's main road by itself and leaves a picture of each station; fails when one does not come.</summary>
static class TourCommand
{
    const double Patience = 60;

    // Dialogs slide in and numbers count up before a picture shows what they mean.
    const double Settling = 1.2;

    public static int Run(Arguments arguments)
    {
        var folder = arguments[0];
        if (folder == null)
        {
            Console.Error.WriteLine("Where shall the pictures go? lirra tour DIR");
            return 2;
        }
        // Without a folder the tour begins as a new player's first start.
        var home = arguments["folder"] ?? Directory.CreateTempSubdirectory("lirra-tour-").FullName;
        try
        {
            SoundLibrary.ReadAhead();
            var starting = PlayedServer.Start(arguments, home);
            using var window = GameWindow.Open(arguments.Size.Width, arguments.Size.Height);
            using var server = starting.GetAwaiter().GetResult();
            if (window == null)
                return 1;
            using var session = server.CreateSession();
            using var world = window.CreateWorld(session);
            using (world.Enter())
                if (arguments["language"] is { } language)
                    Check.That(LocalizationManager.Instance.Try(language), $"There is no language {language}.");
            return Walk(world, window, folder);
        }
        finally
        {
            if (!arguments.Has("folder"))
                Directory.Delete(home, true);
        }
    }

    static int Walk(World world, GameWindow window, string folder)
    {
        var guide = world.Create("Tour");
        guide.KeepOnLoad();
        var types = OwnTypes.All.Where(type => type.IsSubclassOf(typeof(TourStation)) && !type.IsAbstract);
        TourStation[] stations;
        using (world.Enter())
        {
            GameScenes.Play(world);
            stations = [.. types.Select(type => (TourStation)guide.Add(type)).OrderBy(station => station.Order)];
        }
        foreach (var station in stations)
        {
            using (world.Enter())
                if (!station.IsOnTheWay)
                    continue;
            var arrival = Reach(station, world, window);
            using var picture = new Snapshot();
            picture.Save(Path.Combine(folder, station.Picture + (arrival == null ? "-missed.png" : ".png")));
            if (arrival == null)
            {
                Console.Error.WriteLine($"The tour did not come to {station.Picture}.");
                return 1;
            }
            Console.WriteLine($"{station.Picture}, {arrival}");
            GalleryCommand.TellCutOffTexts(world, station.Picture);
        }
        return Check.That(stations.Length > 0, "The tour has no stations.") ? 0 : 1;
    }

    /// <summary>Says how long it took, or nothing when it was too long.</summary>
    static string? Reach(TourStation station, World world, GameWindow window)
    {
        var hasFailed = false;
        Routine walk;
        using (world.Enter())
            walk = station.StartRoutine(station.Walk(), failure => hasFailed = true);
        var (start, arrival, slowest) = (Stopwatch.GetTimestamp(), "", 0.0);
        var (arrivalTime, last) = (0L, start);
        bool HasArrived() => arrivalTime > 0 && Stopwatch.GetElapsedTime(arrivalTime).TotalSeconds > Settling && window.IsComplete && ShowsSomething();
        window.Run(world, () =>
        {
            slowest = Math.Max(slowest, Stopwatch.GetElapsedTime(last).TotalMilliseconds);
            last = Stopwatch.GetTimestamp();
            if (!walk.IsRunning && arrivalTime == 0)
            {
                arrivalTime = last;
                arrival = string.Create(CultureInfo.InvariantCulture, $"{(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.0} s after the start");
            }
            return !hasFailed && !HasArrived() && Stopwatch.GetElapsedTime(start).TotalSeconds < Patience;
        });
        return !hasFailed && HasArrived() ? string.Create(CultureInfo.InvariantCulture, $"{arrival}, slowest frame {slowest:0} ms") : null;
    }

    /// <summary>On a busy machine a station that passes by itself may be fading out when it is complete.</summary>
    static bool ShowsSomething()
    {
        using var picture = new Snapshot();
        return picture.HasContent;
    }
}
