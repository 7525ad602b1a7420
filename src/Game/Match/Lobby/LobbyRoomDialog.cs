using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>
/// Both fighters of a lobby room before their match. The guest is set ready on entering, and the host starts the match.
/// Every way of leaving asks first.
/// </summary>
public sealed class LobbyRoomDialog : LirraDialog
{
    enum States { Standby, Ready, StartBattle }

    const string Texts = "custom-room/lobby-dialog/";

    [Element] Label roomIDText = null!;
    [Element] Button copyRoomIDButton = null!;
    [Element] Button exitButton = null!;
    [Element] Button startButton = null!;
    [Element] Label leftNameText = null!;
    [Element] Label rightNameText = null!;
    [Element] SceneObject leftPower = null!;
    [Element] SceneObject rightPower = null!;
    [Element] Label leftPowerText = null!;
    [Element] Label rightPowerText = null!;
    [Element] FighterView leftView = null!;
    [Element] FighterView rightView = null!;
    [Element] SceneObject emptyGuestText = null!;
    [Element] Label activeVersusSymbol = null!;
    [Element] Panel activeVersusBackground = null!;
    [Element] Label mapNameText = null!;
    [Element] Label observerAmountText = null!;
    [Element] Label delayTimeText = null!;
    [Element] Panel description = null!;
    [Element] Label descriptionText = null!;

    LobbyRoomManager manager = null!;
    States currentState;
    Side left = null!, right = null!, host = null!, guest = null!;
    CommonModalDialog? leaveQuestion;

    /// <summary>The host has left, and the player does not know it yet.</summary>
    bool isNewHost;

    static string LocalID => CurrentPlayer.Profile.PlayerId;
    static LirraAnalyticsCustomMatch Analytics => LirraAnalyticsCustomMatch.Instance;
    bool IsHost => host.PlayerID == LocalID;

    /// <summary>False again after a match has failed, so that the player can leave the room.</summary>
    static bool HasMatchBegun => BattleController.Instance.CurrentStateType != StateType.None;

    /// <summary>Shows the room in which the player is.</summary>
    /// <param name="isAutoOpenDialog">True when it is reopened after a match.</param>
    public void Init(bool isAutoOpenDialog = false)
    {
        manager = LobbyRoomManager.Instance;
        left = new(leftNameText, leftPower, leftPowerText, leftView);
        right = new(rightNameText, rightPower, rightPowerText, rightView);
        Follow(OnPlayersUpdated, manager.PlayersUpdated);
        Follow(UpdatePlayersInfo, manager.ReadyStatesUpdated);
        Follow(OnReadyFailed, manager.ReadyFailed);
        Follow(OnMatchReady, manager.MatchReady);
        Follow(OnPlayerLeft, manager.PlayerLeft);
        Follow(OnRoomClosed, manager.RoomClosed);
        Follow(UpdateDescription, manager.RoomStateChanged);
        Follow(OnObserverUpdated, manager.ObserverAmountUpdated);
        startButton.Clicked += OnStartButtonClicked;
        exitButton.Clicked += () => RequestLeave(() =>
        {
            ExitStatus = DialogExitStatus.CloseButton;
            Close();
        });
        copyRoomIDButton.Clicked += () =>
        {
            World.Platform.Clipboard = roomIDText.Text;
            Analytics.LogCopyRoomIDEvent(SessionID);
        };
        LogEntering(manager.Room!, isAutoOpenDialog);

        roomIDText.Text = manager.Room!.RoomID;
        delayTimeText.Text = DelayTimePanel.ToText(manager.Room.ObserverDelay);
        OnObserverUpdated();
        SetCurrentState(States.Standby);
        OnPlayersUpdated();
        ConnectionWatch.Instance.RequestTimeout = ConnectionWatch.MaximumRequestTimeout;
    }

    void LogEntering(LobbyRoom room, bool isAutoOpenDialog)
    {
        BeginVisit();
        if (isAutoOpenDialog)
            Analytics.LogReEnterLobby(room.RoomID, LocalID);
        else if (room.GetHost()?.User.PlayerId == LocalID)
            Analytics.LogCreateRoomEvent(SessionID, room);
        else
            Analytics.LogJoinRoomEvent(SessionID, room.RoomID, status: true, isGuest: room.Players.ContainsKey(LocalID));
    }

    protected override void OnClosed() => ConnectionWatch.Instance.RequestTimeout = ConnectionWatch.MinimumRequestTimeout;

    void SetCurrentState(States state)
    {
        currentState = state;
        startButton.Interactable = state == States.Ready;
        exitButton.Interactable = state != States.StartBattle;
    }

    void OnPlayersUpdated()
    {
        if (IsClosing)
            return;
        var isFull = manager.Room!.Players.Count == 2;
        if (!isFull)
            SetCurrentState(States.Standby);
        activeVersusSymbol.Visible = activeVersusBackground.Visible = isFull;
        mapNameText.Text = LobbyDialog.GetMapName(manager.Room.GetHost()!.User);
        UpdatePlayersInfo();
    }

