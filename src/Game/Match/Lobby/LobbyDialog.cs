namespace Quenvar.Lirra.Match;

/// <summary>Creates a lobby room, or joins a friend's by its name.</summary>
public sealed class LobbyDialog : LirraDialog
{
    static readonly Dictionary<ErrorCode, string> refusals = new()
    {
        [LobbyError.ObserversFull] = "observer-full", [LobbyError.NotAllowObservation] = "observer-not-allowed",
        [LobbyError.InvalidRoomID] = "invalid-room-id", [LobbyError.RoomIsFull] = "guest-full",
    };

    [Element] Toggle createTab = null!;
    [Element] SceneObject createPage = null!;
    [Element] SceneObject joinPage = null!;
    [Element] Label mapNameText = null!;
    [Element] Toggle toggleAllowed = null!;
    [Element] SceneObject delayRow = null!;
    [Element] DelayTimePanel delayTimePanel = null!;
    [Element] TextField roomIDInput = null!;
    [Element] Button createButton = null!;
    [Element] Button joinButton = null!;
    [Element] Button watchButton = null!;
    [Element] Button infoButton = null!;
    IDisposable? overlay;

    /// <summary>The name of the arena for a player's rank.</summary>
    internal static string GetMapName(LirraUser user) =>
        user.GetPVPRank() is { } rank ? GameData.Current.GetBattleScene(rank.Scene)?.SceneName.Get() ?? "" : "";

    protected override void OnCreated()
    {
        var manager = LobbyRoomManager.Instance;
        Follow(OnRoomEntered, manager.RoomEntered);
        Follow(OnRoomEnterFailed, manager.CreateFailed);
        Follow(OnRoomEnterFailed, manager.JoinFailed);
        mapNameText.Text = GetMapName(CurrentPlayer.Profile);
        createTab.Changed += ShowPage;
        toggleAllowed.Changed += delayRow.SetActive;
        createButton.Clicked += () => Enter(manager.CreateRoom(toggleAllowed.IsOn, toggleAllowed.IsOn ? delayTimePanel.CurrentDelay : 0));
        joinButton.Clicked += () => Join(observer: false);
        watchButton.Clicked += () => Join(observer: true);
        roomIDInput.Submitted += _ => Join(observer: false);
        infoButton.Clicked += () => DialogManager.Show<CustomMatchInfoDialog>();
        ShowPage(createTab.IsOn);
    }

    void ShowPage(bool isCreating)
    {
        createPage.SetActive(isCreating);
        joinPage.SetActive(!isCreating);
        if (!isCreating)
            roomIDInput.Focus();
    }

    void Join(bool observer)
    {
        var name = roomIDInput.Text.Trim();
        if (name.Length == 0)
            World.Input.Focused = roomIDInput;
        else
            Enter(LobbyRoomManager.Instance.JoinRoom(name, observer));
    }

    void Enter(bool isAsked)
    {
        if (isAsked)
            overlay = LoadingOverlay.Show(this);
    }

    void OnRoomEntered()
    {
        overlay?.Dispose();
        DialogManager.Show<LobbyRoomDialog>(dialog => dialog.Init());
    }

    void OnRoomEnterFailed(Response? response)
    {
        overlay?.Dispose();
        if (LobbyRoomManager.Instance.IsDisconnected)
            LirraDialogHelper.ShowMessage("misc/common/disconnected".Get(), "battle/connection/no-relay".Get());
        else if (refusals.TryGetValue(response!.StatusCode, out var reason))
            LirraDialogHelper.ShowMessage(
                $"custom-room/join-room-dialog/{reason}-popup-header".Get(), $"custom-room/join-room-dialog/{reason}-popup-message".Get());
        else
            LirraDialogHelper.ShowResponseError(response);
    }
}

/// <summary>Chooses the delay for spectators, in seconds.</summary>
public sealed class DelayTimePanel : Component
{
    [Element] Label delayText = null!;
    [Element] Button leftArrow = null!;
    [Element] Button rightArrow = null!;

    public int CurrentDelay { get; private set; }

    internal static string ToText(int delay) =>
        delay < 1 ? "custom-room/lobby-dialog/none".Get() : "custom-room/create-room-dialog/delay-time-value".Format(delay);

    protected override void OnWake()
    {
        leftArrow.Clicked += () => Change(-1);
        rightArrow.Clicked += () => Change(1);
    }

    protected override void OnStart() => Change(0);

    void Change(int step)
    {
        var maximum = GameData.Current.GameConfig.MaxObservationDelayTime;
        CurrentDelay = Math.Clamp(CurrentDelay + step, 0, maximum);
        leftArrow.Visible = CurrentDelay > 0;
        rightArrow.Visible = CurrentDelay < maximum;
        delayText.Text = ToText(CurrentDelay);
    }
}

/// <summary>Explains lobby rooms.</summary>
public sealed class CustomMatchInfoDialog : LirraDialog;

/// <summary>Opens the lobby from the main menu.</summary>
public sealed class CustomMatchButton : MenuButton
{
    protected override void OnClicked()
    {
        // A room takes its fighters from the server as they enter, before any battle flow starts.
        if (PresetDialogHelper.SaveValidBattlePreset())
            DialogManager.Show<LobbyDialog>();
    }
}

/// <summary>Reopens the lobby room after its match.</summary>
sealed class LobbyRoomAutoOpen() : AutoOpen(order: 70)
{
    public override bool TryOpen()
    {
        var manager = LobbyRoomManager.Instance;
        if (!manager.AutoOpenLobbyRoomDialog)
            return false;
        manager.AutoOpenLobbyRoomDialog = false;
        DialogManager.Show<LobbyDialog>();
        if (manager.Room != null)
            DialogManager.Show<LobbyRoomDialog>(dialog => dialog.Init(isAutoOpenDialog: true));
        else
            LirraDialogHelper.ShowMessage(
                "custom-room/lobby-dialog/room-closed-popup-header".Get(), "custom-room/lobby-dialog/room-closed-popup-message".Get());
        return true;
    }
}
