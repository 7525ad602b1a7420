using Quenvar.DeepLink;
using Quenvar.Json;

namespace Quenvar.Lirra.Rewards;

/// <summary>Claims reward links. One that comes before sign-in waits in the preferences, across restarts too.</summary>
public sealed class LirraDeepLinkHandler : GameFeature<LirraDeepLinkHandler>
{
    const string RewardAction = "reward", RewardKeyParameter = "key", PendingLinkKey = "deep_link_pending_link";

    /// <summary>Listens for links; start-up calls it before there is a player.</summary>
    public void Init()
    {
        var links = DeepLinkManager.Instance;
        WhileAlive<Action<DeepLinkData>>(OnDeepLinkInvoked, on => links.DeepLinkInvoked += on, off => links.DeepLinkInvoked -= off);
    }

    protected override void OnSignedIn()
    {
        if (Preferences.GetString(PendingLinkKey) is not { Length: > 0 } stored)
            return;
        Preferences.DeleteKey(PendingLinkKey);
        Preferences.Save();
        if (JsonText.Read<DeepLinkData>(stored) is { } link)
            ProcessLink(link);
    }

    static void OnDeepLinkInvoked(DeepLinkData link)
    {
        if (CurrentPlayer.Exists)
        {
            ProcessLink(link);
            return;
        }
        Preferences.SetString(PendingLinkKey, JsonText.Write(link));
        Preferences.Save();
    }

    /// <summary>A refusal is ignored: the link can be followed again.</summary>
    static void ProcessLink(DeepLinkData link)
    {
        if (link.Action != RewardAction)
            return;
        if (!link.Parameters.TryGetValue(RewardKeyParameter, out var key))
            EngineLog.Error("Deep Link, missing reward key");
        else if (!CurrentPlayer.Profile.ClaimedDeepLinks.Contains(key))
            CurrentPlayer.Send(new ClaimDeepLinkRewardRequest(key));
    }
}
