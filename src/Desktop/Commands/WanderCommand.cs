using Quenvar.Engine;
using Quenvar.Lirra.Showcase;
using Quenvar.Paint;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// "lirra wander [--steps N] [--seed N] [--through BUTTON] [--life inclan]" plays without a window, at random, until something breaks.
/// With --through it always leaves the main menu by that button.
/// </summary>
static class WanderCommand
{
    public static int Run(Arguments arguments)
    {
        var seed = arguments.GetInt("seed", Random.Shared.Next(100_000));
        var life = Enum.TryParse<Life>(arguments["life"], ignoreCase: true, out var chosen)
            ? chosen : seed % 2 == 0 ? Life.Rich : Life.InClan;
        using var sandbox = new Sandbox();
        using var server = Sandbox.StartServer(sandbox.Folder, seed);
        server.Clock.Shift = arguments.Shift;
        using var session = sandbox.CreateSession(server.RemoteConfigURL);
        // The smallest machine has the lightest figures to build.
        using var world = new World(session) { Device = new() { ProcessorCount = 1 } };
        world.Screen.Painter = new Painter(ContentFiles.Folder);
        using var wanderer = new Wanderer(world, server, server.AddPlayer(life), seed) { Door = arguments["through"] };

        var problem = wanderer.Wander(arguments.GetInt("steps", 500));
        if (problem != null)
            Console.Error.WriteLine($"The last presses:\n  {string.Join("\n  ", wanderer.LastPresses)}\n{problem}");
        Console.WriteLine($"Seed {seed}, {life}, {wanderer.Steps} steps.");
        Console.WriteLine($"{wanderer.Seen.Count} of {Wanderer.Dialogs.Count} dialogs seen. The others: "
            + string.Join(", ", Wanderer.Dialogs.Except(wanderer.Seen).Select(dialog => dialog.Name).Order()));
        return problem == null ? 0 : 1;
    }
}
