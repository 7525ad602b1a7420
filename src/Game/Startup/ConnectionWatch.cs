namespace Quenvar.Lirra.Startup;

/// <summary>
/// Handles the loss of the game server: shows one message and restarts the game. It never reconnects in place.
/// </summary>
public sealed class ConnectionWatch : Singleton<ConnectionWatch>
{
    /// <summary>Seconds for which a reply may be late: in general, and while friends wait for each other in a lobby room.</summary>
    public const float MinimumRequestTimeout = 20, MaximumRequestTimeout = 60;

    bool isForcedUpdate;

    /// <summary>A message about a failure has been shown in this run, which only leads to a restart.</summary>
    public bool HasFailed { get; private set; }

    public float RequestTimeout { get; set; } = MinimumRequestTimeout;

    /// <summary>Names the address that does not answer, and tells to ask its host. On this machine that is the player himself.</summary>
    internal static string NoAnswerMessage =>
        Uri.TryCreate(Session.Current.RemoteConfigURL, UriKind.Absolute, out var server) && !server.IsLoopback
            ? "title/no-answer".Format(server.Authority) : "title/own-server-stopped".Get();

    /// <summary>A message about a failure shows, and only leads to a restart.</summary>
    public event Action? Failed;

    internal void Begin()
    {
        var backend = BackendService.Instance;
        backend.Disconnected += OnDisconnected;
        backend.ConnectionFailed += type => Tell(type, "common/no-internet-title", NoAnswerMessage);
        backend.ServerFull += type => Tell(type, "title/server-full-title", "refused/server-full".Get());
        backend.MessageDelayed += (type, seconds) =>
        {
            if (seconds >= RequestTimeout)
                Tell(type, "common/no-internet-title", "common/no-internet-message".Get());
        };
        backend.ForceUpdateOccurred += (_, storeURL) => OnForceUpdateOccurred(storeURL);
        backend.MaintenanceOccurred += (type, _) => Tell(type, "common/maintenance-title", "common/maintenance-mesage".Get());
        GameAuthentication.Instance.PlayerService.ServerForceLogout += () =>
            Tell(ConnectionType.GameServer, "common/force-logout-title", "common/force-logout-message".Get());
    }

    /// <summary>Shows the first failure of a run. Later ones only follow from it, and are ignored.</summary>
    public void ShowErrorDialog(string titleKey, string message)
    {
        if (HasFailed || GameRestart.IsRestarting)
            return;
        HasFailed = true;
        // Otherwise a late reply could open a screen and close the message.
        BackendService.Instance.Disconnect(ConnectionType.GameServer);
        LirraDialog.SetExitStatusOfAll(DialogExitStatus.Disconnected, endsVisits: true);
        // The awaited replies will not come, and the overlay would block the message.
        LoadingOverlay.Close();
        LirraDialogHelper.ShowMessage(titleKey.Get(), message, GameRestart.RestartGame);
        Failed?.Invoke();
    }

    void Tell(ConnectionType type, string titleKey, string message)
    {
        if (type == ConnectionType.GameServer)
            ShowErrorDialog(titleKey, message);
    }

    void OnDisconnected(ConnectionType type, DisconnectionFlags flags)
    {
        if (isForcedUpdate || type != ConnectionType.GameServer)
            return;
        if (!flags.HasFlag(DisconnectionFlags.DisconnectInBackground))
            Tell(type, "common/disconnect-title", "common/disconnect-message".Get());
        else if (!GameRestart.IsRestarting)
            GameRestart.RestartGame();
    }

    void OnForceUpdateOccurred(string storeURL)
    {
        isForcedUpdate = true;
        LoadingOverlay.Close();
        var message = "common/force-update-message".Format(Build.BuildInfo.GetBuildNumber());
        LirraDialogHelper.ShowMessage("common/force-update-title".Get(), message, () =>
        {
            ServerAddress.OpenPage(storeURL);
            World.Current.Quit();
        });
    }
}
