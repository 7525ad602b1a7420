using Quenvar.Json;
using Quenvar.QVConfig;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra sign-link" signs a link that lets a tester into a server under maintenance.</summary>
static class SignLinkCommand
{
    public static Command Command { get; } = new("sign-link",
        "Prints a link with which a game gets in during the maintenance of this folder's server.")
    {
        Options.Folder,
    };

    public static int Run(ParseResult args)
    {
        var config = new ConfigsModel { SkipMaintenance = true };
        Console.WriteLine(new LinkSigner(ServerCommand.GetFolder(args)).Sign(JsonText.Write(config)));
        return 0;
    }
}
