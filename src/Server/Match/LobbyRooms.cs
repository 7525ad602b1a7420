using System.Net;

namespace Quenvar.Lirra.Server;

/// <summary>The private rooms of this server. A room closes when no fighter is left in it, or when it has expired.</summary>
sealed class LobbyRooms : ServerFeature, IListener<PlayerSignedOut>
{
    /// <summary>The number of spectators that the relay admits besides the fighters.</summary>
    const int MaxObservers = 10;

    static readonly string[] names =
    [
        "EMBER", "ANVIL", "RAVEN", "LANTERN", "THORN", "BRIAR", "HEARTH", "CINDER", "WILLOW", "BADGER", "COPPER", "FALCON",
        "GRANITE", "HARBOR", "IVORY", "KETTLE", "MARBLE", "NETTLE", "OTTER", "PEBBLE", "ROWAN", "SALTER", "TIMBER", "WALNUT",
    ];

    readonly Throttle wrongCodes = new(8, TimeSpan.FromSeconds(15));
    readonly Dictionary<string, LobbyRoom> rooms = [];

    /// <summary>The room of each player, spectators included.</summary>
    readonly Dictionary<string, LobbyRoom> places = [];

    public LobbyRoom Create(Account player, CreateLobbyRoom request)
    {
        Leave(player.ID);
        foreach (var old in rooms.Values.Where(room => room.Expire < Now && !room.IsRoundStarted).ToArray())
            Close(old);
        var room = new LobbyRoom
        {
            RoomID = FindName(), Region = request.Region, Expire = Now.AddSeconds(GameData.GameConfigLive.LobbyRoomTimeout),
            IsAllowObservation = request.AllowObservation == 1, ObserverDelay = request.AllowObservation == 1 ? request.ObserverDelay : 0,
        };
        rooms.Add(room.RoomID, room);
        return Enter(room, player);
    }

    string FindName()
    {
        string name;
        do
            // The range of the numbers grows with the number of rooms.
            name = $"{names[Chance.Next(names.Length)]}-{Chance.Next(10, 100 + rooms.Count)}";
        while (rooms.ContainsKey(name));
        return name;
    }

    public LobbyRoom Join(Account player, JoinLobbyRoom request)
    {
        // Wrong codes are counted by machine, so that new accounts do not help. Players on the server's own machine share an address, so
        // they are counted one by one.
        var address = Server.FindCaller(player.ID)?.Address ?? IPAddress.Loopback;
        object guesser = IPAddress.IsLoopback(address) ? player.ID : address;
        wrongCodes.Require(guesser, Now);
        if (!rooms.TryGetValue((request.RoomID ?? "").Trim().Replace(' ', '-').ToUpperInvariant(), out var room) || room.Expire < Now)
        {
            wrongCodes.Spend(guesser, Now);
            throw new Refused(LobbyError.InvalidRoomID, "refused/no-room");
        }
        if (room.Players.ContainsKey(player.ID))
            return room;
        if (request.Observer == 1)
            return Watch(room, player.ID);
        if (room.Players.Count == 2)
            throw new Refused(LobbyError.RoomIsFull, "refused/room-full");
        Leave(player.ID);
        Enter(room, player);
        Tell(room, LobbyEvent.Join, new LobbyRoomJoinEvent { Player = room.Players[player.ID] }, except: player.ID);
        return room;
    }

    LobbyRoom Enter(LobbyRoom room, Account player)
    {
        room.Add(MatchMaker.Describe(player, Now));
        return places[player.ID] = room;
    }

    LobbyRoom Watch(LobbyRoom room, string playerID)
    {
        if (!room.IsAllowObservation)
            throw new Refused(LobbyError.NotAllowObservation, "refused/no-spectators");
        if (room.ObserverAmount == MaxObservers)
            throw new Refused(LobbyError.ObserversFull, "refused/room-full");
        Leave(playerID);
        places[playerID] = room;
        ChangeObservers(room, 1, except: playerID);
        return room;
    }

    void ChangeObservers(LobbyRoom room, int change, string except)
    {
        room.ObserverAmount += change;
        Tell(room, LobbyEvent.ObserverChanged, new LobbyRoomObserverUpdateEvent { ObserverAmount = room.ObserverAmount }, except);
    }

