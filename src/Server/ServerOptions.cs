using System.Net;
using System.Security.Cryptography.X509Certificates;

namespace Quenvar.Lirra.Server;

/// <summary>What a server needs to know to start.</summary>
public sealed record ServerOptions
{
    public const string DefaultUpdateURL = "pages/about";

    /// <summary>Holds the store and the server's secrets.</summary>
    public required string Folder { get; init; }
    public string ContentFolder { get; init; } = ContentFiles.Folder;

    /// <summary>Makes the PNG of a picture that the content has no file for; returns null for an unknown name.</summary>
    public Func<string, byte[]?>? MakePicture { get; init; }

    /// <summary>Where it hands out its configuration; 0 takes any free port, as the others always do.</summary>
    public int Port { get; init; }

    /// <summary>Where it listens; <see cref="IPAddress.Any"/> lets other machines join.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>With its private key. The game, chat and HTTP connections then speak TLS, and nothing else.</summary>
    public X509Certificate2? Certificate { get; init; }

    /// <summary>Keeps games at their title, except those that followed a signed link.</summary>
    public MaintenanceInfo Maintenance { get; init; } = new();

    /// <summary>Tells every game to update, also those of this build.</summary>
    public bool ForcesUpdate { get; init; }

    /// <summary>The page to which a game is sent that has to update.</summary>
    public string UpdateURL { get; init; } = DefaultUpdateURL;

    /// <summary>How many games are served at once.</summary>
    public int MostGames { get; init; } = 1000;

    /// <summary>Whether the battle button always looks for a person first. Who plays alone would only wait for nobody.</summary>
    public bool PrefersPeople { get; init; }

    /// <summary>0 takes any free port. Whoever leads players of other regions here needs to know it.</summary>
    public int RelayPort { get; init; }

    /// <summary>Addresses that lead to this relay, by their regions. Each player takes the closest.</summary>
    public Dictionary<string, string> Regions { get; init; } = [];

    /// <summary>Makes all draws repeat from run to run.</summary>
    public int? Seed { get; init; }

    /// <summary>The time at which the clock begins, for tools whose runs must not depend on the date.</summary>
    public DateTime? StartsAt { get; init; }

    /// <summary>For tests and checks: the clock stands at this time, no port is opened, and only the owner calls Answer and Tick.</summary>
    internal DateTime? StoppedAt { get; init; }
}
