using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;

namespace Quenvar.Lirra.Server;

/// <summary>How the clients of one port are served.</summary>
/// <param name="Serve">Serves one client until either side ends the connection.</param>
/// <param name="Full">Sent to a client when all places are taken.</param>
sealed record Protocol(Func<Stream, IPAddress, CancellationToken, Task> Serve, byte[] Full, int Places);

/// <summary>Accepts clients on a port; 0 for any free one.</summary>
sealed class ConnectionListener : IDisposable
{
    /// <summary>No other machine may take all the places.</summary>
    const int PlacesPerGuest = 64;

    /// <summary>How many clients can be refused with a message at the same time. Further connections are just closed.</summary>
    const int RefusalPlaces = 256, RefusalPlacesPerGuest = 8;

    static readonly TimeSpan handshakeTimeout = TimeSpan.FromSeconds(10);

    readonly TcpListener listener;
    readonly Protocol protocol;
    readonly SslStreamCertificateContext? certificate;
    readonly Places served, refused = new(RefusalPlaces, RefusalPlacesPerGuest);

    public ConnectionListener(ServerOptions options, int port, Protocol protocol, CancellationToken stop)
    {
        this.protocol = protocol;
        served = new(protocol.Places, PlacesPerGuest);
        certificate = options.Certificate == null ? null : SslStreamCertificateContext.Create(options.Certificate, null, offline: true);
        try
        {
            // TcpListener.Create also takes clients of IPv4.
            listener = options.Address.Equals(IPAddress.IPv6Any) ? TcpListener.Create(port) : new(options.Address, port);
            listener.Start();
        }
        catch (SocketException failure)
        {
            throw new IOException($"Port {port} of {options.Address} cannot be opened: {failure.Message}", failure);
        }
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        _ = Listen(stop);
    }

    public int Port { get; }

    /// <summary>Whether an exception only says that the client is gone, too slow, or does not speak the protocol.</summary>
    public static bool IsClientFault(Exception failure) =>
        failure is IOException or SocketException or OperationCanceledException or ObjectDisposedException or AuthenticationException;

    async Task Listen(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
            try
            {
                var socket = await listener.AcceptSocketAsync(stop);
                var address = Places.GetNetwork((socket.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.None);
                if (served.TryTake(address))
                    _ = Talk(socket, address, served, protocol.Serve, stop);
                else if (refused.TryTake(address))
                    _ = Talk(socket, address, refused, Refuse, stop);
                else
                    socket.Dispose();
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (SocketException failure)
            {
                // Too many open files, for example. Existing connections go on, and a later one may succeed.
                EngineLog.Warning($"A client could not connect: {failure.Message}");
                await Task.Delay(100, CancellationToken.None);
            }
    }

    async Task Talk(Socket socket, IPAddress from, Places places, Func<Stream, IPAddress, CancellationToken, Task> talk,
        CancellationToken stop)
    {
        try
        {
            await Task.Yield();
            socket.NoDelay = true;
            await using var stream = await Open(socket, stop);
            await talk(stream, from, stop);
        }
        catch (Exception failure)
        {
            if (!stop.IsCancellationRequested && !IsClientFault(failure))
                EngineLog.Error($"A connection failed: {failure}");
        }
        finally
        {
            socket.Dispose();
            places.Release(from);
        }
    }

    async Task<Stream> Open(Socket socket, CancellationToken stop)
    {
        var plain = new NetworkStream(socket, ownsSocket: true);
        if (certificate == null)
            return plain;
        var encrypted = new SslStream(plain);
        using var deadline = LineReader.CreateDeadline(handshakeTimeout, stop);
        await encrypted.AuthenticateAsServerAsync(new() { ServerCertificateContext = certificate }, deadline.Token);
        return encrypted;
    }

    async Task Refuse(Stream stream, IPAddress from, CancellationToken stop)
    {
        await LineReader.Write(stream, protocol.Full);
        // Closing with unread input would reset the connection, and the client might lose the refusal.
        using var deadline = LineReader.CreateDeadline(TimeSpan.FromSeconds(1), stop);
        await stream.CopyToAsync(Stream.Null, deadline.Token);
    }

    public void Dispose() => listener.Dispose();
}
