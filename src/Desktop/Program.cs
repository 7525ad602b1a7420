using System.Globalization;
using Quenvar.Lirra.Desktop;
using Quenvar.Lirra.Server;

// Numbers in files and requests look the same on every desktop; an Arabic or Persian one writes its own minus.
CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;

// The program's commands; "lirra" alone plays.
var commands = new Dictionary<string, Func<Arguments, int>>
{
    ["check"] = Strict(CheckCommand.Run),
    ["play"] = PlayCommand.Run,
    ["gallery"] = Strict(GalleryCommand.Run),
    ["fight"] = Strict(FightCommand.Run),
    ["tour"] = Strict(TourCommand.Run),
    ["wander"] = Strict(WanderCommand.Run),
    ["server"] = ServerCommand.Run,
};

EngineLog.MessageReceived += (message, stack, type) =>
{
    if (type != EngineLogType.Log)
        Console.Error.WriteLine($"{type}: {message}\n{stack}".TrimEnd());
};

// Options alone play, and so does a link that somebody followed.
if (args is not [var name, ..] || name.StartsWith("--", StringComparison.Ordinal) || OpenedLinks.IsLink(name))
    return Run(PlayCommand.Run, args);
if (commands.TryGetValue(name, out var command))
    return Run(command, args[1..]);

Console.Error.WriteLine($"Unknown command. There are: {string.Join(", ", commands.Keys)}");
return 2;

static int Run(Func<Arguments, int> command, string[] args)
{
    try
    {
        return command(new(args));
    }
    catch (NewerStoreException refusal)
    {
        Console.Error.WriteLine(refusal.Message);
        return 1;
    }
}

// A tool fails when the log has a fault, however well it ends otherwise.
static Func<Arguments, int> Strict(Func<Arguments, int> run) => arguments =>
{
    using var faults = new FaultLog();
    var code = run(arguments);
    return code == 0 && !faults.IsEmpty ? 1 : code;
};
