namespace Quenvar.Lirra.Server;

/// <summary>The machines that a player has registered for push messages, the latest last. Stored under the player id.</summary>
[Stored("push_devices")]
sealed class RegisteredDevices
{
    [JsonPropertyName("devices")] public PushDevice[] Devices { get; set; } = [];
}

sealed class SendDeviceInfoAction : GameAction<SendDeviceInfo, SendDeviceInfoResult>
{
    const int MaxDevices = 10, MaxValueLength = 200;

    protected override SendDeviceInfoResult Answer(SendDeviceInfo request, Account player)
    {
        if (request.NotificationToken is not { Length: > 0 and <= MaxValueLength }
            || request.DeviceID is not { Length: > 0 and <= MaxValueLength })
            throw new Refused(ErrorCode.BadRequest);
        var known = Documents.FindOrAdd<RegisteredDevices>(player.ID);
        known.Devices =
        [
            .. known.Devices.Where(device => device.DeviceID != request.DeviceID).TakeLast(MaxDevices - 1),
            new() { PlayerID = player.ID, NotificationToken = request.NotificationToken, DeviceID = request.DeviceID },
        ];
        return new() { DeviceInfoArray = known.Devices };
    }
}

/// <summary>Tells the running games of registered machines about new mail and the start of a tournament.</summary>
sealed class PushMessages : ServerFeature, IListener<MailReceived>
{
    /// <summary>A tournament that began before this has been announced. Nobody is signed in while the server starts.</summary>
    DateTime announcedUntil;

    public override void Start() => announcedUntil = Now;

    public void On(Account player, MailReceived deed) => Send(player.ID, "push/mail", GameLocation.Inbox);

    public override void Tick()
    {
        var (since, now) = (announcedUntil, Now);
        announcedUntil = now;
        // After a machine has slept, a tournament may have begun and ended since the last tick.
        if (GameData.TournamentDataLiveOps.Any(cup => since < cup.StartDate && cup.StartDate <= now && now < cup.EndDate))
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
