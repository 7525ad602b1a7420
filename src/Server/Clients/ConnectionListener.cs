using System.Net;
using System.Net.Sockets;

namespace Quenvar.Lirra.Server;

/// <summary>Takes in clients on a port of its own; 0 is any free one.</summary>
sealed class ConnectionListener : IDisposable
{
    const int mostClients = 128;

    readonly TcpListener listener;
    readonly Func<Socket, CancellationToken, Task> serve;
    int clients;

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
                if (Interlocked.Increment(ref clients) <= mostClients)
                    _ = Serve(socket, stop);
                else
                    Refuse(socket);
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

    async Task Serve(Socket socket, CancellationToken stop)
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
            Interlocked.Decrement(ref clients);
        }
    }

    void Refuse(Socket socket)
    {
        Interlocked.Decrement(ref clients);
        socket.Dispose();
    }

    public void Dispose() => listener.Dispose();
}
