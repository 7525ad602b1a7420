using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Quenvar.Engine;
using Quenvar.Localization;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Shows marked components by themselves: one by name, or a list to choose from. Escape leads back to the list,
/// the arrow keys to the neighbours.
/// </summary>
sealed class GalleryCommand(Arguments arguments, GameWindow window, SortedDictionary<string, Type> entries)
{
    // The first frames load and compile; they say nothing about the speed.
    const int WarmUp = 5;
    const string List = "";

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
        using var session = new Session();
        using var world = window.CreateWorld(session);
        world.Quality = arguments.Quality;
        GameWindow.Title = $"Lirra gallery {name}".TrimEnd();

        string? next = null;
        using (world.Enter())
        {
            LocalizationManager.Instance.Init();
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

        int frames = 0, last = arguments.GetInt("frames", shot != null ? 10 : int.MaxValue);
        var (start, opened, patience) = (0L, Stopwatch.GetTimestamp(), TimeSpan.FromSeconds(20));
        window.Run(world, () =>
        {
            if (frames == WarmUp)
                start = Stopwatch.GetTimestamp();
            if (++frames < last || shot != null && !window.IsComplete)
                return next == null;
            if (shot != null)
            {
                using var picture = new Snapshot();
                // Some entries first build what they show, or let it slide in.
                if (!picture.HasContent && Stopwatch.GetElapsedTime(opened) < patience)
                {
                    last = frames + 10;
                    return true;
                }
                picture.Save(shot);
            }
            return false;
        });
        if (arguments.Has("frames") && frames > WarmUp)
        {
            var speed = (frames - WarmUp) / Stopwatch.GetElapsedTime(start).TotalSeconds;
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{speed:0.0} fps"));
        }
        return next;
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
