using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Quenvar.Backend;

/// <summary>
/// Connects to the address of a host that answers. A name may have several, and a router may silently drop all packets to one of them.
/// </summary>
static class HostConnector
{
    /// <summary>IPv4 comes first. Each further address is tried this much later, unless one has answered by then.</summary>
    static readonly TimeSpan headStart = TimeSpan.FromMilliseconds(250);

    /// <summary>The address at which each host has answered last.</summary>
    static readonly ConcurrentDictionary<string, IPAddress> reached = [];

    public static async Task<NetworkStream> Connect(string host, int port, CancellationToken stop)
    {
        using var found = CancellationTokenSource.CreateLinkedTokenSource(stop);
        Task<Socket>[] attempts = [.. (await Dns.GetHostAddressesAsync(host, stop)).OrderBy(address => address.AddressFamily)
            .Select((address, index) => Connect(new(address, port), index * headStart, found.Token))];
        Socket? first = null;
        await foreach (var attempt in Task.WhenEach(attempts))
            if (attempt.IsCompletedSuccessfully)
            {
                found.Cancel();
                // Two may connect at the same moment.
                if (first != null)
                    attempt.Result.Dispose();
                first ??= attempt.Result;
            }
        // Without any success this throws the first failure.
        first ??= (await Task.WhenAll(attempts))[0];
        if (first.RemoteEndPoint is IPEndPoint answering)
            reached[host] = answering.Address;
        return new(first, ownsSocket: true);
    }

    static async Task<Socket> Connect(IPEndPoint address, TimeSpan delay, CancellationToken stop)
    {
        await Task.Delay(delay, stop);
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(address, stop);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>For UDP, where nothing tells that an address is dead: the one that has answered over TCP, or else the first.</summary>
    public static async Task<IPAddress> FindAddress(string host) =>
        reached.GetValueOrDefault(host) ?? (await Dns.GetHostAddressesAsync(host)).OrderBy(address => address.AddressFamily).First();
}
