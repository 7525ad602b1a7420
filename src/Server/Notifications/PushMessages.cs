namespace Quenvar.Lirra.Server;

/// <summary>The machines that a player has registered for push messages, the latest last. Stored under the player id.</summary>
[Stored("push_devices")]
sealed class RegisteredDevices
{
    [JsonPropertyName("devices")] public PushDevice[] Devices { get; set; } = [];
}

sealed class SendDeviceInfoAction : GameAction<SendDeviceInfo, SendDeviceInfoResult>
{
    const int MostDevices = 10, LongestValue = 200;

    protected override SendDeviceInfoResult Answer(SendDeviceInfo request, Account player)
    {
        if (request.NotificationToken is not { Length: > 0 and <= LongestValue }
            || request.DeviceID is not { Length: > 0 and <= LongestValue })
            throw new Refused(ErrorCode.BadRequest);
        var known = Documents.FindOrAdd<RegisteredDevices>(player.ID);
        known.Devices =
        [
            .. known.Devices.Where(device => device.DeviceID != request.DeviceID).TakeLast(MostDevices - 1),
            new() { PlayerID = player.ID, NotificationToken = request.NotificationToken, DeviceID = request.DeviceID },
        ];
        return new() { DeviceInfoArray = known.Devices };
    }
}

/// <summary>Tells the running games of registered machines about new mail and the start of a tournament.</summary>
sealed class PushMessages : ServerFeature, IListener<MailReceived>
{
    /// <summary>A start that the server missed by more than this is no news.</summary>
    static readonly TimeSpan freshness = TimeSpan.FromHours(1);

    public void On(Account player, MailReceived deed) => Send(player.ID, "push/mail", GameLocation.Inbox);

    public override void Tick()
    {
        var starts = GameData.TournamentDataLiveOps.Select(tournament => (ID: tournament.TournamentID, tournament.StartDate)).ToList();
        var begun = TakeEndedEvents("tournament_start_push", starts);
        if (starts.Exists(start => begun.Contains(start.ID) && Now - start.StartDate < freshness))
            foreach (var playerID in Server.OnlinePlayers)
                Send(playerID, "push/tournament", GameLocation.TournamentOverview);
    }

    void Send(string playerID, string texts, GameLocation location)
    {
        if (Documents.Find<RegisteredDevices>(playerID) != null)
            Server.Push(playerID, PushMessageEvent.ActionName,
                new PushMessageEvent { Title = $"{texts}/title", Message = $"{texts}/message", Location = location });
    }
}