    void UpdatePlayersInfo()
    {
        if (IsClosing)
            return;
        var room = manager.Room!;
        (host, guest) = room.GetGuest()?.User.PlayerId == LocalID ? (right, left) : (left, right);
        host.Show(room.GetHost());
        guest.Show(room.GetGuest());
        emptyGuestText.SetActive(guest.PlayerID == null);
        startButton.Visible = IsHost;
        if (currentState == States.Standby && guest.PlayerID is { } guestID)
        {
            if (guestID == LocalID)
                SetReadyStatus();
            else if (IsHost && room.ReadyPlayers.Contains(guestID))
                SetCurrentState(States.Ready);
        }
        UpdateDescription();
    }

    void UpdateDescription()
    {
        var room = manager.Room!;
        description.Visible = room.IsRoundStarted || room.Players.Count == 2;
        descriptionText.Text = (IsHost && currentState == States.Ready ? $"{Texts}opponent-ready"
            : room.IsRoundStarted ? $"{Texts}wait-battle-end"
            : IsHost ? $"{Texts}wait-opponent" : $"{Texts}wait-host-to-start").Get();
    }

    void OnObserverUpdated() => observerAmountText.Text = $"{manager.Room!.ObserverAmount}";

    void OnStartButtonClicked()
    {
        Analytics.LogHostPressStartBattle(manager.Room!.RoomID, manager.Room.ObserverAmount, guest.PlayerID ?? "");
        SetReadyStatus();
        startButton.Interactable = false;
    }

    void SetReadyStatus()
    {
        if (manager.SetReady())
            SetCurrentState(States.Ready);
        else
            LeaveAndClose();
    }

    void OnReadyFailed(Response response)
    {
        // The guest left in the same moment.
        if (response.StatusCode != LobbyError.NotEnoughPlayers)
            LirraDialogHelper.ShowResponseError(response, () => LeaveAndClose());
    }

    void OnMatchReady()
    {
        SetCurrentState(States.StartBattle);
        BattleController.Instance.StartCustomMatchFlow(manager.MatchData!, (isReady, reason) =>
        {
            if (isReady)
            {
                manager.AutoOpenLobbyRoomDialog = true;
                ExitStatus = DialogExitStatus.EnterBattle;
            }
            else
                LeaveAndClose("common/disconnect-title".Get(), reason);
        });
    }

    void OnPlayerLeft()
    {
        var players = manager.Room!.Players;
        isNewHost |= !IsHost && players.ContainsKey(LocalID) && !players.ContainsKey(host.PlayerID!);
    }

    /// <summary>Waits until no popup is above the room: the player may be leaving it too.</summary>
    void ShowHostChange()
    {
        if (!isNewHost || IsClosing || !DialogManager.Instance.IsSettled || DialogManager.Instance.GetTopDialog() != this)
            return;
        isNewHost = false;
        LirraDialogHelper.ShowMessage($"{Texts}change-host-popup-header".Get(), $"{Texts}change-host-popup-message".Get());
    }

    void OnRoomClosed() => LeaveAndClose($"{Texts}room-closed-popup-header".Get(), $"{Texts}room-closed-popup-message".Get());

    protected override void OnFrame()
    {
        ShowHostChange();
        if (!IsClosing && !HasMatchBegun && manager.Room is { } room && BackendService.Instance.ServerDateTime >= room.Expire)
            LeaveAndClose($"{Texts}room-expire-popup-header".Get(), $"{Texts}room-closed-popup-message".Get());
    }

    /// <param name="title">Of the message that follows; empty for no message.</param>
    void LeaveAndClose(string title = "", string message = "")
    {
        Leave();
        leaveQuestion?.Close();
        ExitStatus = DialogExitStatus.ForcedToLeave;
        CloseWithCallback(() =>
        {
            if (title.Length > 0)
                LirraDialogHelper.ShowMessage(title, message);
        });
    }

    void Leave()
    {
        if (manager.Room is not { } room)
            return;
        if (!room.Players.ContainsKey(LocalID))
            Analytics.LogObserverExit(room.RoomID);
        manager.Leave();
    }

    public override bool IsCloseAllowed() => !HasMatchBegun;

    protected override void ConfirmLeave(Action leave)
    {
        if (manager.Room == null)
        {
            leave();
            return;
        }
        leaveQuestion = LirraDialogHelper.ShowConfirmation($"{Texts}exit-popup-header".Get(), $"{Texts}exit-popup-message".Get(), isYes =>
        {
            // The match may have begun, or the room closed, while the question was open.
            if (!isYes || HasMatchBegun || manager.Room == null)
                return;
            Leave();
            leave();
            // A currency button only opens the shop above it.
            if (!IsClosing)
                Close();
        });
    }

    /// <summary>The place of one fighter in the room.</summary>
    sealed class Side(Label name, SceneObject power, Label powerText, FighterView view)
    {
        /// <summary>Null while the place is empty.</summary>
        public string? PlayerID { get; private set; }

        public void Show(MatchmakingUserData? player)
        {
            power.SetActive(player != null);
            view.Get<StageView>()!.Visible = player != null;
            name.Text = player?.User.GetShownName() ?? "";
            if (player != null && player.User.PlayerId != PlayerID)
            {
                powerText.Text = player.GetPower().ToText();
                view.Show(player.GetLook(), AnimationState.Idle);
            }
            PlayerID = player?.User.PlayerId;
        }
    }
}
