using System.Text;
using Quenvar.BadWords;

namespace Quenvar.Lirra.Server;

/// <summary>The chat server: who speaks on which connection, and who is in which clan's room. Being in the room is being online.</summary>
sealed class ChatRooms : ServerFeature, IListener<PlayerSignedOut>
{
    /// <summary>By player id. Connections end with the program, so they are in no document.</summary>
    readonly Dictionary<string, Guest> guests = [];

    /// <summary>When each player's latest messages came. It outlives a connection, so that reconnecting resets no limit.</summary>
    readonly Dictionary<string, List<DateTime>> sendTimes = [];

    ClanRegistry Clans => Feature<ClanRegistry>();

    /// <summary>The ids of the clans in whose rooms somebody is.</summary>
    public IEnumerable<string> OccupiedRooms => guests.Values.Select(guest => guest.Room).OfType<string>().Distinct();

    public bool IsInRoom(string playerID) => guests.GetValueOrDefault(playerID)?.Room != null;

    /// <summary>Carries out one command, or throws <see cref="Refused"/>.</summary>
    public void Execute(string command, Caller caller)
    {
        switch (command.Split(' ', 3))
        {
            case [ChatBindRequest.Command, ['u', 'u', 'i', 'd', '=', .. var playerID], var secret]:
                Bind(Documents.Open(playerID, null, secret).UnlessBanned(), caller);
                break;
            case [ChatJoinRoomRequest.Command, var room]:
                Enter(GetMembership(caller, room));
                break;
            case [ChatSayRequest.Command, var room, var json] when ChatEvent.TryRead(json) is SayEvent say:
                Say(GetMembership(caller, room), say);
                break;
            default:
                throw new Refused(ErrorCode.BadRequest);
        }
    }

    /// <summary>Sends a record to everybody who is in the room now, once the transaction is stored.</summary>
    public void Send(string clanID, ChatEvent record)
    {
        var line = new Lazy<byte[]>(() => ReplyLine.Line(new { message = record }));
        foreach (var guest in guests.Values.Where(guest => guest.Room == clanID))
            Server.AfterStoring(() => guest.Caller.Send(line.Value));
    }

    /// <summary>Takes a player who is no member any more out of the room.</summary>
    public void Remove(string playerID) => Server.AfterStoring(() => guests.GetValueOrDefault(playerID)?.Room = null);

    public void On(Account player, PlayerSignedOut deed) => Unbind(player.ID);

    void Bind(Account player, Caller caller)
    {
        caller.Left?.Invoke();
        Unbind(player.ID);
        guests[player.ID] = new(caller);
        var playerID = caller.PlayerID = player.ID;
        caller.Left = () => Unbind(playerID);
    }

    /// <summary>Going offline also cancels the player's challenge.</summary>
    void Unbind(string playerID)
    {
        if (guests.Remove(playerID, out var guest))
        {
            guest.Caller.PlayerID = null;
            guest.Caller.Left = null;
        }
        if (Documents.Find<Account>(playerID) is not { } player || guest?.Room == null
            || Clans.FindMembership(player) is not { } membership)
            return;
        Feature<Challenges>().Cancel(membership);
        Feature<ClanLife>().UpdatePresence(membership.Clan);
    }

    Membership GetMembership(Caller caller, string room) =>
        caller.PlayerID != null && Documents.Find<Account>(caller.PlayerID) is { } player
        && Clans.FindMembership(player) is { } membership && membership.Clan.ID == room
            ? membership : throw new Refused(ErrorCode.NotFound, "refused/clan-not-member");

    void Enter(Membership membership)
    {
        guests[membership.ID].Room = membership.Clan.ID;
        Feature<ClanLife>().UpdatePresence(membership.Clan);
        Feature<ClanTalk>().Greet(membership);
    }

    /// <summary>Only the text or emoticon and the chosen bubble are taken from the client.</summary>
    void Say(Membership speaker, SayEvent say)
    {
        var config = GameData.GameConfig;
        var player = speaker.Account.Data;
        var hasContent = say.EmoticonID == null
            ? !string.IsNullOrEmpty(say.UserMessage) : player.Emoticons.Find(say.EmoticonID) is { IsActive: true };
        if (!IsInRoom(speaker.ID) || !hasContent)
            throw new Refused(ErrorCode.BadRequest);
        var times = sendTimes[speaker.ID] = sendTimes.GetValueOrDefault(speaker.ID) ?? [];
        times.RemoveAll(time => (Now - time).TotalSeconds >= config.ChatMessageLimitTime);
        if (times.Count > config.ChatMessageLimitCount)
            throw new Refused(ErrorCode.BadRequest, "refused/clan-chat-flood");
        times.Add(Now);
        var text = say.EmoticonID != null ? "" : string.Concat(say.UserMessage.EnumerateRunes().Take(config.ChatMessageMaxCharacters)
            .Select(rune => Rune.IsControl(rune) ? " " : rune.ToString()));
        Clans.Announce(speaker, new SayEvent
        {
            UserMessage = BadWordFilter.Instance.ReplaceAll(text), EmoticonID = say.EmoticonID, Role = speaker.Role,
            ChatBubbleID = (player.ChatBubbles.Find(say.ChatBubbleID) ?? player.GetActiveChatBubble())?.CosmeticID
                ?? GameData.ChatBubbles[0].ID,
        });
    }

    /// <summary>A bound connection.</summary>
    sealed class Guest(Caller caller)
    {
        public Caller Caller => caller;

        /// <summary>The clan's id; null outside any room.</summary>
        public string? Room { get; set; }
    }
}
