using System.CommandLine.Parsing;
using System.Globalization;
using Quenvar.Lirra.Desktop;
using Quenvar.Lirra.Server;

NativeHeap.LimitGrowth();
// Numbers in files and requests must not depend on the language of the desktop; Arabic and Persian have their own minus sign.
CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;

var root = PlayCommand.Command;
root.SetAction(PlayCommand.Run);
Add(ServerCommand.Command, ServerCommand.Run);
Add(SignLinkCommand.Command, SignLinkCommand.Run);
Add(GalleryCommand.Command, Tool(GalleryCommand.Run));
Add(TourCommand.Command, Tool(TourCommand.Run));
Add(WanderCommand.Command, Tool(WanderCommand.Run));
Add(FightCommand.Command, Tool(FightCommand.Run));
Add(CheckCommand.Command, Tool(CheckCommand.Run));

var arguments = root.Parse(args is ["play", .. var rest] ? rest : args, new() { ResponseFileTokenReplacer = null });
if (arguments.Errors.Count > 0)
{
    foreach (var error in arguments.Errors)
        Console.Error.WriteLine(error.Message);
    var command = arguments.CommandResult.Command;
    Console.Error.WriteLine($"See: lirra {(command == root ? "" : command.Name + " ")}--help");
    return 2;
}
try
{
    // Each command handles signals itself.
    return arguments.Invoke(new() { EnableDefaultExceptionHandler = false, ProcessTerminationTimeout = null });
}
catch (NewerStoreException refusal)
{
    Console.Error.WriteLine(refusal.Message);
    return 1;
}

void Add(Command command, Func<ParseResult, int> run)
{
    command.SetAction(run);
    command.Validators.Add(result =>
    {
        if (result.Parent is CommandResult outer && outer.Children.Any(other => other is OptionResult { Implicit: false }))
            result.AddError("The command comes first, and its options behind it.");
    });
    root.Add(command);
}

// A tool prints its log, and fails if that contains an error, even if it returns 0.
static Func<ParseResult, int> Tool(Func<ParseResult, int> run) => arguments =>
{
    EngineLog.MessageReceived += (message, stack, type) =>
    {
        if (type != EngineLogType.Log)
            Console.Error.WriteLine($"{type}: {message}\n{stack}".TrimEnd());
    };
    using var faults = new FaultLog();
    var code = run(arguments);
    return code == 0 && !faults.IsEmpty ? 1 : code;
};
