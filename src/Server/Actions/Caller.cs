using System.Net;

namespace Quenvar.Lirra.Server;

/// <summary>The client of one connection, and the way to send to him.</summary>
sealed class Caller(Action<byte[]> send)
{
    /// <summary>The client's machine.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>Null until somebody signs in.</summary>
    public string? PlayerID { get; set; }

    /// <summary>Called when the player signs out or the connection ends.</summary>
    public Action? Left { get; set; }

    public void Send(byte[] line) => send(line);
}
