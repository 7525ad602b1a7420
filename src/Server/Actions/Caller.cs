using System.Net;

namespace Quenvar.Lirra.Server;

/// <summary>Who speaks on one connection, and the way back to him.</summary>
sealed class Caller(Action<byte[]> send)
{
    /// <summary>The client's machine.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>Null until somebody signs in.</summary>
    public string? PlayerID { get; set; }

    /// <summary>What to do when his connection ends; nothing most of the time.</summary>
    public Action? Left { get; set; }

    public void Send(byte[] line) => send(line);
}
