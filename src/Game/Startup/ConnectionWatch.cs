namespace Quenvar.Lirra.Startup;

/// <summary>
/// What happens when the game server is lost: one message, and the game begins anew. It never connects again in place.
/// </summary>
public sealed class ConnectionWatch : Singleton<ConnectionWatch>
{
    /// <summary>Seconds for which a reply may be late: in general, and while friends wait for each other in a lobby room.</summary>
    public const float MinimumRequestTimeout = 20, MaximumRequestTimeout = 60;

    bool isFatal, isForcedUpdate;

    public float RequestTimeout { get; set; } = MinimumRequestTimeout;

    internal void Begin()
    {
        var backend = BackendService.Instance;
        backend.Disconnected += OnDisconnected;
        backend.ConnectionFailed += type => Tell(type, "common/no-internet-title", "common/no-internet-message");
        backend.ServerFull += type => Tell(type, "title/server-full-title", "refused/server-full");
        backend.MessageDelayed += (type, seconds) =>
        {
            if (seconds >= RequestTimeout)
                Tell(type, "common/no-internet-title", "common/no-internet-message");
        };
        backend.ForceUpdateOccurred += (_, storeURL) => OnForceUpdateOccurred(storeURL);
        backend.MaintenanceOccurred += (type, _) =>
        {
            if (type == ConnectionType.GameServer)
                ShowErrorDialog("common/maintenance-title", "common/maintenance-mesage".Get());
        };
        GameAuthentication.Instance.PlayerService.ServerForceLogout += () => Tell(ConnectionType.GameServer, "common/force-logout-title", "common/force-logout-message");
    }

    /// <summary>Shows the first trouble of a run; what follows from it needs no words.</summary>
    public void ShowErrorDialog(string titleKey, string message)
    {
        if (isFatal || GameRestart.IsRestarting)
            return;
        isFatal = true;
        LirraDialog.SetExitStatusOfAll(DialogExitStatus.Disconnected, endsVisits: true);
        // Replies that were waited for will not come, and the message wants an answer.
        LoadingOverlay.Close();
        LirraDialogHelper.ShowMessage(titleKey.Get(), message, GameRestart.RestartGame);
    }

    void Tell(ConnectionType type, string titleKey, string messageKey)
    {
        if (type == ConnectionType.GameServer)
            ShowErrorDialog(titleKey, messageKey.Get());
    }

    void OnDisconnected(ConnectionType type, DisconnectionFlags flags)
    {
        if (isForcedUpdate || type != ConnectionType.GameServer)
            return;
        if (!flags.HasFlag(DisconnectionFlags.DisconnectInBackground))
            Tell(type, "common/disconnect-title", "common/disconnect-message");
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
