using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Shows marked components by themselves. The arrow keys lead from one to the next.</summary>
sealed class GalleryCommand(Arguments arguments, GameWindow window)
{
    // The first frames load and compile; they say nothing about the speed.
    const int WarmUp = 5;

    public static int Run(Arguments arguments)
    {
        var entries = Find();
        var first = arguments[0] == null ? 0 : entries.FindIndex(entry => entry.Name == arguments[0]);
        if (first < 0)
        {
            Console.Error.WriteLine($"The gallery has no \"{arguments[0]}\". It has: {string.Join(", ", entries.Select(entry => entry.Name))}");
            return 2;
        }
        using var window = GameWindow.Open(arguments.Size.Width, arguments.Size.Height);
        if (window == null)
            return 1;

        var gallery = new GalleryCommand(arguments, window);
        if (arguments["shot"] is { } folder && arguments[0] == null)
            foreach (var (name, type) in entries)
                gallery.Show(name, type, Path.Combine(folder, name + ".png"));
        else
            for (int current = first, step = 1; step != 0; current = (current + step + entries.Count) % entries.Count)
                step = gallery.Show(entries[current].Name, entries[current].Type, arguments["shot"]);
        return 0;
    }

    /// <summary>Returns how many entries the player wants to go on, or 0 to end.</summary>
    int Show(string name, Type type, string? shot)
    {
        using var session = new Session();
        using var world = new World(session) { Quality = arguments.Quality };
        GameWindow.Title = $"Lirra gallery: {name}";
        using (world.Enter())
            world.Create(name).Add(type);

        int frames = 0, step = 0, last = arguments.GetInt("frames", shot != null ? 10 : int.MaxValue);
        var start = 0L;
        window.Run(world, () =>
        {
            if (frames == WarmUp)
                start = Stopwatch.GetTimestamp();
            step = Raylib.IsKeyPressed(KeyboardKey.Right) ? 1 : Raylib.IsKeyPressed(KeyboardKey.Left) ? -1 : 0;
            if (++frames < last || shot != null && !window.IsComplete)
                return step == 0;
            if (shot != null)
            {
                using var picture = new Snapshot();
                picture.Save(shot);
            }
            return false;
        });
        if (arguments.Has("frames") && frames > WarmUp)
        {
            var speed = (frames - WarmUp) / Stopwatch.GetElapsedTime(start).TotalSeconds;
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{speed:0.0} fps"));
        }
        return step;
    }

    /// <summary>The marked components of all our projects.</summary>
    static List<(string Name, Type Type)> Find()
    {
        var program = typeof(GalleryCommand).Assembly;
        var assemblies = program.GetReferencedAssemblies().Where(name => name.Name!.StartsWith("Lirra.", StringComparison.Ordinal))
            .Select(Assembly.Load).Prepend(program);
        return [.. from assembly in assemblies
                   from type in assembly.GetTypes()
                   let mark = type.GetCustomAttribute<GalleryEntryAttribute>()
                   where mark != null
                   orderby mark.Name
                   select (mark.Name, type)];
    }
}
