using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Analytics;

public enum CustomMatchRole { Host, Guest, Observer }

/// <summary>Reports the life of a lobby room.</summary>
public sealed class LirraAnalyticsCustomMatch : BaseLirraAnalyticsModule<LirraAnalyticsCustomMatch>
{
    public void LogCreateRoomEvent(int sessionID, LobbyRoom room) => Log("createRoom", () =>
    [
        ("roomID", room.RoomID), ("customMatchBattleType", "custom-room/create-room-dialog/normal-match"),
        ("battleCondition", "custom-room/create-room-dialog/win-battle"),
        ("sceneName", room.GetHost()!.User.GetPVPRank()?.Scene.ToString()),
        DialogSession(sessionID), ("allowObserver", room.IsAllowObservation), ("customMatchRole", CustomMatchRole.Host),
    ]);

    public void LogJoinRoomEvent(int? sessionID, string roomID, bool status, bool isGuest) => Log("joinRoom", () =>
    [
        DialogSession(sessionID), ("roomID", roomID), ("actionStatus", status),
        ("customMatchRole", isGuest ? CustomMatchRole.Guest : CustomMatchRole.Observer),
    ]);

    public void LogReEnterLobby(string roomID, string playerID) =>
        Log("reEnterLobby", () => [("roomID", roomID), ("customMatchRole", GetRoleByPlayerID(playerID))]);

    public void LogCopyRoomIDEvent(int sessionID) => Log("copyRoomID", () => [DialogSession(sessionID)]);

    public void LogHostPressStartBattle(string roomID, int observerCount, string enemyID) =>
        Log("hostPressStartBattle", () => [("roomID", roomID), ("observerCount", observerCount), ("enemyID", enemyID)]);

    /// <param name="seconds">Since the battle began; 0 in the room.</param>
    public void LogObserverExit(string roomID, int roundNumber = 0, float seconds = 0) =>
        Log("observerExit", () => [("roomID", roomID), ("roundNumber", roundNumber), ("battleProgression", seconds)]);

    /// <param name="playerID">The fighter who is on the left now.</param>
    public void LogObserverSwitchViewSide(string playerID, int roundNumber, float seconds) => Log("observerSwitchViewSide", () =>
        [("roundNumber", roundNumber), ("observerViewSide", GetRoleByPlayerID(playerID)), ("battleProgression", seconds)]);

    static CustomMatchRole GetRoleByPlayerID(string playerID) =>
        playerID == LobbyRoomManager.Instance.Room?.GetHost()?.User.PlayerId ? CustomMatchRole.Host
        : playerID == LobbyRoomManager.Instance.Room?.GetGuest()?.User.PlayerId ? CustomMatchRole.Guest
        : CustomMatchRole.Observer;
}