    /// <summary>The fight begins as soon as both fighters want it.</summary>
    public void SetReady(Account player, string roomID)
    {
        if (places.GetValueOrDefault(player.ID) is not { } room || room.RoomID != roomID || !room.Players.ContainsKey(player.ID))
            throw new Refused(LobbyError.InvalidRoomID);
        if (room.GetGuest() is not { } guest)
            throw new Refused(LobbyError.NotEnoughPlayers);
        var host = Documents.Find<Account>(room.GetHost()!.User.PlayerId)!;
        var opponent = Documents.Find<Account>(guest.User.PlayerId)!;
        // Checked before the room changes, because a refusal would not undo that.
        MatchMaker.CheckPreset(player, GameData);
        room.ReadyPlayers = [.. room.ReadyPlayers.Where(id => MatchMaker.CanFight(id == host.ID ? host : opponent, GameData))];
        // A player who is ready again has finished the last fight.
        SetRoundStarted(room, false);
        room.ReadyPlayers = [.. room.ReadyPlayers.Union([player.ID])];
        Tell(room, LobbyEvent.Ready, new LobbyRoomReadyEvent { ReadyPlayers = room.ReadyPlayers });
        if (room.ReadyPlayers.Length < 2)
            return;
        room.ReadyPlayers = [];
        SetRoundStarted(room, true);
        Feature<MatchMaker>().Start(host, opponent, new(MatchKind.Custom), room.ObserverDelay, GetMembers(room).Except(room.Players.Keys));
    }

    void SetRoundStarted(LobbyRoom room, bool isStarted)
    {
        if (room.IsRoundStarted == isStarted)
            return;
        room.IsRoundStarted = isStarted;
        Tell(room, LobbyEvent.StateChanged, new LobbyRoomStateChangeEvent { IsRoundStarted = isStarted });
    }

    /// <summary>When a player has entered his room. The first fighter is the host, whose arena is used.</summary>
    public DateTime GetJoinTime(string playerID) =>
        places.GetValueOrDefault(playerID)?.Players.GetValueOrDefault(playerID)?.JoinTime ?? default;

    /// <summary>A fighter has reported the end of a match. Nothing is won by it.</summary>
    public void EndMatch(Account player, OpenMatch match, BattleResult result)
    {
        // Whoever leaves has lost if the other stays, who then reports it.
        if (!result.PlayerDisconnected)
        {
            player.Match = null;
            Feature<MatchHistories>().End(player, match, result, new());
        }
        if (places.GetValueOrDefault(player.ID) is { } room)
            SetRoundStarted(room, false);
    }

    public void On(Account player, PlayerSignedOut deed) => Leave(player.ID);

    /// <summary>Does nothing for somebody who is in no room.</summary>
    public void Leave(string playerID)
    {
        if (!places.Remove(playerID, out var room))
            return;
        if (!room.Players.Remove(playerID))
        {
            ChangeObservers(room, -1, except: playerID);
            return;
        }
        // A guest who stays is the host now, and the next match waits until he begins it.
        room.ReadyPlayers = [];
        Tell(room, LobbyEvent.Left, new LobbyRoomLeftEvent { PlayerID = playerID, ReadyPlayers = room.ReadyPlayers });
        if (room.Players.Count == 0)
            Close(room);
        else
            // Nobody reports a match that was left before its first round.
            SetRoundStarted(room, false);
    }

    void Close(LobbyRoom room)
    {
        rooms.Remove(room.RoomID);
        foreach (var member in GetMembers(room))
            places.Remove(member);
    }

    string[] GetMembers(LobbyRoom room) => [.. places.Where(place => place.Value == room).Select(place => place.Key)];

    void Tell(LobbyRoom room, string name, object payload, string except = "")
    {
        foreach (var member in GetMembers(room))
            if (member != except)
                Server.Push(member, name, payload);
    }
}

sealed class CreateLobbyRoomAction : GameAction<CreateLobbyRoom, EnterLobbyRoomResponse>
{
    protected override EnterLobbyRoomResponse Answer(CreateLobbyRoom request, Account player)
    {
        MatchMaker.CheckPreset(player, GameData);
        if (request.ObserverDelay < 0 || request.ObserverDelay > GameData.GameConfig.MaxObservationDelayTime)
            throw new Refused(ErrorCode.BadRequest);
        return new() { Room = Feature<LobbyRooms>().Create(player, request) };
    }
}

sealed class JoinLobbyRoomAction : GameAction<JoinLobbyRoom, EnterLobbyRoomResponse>
{
    protected override EnterLobbyRoomResponse Answer(JoinLobbyRoom request, Account player)
    {
        if (request.Observer != 1)
            MatchMaker.CheckPreset(player, GameData);
        return new() { Room = Feature<LobbyRooms>().Join(player, request) };
    }
}

sealed class SetLobbyRoomReadyAction : GameAction<SetLobbyRoomReady>
{
    protected override void Execute(SetLobbyRoomReady request, Account player) => Feature<LobbyRooms>().SetReady(player, request.RoomID);
}

sealed class LeaveLobbyRoomAction : GameAction<LeaveLobbyRoom>
{
    protected override void Execute(LeaveLobbyRoom request, Account player) => Feature<LobbyRooms>().Leave(player.ID);
}
