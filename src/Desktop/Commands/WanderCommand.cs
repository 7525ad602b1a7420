using Quenvar.Engine;
using Quenvar.Lirra.Showcase;
using Quenvar.Paint;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra wander" plays at random without a window, until something fails.</summary>
static class WanderCommand
{
    static readonly Option<int?> stepsOption = Options.Number("--steps", "How many; 500 without it.", least: 1);
    static readonly Option<string> throughOption = Options.Text("--through", "A,B", "Presses these buttons wherever they are in reach.");
    static readonly Option<Life?> lifeOption = new("--life") { Description = "How far the player has come." };

    public static Command Command { get; } = new("wander", "Presses whatever can be pressed, without a window, until something breaks.")
    {
        stepsOption, Options.Seed, throughOption, lifeOption, Options.Shift,
    };

    public static int Run(ParseResult arguments)
    {
        if (!Display.CanPaint())
            return 1;
        var seed = arguments.GetValue(Options.Seed) ?? Random.Shared.Next(100_000);
        var life = arguments.GetValue(lifeOption) ?? (seed % 2 == 0 ? Life.Rich : Life.InClan);
        using var sandbox = new Sandbox();
        using var server = Sandbox.StartServer(sandbox.Folder, seed);
        if (arguments.GetValue(Options.Shift) is { } shift)
            server.Clock.Shift = shift;
        else
            WandererScenes.ChooseStart(server, seed);
        using var session = sandbox.CreateSession(server.RemoteConfigURL);
        // For a machine with one processor the game builds the simplest figures.
        using var world = new World(session) { Device = new() { ProcessorCount = 1 } };
        world.Screen.Painter = new Painter(ContentFiles.Folder);
        var player = server.AddPlayer(life, player => WandererScenes.Set(server, player, seed));
        using var wanderer = new Wanderer(world, server, player, seed) { Way = arguments.GetValue(throughOption)?.Split(',') ?? [] };

        var problem = wanderer.Wander(arguments.GetValue(stepsOption) ?? 500);
        if (problem != null)
            Console.Error.WriteLine($"The last presses:\n  {string.Join("\n  ", wanderer.LastPresses)}\n{problem}");
        Console.WriteLine($"Seed {seed}, {life}, {wanderer.Steps} steps.");
        Console.WriteLine($"{wanderer.Seen.Count} of {Wanderer.Dialogs.Count} dialogs seen. The others: "
            + string.Join(", ", Wanderer.Dialogs.Except(wanderer.Seen).Select(dialog => dialog.Name).Order()));
        return problem == null ? 0 : 1;
    }
}
