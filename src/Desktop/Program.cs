// The program's commands; "lirra" alone plays.
var commands = new Dictionary<string, Func<string[], int>>
{
};

if (commands.TryGetValue(args.FirstOrDefault("play"), out var command))
    return command([.. args.Skip(1)]);

Console.Error.WriteLine($"Unknown command. There are: {string.Join(", ", commands.Keys)}");
return 2;
