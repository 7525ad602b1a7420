using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Lirra.Showcase;
using Quenvar.Localization;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Shows marked components by themselves: one by name, or a list to choose from. Escape leads back to the list,
/// the arrow keys to the neighbours.
/// </summary>
sealed class GalleryCommand(Arguments arguments, GameWindow window, SortedDictionary<string, Type> entries)
{
    const string List = "";

    /// <summary>On a busy machine one frame can take all the time for settling.</summary>
    const int SettlingFrames = 3;

    static readonly TimeSpan settling = TimeSpan.FromSeconds(.6), patience = TimeSpan.FromSeconds(30);

    public static int Run(Arguments arguments)
    {
        var entries = Find();
        var current = arguments[0] ?? List;
        if (current != List && !entries.ContainsKey(current))
        {
            Console.Error.WriteLine($"The gallery has no \"{current}\". It has: {string.Join(", ", entries.Keys)}");
            return 2;
        }
        using var window = GameWindow.Open(arguments.Size.Width, arguments.Size.Height);
        if (window == null)
            return 1;

        var gallery = new GalleryCommand(arguments, window, entries);
        if (current == List && arguments["shot"] is { } folder)
            foreach (var name in entries.Keys)
                gallery.Show(name, Path.Combine(folder, name + ".png"));
        else
            for (var next = current; next != null;)
                next = gallery.Show(next, arguments["shot"]);
        return 0;
    }

    /// <summary>Returns what the player wants to see next, or null when he closes the window.</summary>
    string? Show(string name, string? shot)
    {
        // What is chosen or agreed to here is not the player's word.
        using var session = new Session { DataFolder = Path.Combine(new Session().DataFolder, "gallery") };
        using var world = window.CreateWorld(session);
        world.Quality = arguments.Quality;
        GameWindow.Title = $"Lirra gallery {name}".TrimEnd();

        string? next = null;
        using (world.Enter())
        {
            var language = arguments["language"] ?? "en";
            Check.That(LocalizationManager.Instance.Try(language), $"There is no language {language}.");
            LocalizationManager.Instance.ShowIn(world);
            if (name == List)
            {
                var index = world.Create("Gallery").Add<GalleryIndex>();
                index.Show(entries.Keys);
                index.Chosen += chosen => next = chosen;
            }
            else
                (world.Create(name).Add(entries[name]) as IGalleryChoice)?.Choose(name == arguments[0] ? [.. arguments.Rest.Skip(1)] : []);
        }
        world.Input.BackPressed += () => next = List;
        world.Input.KeyPressed += key => next = key is Key.Left or Key.Right ? Neighbour(name, key == Key.Right ? 1 : -1) : next;

        var last = arguments.GetInt("frames", shot != null ? 1 : int.MaxValue);
        var frames = new List<long>();
        var (opened, finished, stillFrames) = (Stopwatch.GetTimestamp(), Stopwatch.GetTimestamp(), 0);
        window.Run(world, () =>
        {
            frames.Add(Stopwatch.GetTimestamp());
            stillFrames = world.IsComplete && window.IsComplete && !IsTransitionRunning(world) ? stillFrames + 1 : 0;
            if (stillFrames == 0)
                finished = frames[^1];
            // A picture shows the thing as it is meant: made, painted, and no longer sliding in.
            var isMade = stillFrames > SettlingFrames && Stopwatch.GetElapsedTime(finished) > settling || Stopwatch.GetElapsedTime(opened) > patience;
            if (frames.Count < last || shot != null && !isMade)
                return next == null;
            if (shot != null)
            {
                using var picture = new Snapshot();
                picture.Save(shot);
                TellCutOffTexts(world, name);
            }
            return false;
        });
        if (arguments.Has("frames") && frames.Count > 3)
            Console.WriteLine(Speed(frames));
        return next;
    }

    static bool IsTransitionRunning(World world)
    {
        using var scope = world.Enter();
        return DialogManager.IsTransitionRunning;
    }

    /// <summary>A lost end of a word is easily overlooked in a picture.</summary>
    public static void TellCutOffTexts(World world, string picture)
    {
        using var scope = world.Enter();
        foreach (var label in world.Screen.CutOffLabels)
            Console.WriteLine($"{picture} has no room for \"{label.Text}\" in {label.Object.Path}");
    }

    /// <summary>The first half builds, loads and compiles; how fast a thing runs shows in the second.</summary>
    static string Speed(List<long> frames)
    {
        var half = frames.Skip(frames.Count / 2).ToArray();
        var slowest = half.Zip(half.Skip(1), Stopwatch.GetElapsedTime).Max();
        var speed = (half.Length - 1) / Stopwatch.GetElapsedTime(half[0], half[^1]).TotalSeconds;
        return string.Create(CultureInfo.InvariantCulture,
            $"{speed:0.0} fps, slowest frame {slowest.TotalMilliseconds:0} ms, {Environment.WorkingSet >> 20} MB");
    }

    string Neighbour(string name, int step)
    {
        var names = entries.Keys.ToList();
        return names[(names.IndexOf(name) + step + names.Count) % names.Count];
    }

    /// <summary>The marked components of all our projects.</summary>
    static SortedDictionary<string, Type> Find()
    {
        var marked = from type in OwnTypes.All
                     let mark = type.GetCustomAttribute<GalleryEntryAttribute>()
                     where mark != null
                     select KeyValuePair.Create(mark.Name, type);
        return new(marked.ToDictionary(), StringComparer.Ordinal);
    }
}
