using System.Net;
using System.Net.Sockets;

namespace Quenvar.Lirra.Server;

/// <summary>Limits the number of clients, in total and from each machine. Safe on every thread.</summary>
/// <param name="own">The limit for the server's own machine.</param>
sealed class Places(int total, int perGuest, int own = int.MaxValue)
{
    readonly Dictionary<IPAddress, int> taken = [];
    int count;

    /// <summary>
    /// The address by which a client is counted. With IPv6 each household has a whole network of them, which share the first eight bytes.
    /// </summary>
    public static IPAddress GetNetwork(IPAddress client) =>
        client.IsIPv4MappedToIPv6 ? client.MapToIPv4()
        : client.AddressFamily == AddressFamily.InterNetwork || IPAddress.IsLoopback(client) ? client
        : new([.. client.GetAddressBytes()[..8], .. new byte[8]]);

    public bool TryTake(IPAddress address)
    {
        lock (taken)
        {
            var before = taken.GetValueOrDefault(address);
            if (count >= total || before >= (IPAddress.IsLoopback(address) ? own : perGuest))
                return false;
            taken[address] = before + 1;
            count++;
            return true;
        }
    }

    public void Release(IPAddress address)
    {
        lock (taken)
        {
            count--;
            if (--taken[address] == 0)
                taken.Remove(address);
        }
    }
}
