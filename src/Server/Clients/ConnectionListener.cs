using System.Net;
using System.Net.Sockets;

namespace Quenvar.Lirra.Server;

/// <summary>Takes in clients on a port of its own; 0 is any free one.</summary>
sealed class ConnectionListener : IDisposable
{
    const int mostClients = 128;

    /// <summary>Nobody else's machine may take all the places.</summary>
    const int mostGuests = 32;

    readonly TcpListener listener;
    readonly Func<Socket, CancellationToken, Task> serve;

    /// <summary>Where those come from who are in.</summary>
    readonly List<IPAddress> clients = [];

    public ConnectionListener(bool isOpen, int port, Func<Socket, CancellationToken, Task> serve, CancellationToken stop)
    {
        this.serve = serve;
        listener = new(isOpen ? IPAddress.Any : IPAddress.Loopback, port);
        listener.Start();
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        _ = Listen(stop);
    }

    public int Port { get; }

    async Task Listen(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
            try
            {
                var socket = await listener.AcceptSocketAsync(stop);
                var address = (socket.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.None;
                if (TryAdmit(address))
                    _ = Serve(socket, address, stop);
                else
                    socket.Dispose();
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (SocketException failure)
            {
                // Out of handles, for example: those who are in go on, the next may have more luck.
                EngineLog.Warning($"A client could not connect: {failure.Message}");
                await Task.Delay(100, CancellationToken.None);
            }
    }

    bool TryAdmit(IPAddress address)
    {
        lock (clients)
        {
            if (clients.Count >= mostClients || !IPAddress.IsLoopback(address) && clients.Count(address.Equals) >= mostGuests)
                return false;
            clients.Add(address);
            return true;
        }
    }

    async Task Serve(Socket socket, IPAddress address, CancellationToken stop)
    {
        try
        {
            await Task.Yield();
            await serve(socket, stop);
        }
        catch (Exception failure)
        {
            // A server that closes cuts its clients off; that is no failure.
            if (!stop.IsCancellationRequested)
                EngineLog.Error($"A connection failed: {failure}");
            socket.Dispose();
        }
        finally
        {
            lock (clients)
                clients.Remove(address);
        }
    }

    public void Dispose() => listener.Dispose();
}
