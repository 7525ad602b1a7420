using Quenvar.Lirra.Desktop;

// The program's commands; "lirra" alone plays.
var commands = new Dictionary<string, Func<Arguments, int>>
{
    ["check"] = CheckCommand.Run,
    ["play"] = PlayCommand.Run,
    ["gallery"] = GalleryCommand.Run,
    ["fight"] = FightCommand.Run,
    ["tour"] = TourCommand.Run,
    ["server"] = ServerCommand.Run,
};

EngineLog.MessageReceived += (message, stack, type) =>
{
    if (type != EngineLogType.Log)
        Console.Error.WriteLine($"{type}: {message}\n{stack}".TrimEnd());
};

if (commands.TryGetValue(args.FirstOrDefault("play"), out var command))
    return command(new([.. args.Skip(1)]));

Console.Error.WriteLine($"Unknown command. There are: {string.Join(", ", commands.Keys)}");
return 2;
