using System.Data.Common;
using System.Net;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Quenvar.Backend;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra server" serves the players of a network until it receives a signal to end.</summary>
static class ServerCommand
{
    /// <summary>The file in the server's folder with the public part of the certificate, for the players' option --trust.</summary>
    public const string CertificateFile = "server.crt";

    const string PasswordVariable = "LIRRA_CERTIFICATE_PASSWORD";

    /// <summary>By default the game, the chat and the relay use the ports after <see cref="port"/>.</summary>
    const int FollowingPorts = 3;

    static readonly Option<int?> port =
        Port("--port", $"The TCP port that players name; {LocalServer.DefaultPort} without it.", FollowingPorts);
    static readonly Option<int?> gamePort = Port("--game-port", "The TCP port of the game connection; the next one without it.");
    static readonly Option<int?> chatPort = Port("--chat-port", "The TCP port of the chat; the one after that without it.");
    static readonly Option<int?> relayPort = Port("--relay-port", "The UDP port of the relay; the one after that without it.");

    static readonly Option<IPAddress?> listen = Options.Parsed("--listen", "ADDRESS",
        "Binds this address alone; :: stands for all, of IPv4 and IPv6. Without it, all of IPv4.",
        text => IPAddress.TryParse(text, out var address) ? address : null);

    static readonly Option<string> regions =
        Options.Text("--regions", "eu=HOST:PORT,...", "Addresses that lead to the relay; each player takes the closest.");

    static readonly Option<string> certificate =
        Options.Text("--certificate", "FILE", $"Encrypts the connections. A PKCS#12 file; its password is read from {PasswordVariable}.");

    static readonly Option<string> maintenance = new("--maintenance")
    {
        HelpName = "MESSAGE", Arity = ArgumentArity.ZeroOrOne,
        Description = "Keeps games at their title, with this message or the usual one. A link of sign-link lets one in.",
    };

    static readonly Option<bool> forceUpdate = Options.Switch("--force-update", "Tells every game to update, also those of this build.");
    static readonly Option<string> updateURL = Options.Text("--update-url", "URL", "Where a game is sent that has to update.");
    static readonly Option<string> ban =
        Options.Text("--ban", "ID,ID", "Bans these players until --unban names them. For a player's name it prints his ID.");
    static readonly Option<string> unban = Options.Text("--unban", "ID,ID", "Lets them play again.");
    static readonly Option<bool> feedback = Options.Switch("--feedback", "Only prints what players have said about the game.");

    public static Command Command { get; } = new("server", "Serves the players of a network; they join with --connect.")
    {
        Options.Folder, port, gamePort, chatPort, relayPort, listen, certificate, regions, Options.Shift,
        maintenance, forceUpdate, updateURL, ban, unban, feedback,
    };

    public static string GetFolder(ParseResult args) =>
        Path.GetFullPath(args.GetValue(Options.Folder) ?? Path.Combine(new Session().DataFolder, "server"));

    static Option<int?> Port(string name, string description, int following = 0) =>
        Options.Number(name, description, least: 1, most: IPEndPoint.MaxPort - following);

    /// <summary>The name under which players reach the server: the machine's name if it listens on all addresses.</summary>
    static string GetName(IPAddress? bound) => LocalServer.GetHost(bound ?? IPAddress.Any, Environment.MachineName);

