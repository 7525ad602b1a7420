using System.Net.NetworkInformation;

namespace Quenvar.Tests;

/// <summary>
/// Ports for servers that have to be where others expect them, also after a restart. They lie below those that the system hands
/// out, so no other server or client gets one meanwhile.
/// </summary>
static class TestPorts
{
    static int last = Random.Shared.Next(10_000, 30_000);

    public static int Next()
    {
        var network = IPGlobalProperties.GetIPGlobalProperties();
        var taken = network.GetActiveTcpListeners().Concat(network.GetActiveUdpListeners()).Select(listener => listener.Port).ToHashSet();
        int port;
        do
            port = Interlocked.Increment(ref last);
        while (taken.Contains(port));
        return port;
    }
}
