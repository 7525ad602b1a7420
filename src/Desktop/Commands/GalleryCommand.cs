using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Shows one marked component by itself; the arrow keys lead to the others.</summary>
static class GalleryCommand
{
    public static int Run(Arguments arguments)
    {
        var entries = Find();
        var wanted = arguments[0];
        var current = wanted == null ? 0 : entries.FindIndex(entry => entry.Name == wanted);
        if (current < 0)
        {
            Console.Error.WriteLine($"The gallery has no \"{wanted}\". It has: {string.Join(", ", entries.Select(entry => entry.Name))}");
            return 2;
        }
        using var window = GameWindow.Open(arguments.Size.Width, arguments.Size.Height);
        if (window == null)
            return 1;

        var step = 1;
        while (step != 0)
        {
            using var session = new Session();
            using var world = new World(session) { Quality = arguments.Quality };
            GameWindow.Title = $"Lirra gallery: {entries[current].Name}";
            using (world.Enter())
                world.Create(entries[current].Name).Add(entries[current].Type);
            step = Show(window, world, arguments);
            current = (current + step + entries.Count) % entries.Count;
        }
        return 0;
    }

    /// <summary>Returns how many entries to go on, or 0 to end.</summary>
    static int Show(GameWindow window, World world, Arguments arguments)
    {
        int frames = 0, step = 0, last = arguments.GetInt("frames", arguments.Has("shot") ? 10 : int.MaxValue);
        var start = 0L;
        window.Run(world, () =>
        {
            // The first frames load and compile; they say nothing about the speed.
            if (frames == Math.Min(5, last / 2))
                start = Stopwatch.GetTimestamp();
            step = Raylib.IsKeyPressed(KeyboardKey.Right) ? 1 : Raylib.IsKeyPressed(KeyboardKey.Left) ? -1 : 0;
            if (++frames < last)
                return step == 0;
            if (arguments["shot"] is { } file)
                GameWindow.Save(file);
            return false;
        });
        if (arguments.Has("frames"))
        {
            var speed = (frames - Math.Min(5, last / 2)) / Stopwatch.GetElapsedTime(start).TotalSeconds;
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{speed:0.0} fps"));
        }
        return step;
    }

    static List<(string Name, Type Type)> Find() =>
        [.. Assemblies().SelectMany(assembly => assembly.GetTypes())
            .Select(type => (type.GetCustomAttribute<GalleryEntryAttribute>()?.Name, type))
            .Where(entry => entry.Name != null).Select(entry => (entry.Name!, entry.type)).OrderBy(entry => entry.Item1, StringComparer.Ordinal)];

    /// <summary>Our own: the program, and what it stands on.</summary>
    static IEnumerable<Assembly> Assemblies()
    {
        var program = typeof(GalleryCommand).Assembly;
        return program.GetReferencedAssemblies().Where(name => name.Name!.StartsWith("Lirra.", StringComparison.Ordinal))
            .Select(Assembly.Load).Prepend(program);
    }
}
