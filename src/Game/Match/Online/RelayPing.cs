using System.Net;
using Quenvar.Collections;

namespace Quenvar.Lirra.Match;

/// <summary>Judges the connection to the relay before a match.</summary>
public static class RelayPing
{
    const double Timeout = 2;

    /// <param name="callback">Whether to go on: never over a weak connection, and over a middling one as the player decides.</param>
    public static void StartPingRelayServers(this BattleController controller, Action<bool> callback)
    {
        var relay = OnlineMatch.Settings.Address;
        if (IPAddress.TryParse(relay, out var address) && IPAddress.IsLoopback(address))
            callback(true);
        else
            controller.StartRoutine(PingRelay(relay, controller.Clock, callback));
    }

    static IEnumerator PingRelay(string relay, Clock clock, Action<bool> callback)
    {
        var ping = new Future<long>(() => Ping.RunPing(relay));
        var end = clock.RealTime + Timeout;
        yield return LoadingOverlay.During(Wait.Until(() => ping.IsDone || clock.RealTime > end));
        // A host that does not answer pings may have a good connection all the same.
        var time = ping is { IsDone: true, Value: < long.MaxValue and var measured } ? measured : 0;
        var live = GameData.Current.GameConfigLive;
        if (time >= live.WeakConnectionQualityThreshold)
            LirraDialogHelper.ShowWeakConnectionPopup(callback);
        else if (time >= live.QuiteWeakConnectionQualityThreshold)
            LirraDialogHelper.ShowQuiteWeakConnectionPopup(callback);
        else
            callback(true);
    }
}