    public static int Run(ParseResult args)
    {
        var folder = GetFolder(args);
        if (args.GetValue(feedback))
            return PrintFeedback(folder);
        using var log = new LogFile(folder, Console.Error);
        if (!Display.HasFontconfig)
            EngineLog.Warning("The players will see no pictures, because fontconfig is missing here. On Debian, install libfontconfig1.");
        using var server = Start(args, folder);
        if (server == null || !SetBans(server, args.GetValue(ban), true) || !SetBans(server, args.GetValue(unban), false))
            return 1;
        server.TellOfCopy(folder);
        Console.WriteLine($"Players join with this machine's name or IP address: lirra --connect {GetName(args.GetValue(listen))}"
            + (server.Port == LocalServer.DefaultPort ? "" : $":{server.Port}")
            + (args.GetValue(certificate) == null ? "" : $" --trust {CertificateFile}\nGive them that file; it lies in {folder}."));

        using var ended = new ManualResetEventSlim();
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        ended.Wait();
        return 0;

        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            ended.Set();
        }
    }

    static int PrintFeedback(string folder)
    {
        var all = Feedback.ReadAll(folder);
        foreach (var feedback in all)
            Console.WriteLine(feedback.ToLine());
        if (all.Count == 0)
            Console.WriteLine($"There is no feedback in {folder}.");
        return 0;
    }

    static bool SetBans(LocalServer server, string? playerIDs, bool isBan)
    {
        var unknown = Split(playerIDs).Where(id => !server.SetBan(id, isBan)).ToList();
        foreach (var id in unknown)
        {
            Console.Error.WriteLine($"There is no player with the ID {id}.");
            foreach (var player in server.FindPeople(name: id))
                Console.Error.WriteLine($"{player.PlayerName}, level {player.PlayerLevel}, has the ID {player.PlayerId}");
        }
        return unknown.Count == 0;
    }

    static string[] Split(string? list) =>
        (list ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    static LocalServer? Start(ParseResult args, string folder)
    {
        try
        {
            if (LocalServer.TryStart(ReadOptions(args, folder)) is { } server)
                return server;
            Console.Error.WriteLine($"The players in {folder} have a server already, at {LocalServer.FindRunning(folder)}\n"
                + "If that is the one of your open game, nobody else reaches it. Close the game, start the server, and then play.");
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or DbException)
        {
            Console.Error.WriteLine($"No server can begin here. {failure.Message}");
        }
        catch (CryptographicException failure)
        {
            Console.Error.WriteLine($"The certificate cannot be used: {failure.Message}");
        }
        return null;
    }

    static ServerOptions ReadOptions(ParseResult args, string folder) => new()
    {
        Folder = folder, Port = GetPort(args), GamePort = args.GetValue(gamePort) ?? GetPort(args) + 1,
        ChatPort = args.GetValue(chatPort) ?? GetPort(args) + 2, RelayPort = args.GetValue(relayPort) ?? GetPort(args) + FollowingPorts,
        Address = args.GetValue(listen) ?? IPAddress.Any, PrefersPeople = true, MakePicture = Posters.PosterBook.In(folder).Find,
        Regions = Split(args.GetValue(regions)).Select(region => region.Split('=', 2)).DistinctBy(region => region[0])
            .ToDictionary(region => region[0], region => region[^1]),
        Certificate = args.GetValue(certificate) is { } file ? LoadCertificate(file, folder) : null,
        Maintenance = new()
        {
            IsMaintenance = args.GetResult(maintenance) != null,
            Messages = new Dictionary<string, string> { [MaintenanceInfo.AnyLanguage] = args.GetValue(maintenance) ?? "" },
        },
        ForcesUpdate = args.GetValue(forceUpdate), UpdateURL = args.GetValue(updateURL) ?? ServerOptions.DefaultUpdateURL,
        Shift = args.GetShift(),
    };

    static int GetPort(ParseResult args) => args.GetValue(port) ?? LocalServer.DefaultPort;

    static X509Certificate2 LoadCertificate(string file, string folder)
    {
        var all = SSLCertificate.LoadPFXFromFileSystem(Path.GetFullPath(file), Environment.GetEnvironmentVariable(PasswordVariable));
        var own = all.Certificates.FirstOrDefault(one => one.HasPrivateKey) ?? throw new CryptographicException("It has no private key.");
        FileWrapper.Save(Path.Combine(folder, CertificateFile), own.ExportCertificatePem());
        return own;
    }
}
