using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using Quenvar.Relay;

namespace Quenvar.Backend;

/// <summary>
/// Measures the round trip to a relay by connecting to it. An ICMP echo would need a right or a program that an ordinary user may lack.
/// </summary>
public static class Ping
{
    const int PingAttempts = 4;

    static readonly TimeSpan timeout = TimeSpan.FromSeconds(1);

    /// <summary>
    /// The average of a few round trips in milliseconds; <see cref="long.MaxValue"/> when none came back. Takes up to four seconds.
    /// </summary>
    public static long RunPing(string host, int port)
    {
        try
        {
            var relay = new IPEndPoint(HostConnector.FindAddress(host).GetAwaiter().GetResult(), port);
            long[] times = [.. Enumerable.Range(0, PingAttempts).Select(_ => Measure(relay)).OfType<long>()];
            return times.Length > 0 ? times.Sum() / times.Length : long.MaxValue;
        }
        catch (SocketException failure)
        {
            EngineLog.Warning($"{host} cannot be reached: {failure.Message}");
            return long.MaxValue;
        }
    }

    /// <summary>The relay accepts a client with its first reply. Null when that does not come in time.</summary>
    static long? Measure(IPEndPoint relay)
    {
        var net = new NetManager(new EventBasedNetListener());
        net.StartInManualMode(0);
        try
        {
            var start = Stopwatch.GetTimestamp();
            var peer = net.Connect(relay, RelayProtocol.Version);
            while (Stopwatch.GetElapsedTime(start) is var elapsed && elapsed < timeout)
            {
                net.PollEvents();
                if (peer.ConnectionState == ConnectionState.Connected)
                    return (long)elapsed.TotalMilliseconds;
                Thread.Sleep(1);
            }
            return null;
        }
        finally
        {
            // This also frees the place at the relay.
            net.Stop();
        }
    }
}
