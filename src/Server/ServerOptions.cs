using System.Net;
using System.Security.Cryptography.X509Certificates;

namespace Quenvar.Lirra.Server;

/// <summary>The options of a server.</summary>
public sealed record ServerOptions
{
    public const string DefaultUpdateURL = "pages/about";

    /// <summary>Holds the store and the server's secrets.</summary>
    public required string Folder { get; init; }
    public string ContentFolder { get; init; } = ContentFiles.Folder;

    /// <summary>Makes the PNG of a picture that the content has no file for; returns null for an unknown name.</summary>
    public Func<string, byte[]?>? MakePicture { get; init; }

    /// <summary>The port of the HTTP host; 0 for any free one, as for the other ports.</summary>
    public int Port { get; init; }
    public int GamePort { get; init; }
    public int ChatPort { get; init; }

    /// <summary>UDP. Addresses of other regions that lead to this relay need a fixed one.</summary>
    public int RelayPort { get; init; }

    /// <summary>The address to listen on; <see cref="IPAddress.Any"/> lets other machines join.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>With its private key. The game, chat and HTTP connections then speak TLS, and nothing else.</summary>
    public X509Certificate2? Certificate { get; init; }

    /// <summary>Keeps games on the title screen, except those that followed a signed link.</summary>
    public MaintenanceInfo Maintenance { get; init; } = new();

    /// <summary>Tells every game to update, also those of this build.</summary>
    public bool ForcesUpdate { get; init; }

    /// <summary>The page that a game opens when it has to update.</summary>
    public string UpdateURL { get; init; } = DefaultUpdateURL;

    /// <summary>How many games are served at once.</summary>
    public int MaxGames { get; init; } = 1000;

    /// <summary>Whether the battle button always looks for a person first. Off for a single player, who would wait in vain.</summary>
    public bool PrefersPeople { get; init; }

    /// <summary>Addresses that lead to this relay, by their regions. Each player takes the closest.</summary>
    public Dictionary<string, string> Regions { get; init; } = [];

    /// <summary>
    /// A match between people whose rounds were shorter does not count. The strongest deck needs 12 seconds to beat the weakest. Tools and
    /// tests that hasten fights lower it.
    /// </summary>
    internal TimeSpan ShortestRound { get; init; } = TimeSpan.FromSeconds(8);

    /// <summary>The seed of all random draws, for runs that must be repeatable.</summary>
    public int? Seed { get; init; }

    /// <summary>Runs the clock ahead, on a copy of the players: they would carry times of another day into their own.</summary>
    public TimeSpan Shift { get; init; }

    /// <summary>The time at which the clock begins, for tools whose runs must not depend on the date.</summary>
    public DateTime? StartsAt { get; init; }

    /// <summary>For tests and checks: the clock stands at this time, no port is opened, and only the owner calls Answer and Tick.</summary>
    internal DateTime? StoppedAt { get; init; }
}
