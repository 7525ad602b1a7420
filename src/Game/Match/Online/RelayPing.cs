using System.Net;
using Quenvar.Collections;

namespace Quenvar.Lirra.Match;

/// <summary>Judges the connection to the relay before a match.</summary>
public static class RelayPing
{
    /// <summary>Longer than all attempts of a ping, for a name that takes long to resolve.</summary>
    const double Timeout = 5;

    /// <param name="callback">Whether to go on: never over a weak connection, and over a middling one as the player decides.</param>
    public static void StartPingRelayServers(this BattleController controller, Action<bool> callback)
    {
        var relay = OnlineMatch.Settings;
        if (!relay.UseBestRegion && IPAddress.TryParse(relay.Address, out var address) && IPAddress.IsLoopback(address))
            callback(true);
        else
            controller.StartRoutine(PingRelay(controller.Relay, callback));
    }

    static IEnumerator PingRelay(OnlineMatch match, Action<bool> callback)
    {
        long? time = null;
        yield return LoadingOverlay.During(PingBestRegion(match, measured => time = measured));
        var live = GameData.Current.GameConfigLive;
        // Without a reply the search goes on: it ends with an opponent played by the computer.
        if (time == null || time < live.QuiteWeakConnectionQualityThreshold)
            callback(true);
        else if (time < live.WeakConnectionQualityThreshold)
            LirraDialogHelper.ShowQuiteWeakConnectionPopup(callback);
        else
            LirraDialogHelper.ShowWeakConnectionPopup(callback);
    }

    /// <param name="measured">Called with the round trip in milliseconds, unless no reply came.</param>
    static IEnumerator PingBestRegion(OnlineMatch match, Action<long> measured)
    {
        var region = "";
        yield return match.FindRegion(found => region = found);
        var (host, port) = OnlineMatch.Settings.GetAddress(region);
        var ping = new Future<long>(() => Ping.RunPing(host, port));
        var end = match.Clock.RealTime + Timeout;
        yield return Wait.Until(() => ping.IsDone || match.Clock.RealTime > end);
        if (ping is { IsDone: true, Value: < long.MaxValue and var time })
            measured(time);
    }
}
