using System.Net.NetworkInformation;

namespace Quenvar.Backend;

/// <summary>Measures the round trip to a host.</summary>
public static class Ping
{
    const int pingAttempts = 4;
    const int TimeoutMS = 1000;

    /// <summary>
    /// The average of a few round trips in milliseconds; <see cref="long.MaxValue"/> when none came back. Takes up to four seconds.
    /// </summary>
    public static long RunPing(string address)
    {
        var times = new List<long>();
        for (var i = 0; i < pingAttempts; i++)
            try
            {
                using var ping = new System.Net.NetworkInformation.Ping();
                if (ping.Send(address, TimeoutMS, new byte[32], new(ttl: 64, dontFragment: true)) is { Status: IPStatus.Success } reply)
                    times.Add(reply.RoundtripTime);
            }
            catch (Exception failure) when (failure is PingException or PlatformNotSupportedException)
            {
                QVLogger.Log(LogLevel.Error, LogChannel.Backend, $"{address} cannot be reached: {failure.Message}");
            }
        return times.Count > 0 ? times.Sum() / times.Count : long.MaxValue;
    }
}
