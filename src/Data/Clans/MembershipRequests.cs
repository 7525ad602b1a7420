namespace Quenvar.Lirra.Data;

/// <summary>A request that names the player's own clan. The server refuses any other id.</summary>
public interface IClanRequest
{
    string ClanID { get; }
}

/// <summary>What a founder chooses and officers may change later.</summary>
public abstract class ClanSettingsRequest<T>(string actionName) : GameRequest<T>(actionName) where T : class
{
    [Parameter("clan_description")] public string Description { get; init; } = "";
    [Parameter("clan_badge")] public ClanBadgeData Badge { get; init; } = new();
    [Parameter("clan_country")] public string Country { get; init; } = "";
    [Parameter("clan_pvp_rating_required")] public long PvpRatingRequired { get; init; }
    [Parameter("clan_type")] public ClanType Type { get; init; }

    /// <summary>Takes all five from a clan's record.</summary>
    public ClanData Settings
    {
        init => (Description, Badge, Country, PvpRatingRequired, Type) =
            (value.Description, value.Badge, value.Country, value.PvpRatingRequired, value.Type);
    }
}

/// <summary>Pays for a new clan and makes the player its leader.</summary>
public sealed class ClanCreate(string name) : ClanSettingsRequest<ClanCreateResult>("create_clan")
{
    [Parameter("clan_name")] public string Name => name;
}

public sealed class ClanCreateResult : PlayerResponse
{
    [JsonPropertyName("clan")] public ClanData Clan { get; init; } = new();
}

public sealed class ClanEdit(string clanID) : ClanSettingsRequest<ClanResult>("edit_clan"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
}

public class ClanResult : ResponseData
{
    [JsonPropertyName("clan")] public ClanData Clan { get; init; } = new();
}

/// <summary>Fetches any clan with its members.</summary>
public sealed class GetClanInfo(string clanID) : GameRequest<ClanResult>("get_clan_info")
{
    [Parameter("clan_id")] public string ClanID => clanID;
}

/// <summary>Fetches the player's own clan with its history. Refused with <see cref="ErrorCode.NotFound"/> without a clan.</summary>
public sealed class GetPlayerClan() : GameRequest<GetPlayerClanResponse>("get_player_clan");

public sealed class GetPlayerClanResponse : ClanResult
{
    /// <summary>Everything but messages, with the open applications.</summary>
    [JsonPropertyName("activities")] public ClanMessage[] Activities { get; init; } = [];
    [JsonPropertyName("messages")] public ClanMessage[] Messages { get; init; } = [];
    [JsonPropertyName("friendly_sparring_request")] public FriendlyMatchEvent? FriendlyMatchEvent { get; init; }
}

/// <summary>Enters an open clan, or applies to one that takes requests.</summary>
public sealed class JoinClanRequest(string clanID) : GameRequest<JoinClanRequestResult>("clan_join_request")
{
    [Parameter("clan_id")] public string ClanID => clanID;
}

public sealed class JoinClanRequestResult : ResponseData
{
    public const string Joined = "JOINED", Sent = "SENT";

    [JsonPropertyName("status")] public string Status { get; init; } = "";

    /// <summary>Only after joining.</summary>
    [JsonPropertyName("clan_member")] public ClanMemberData? ClanMember { get; init; }
}

/// <summary>Withdraws the player's application.</summary>
public sealed class CancelClanRequest(string clanID) : GameRequest<CancelClanRequestResult>("cancel_clan_request"), IPlayerChange
{
    [Parameter("clan_id")] public string ClanID => clanID;

    public void Apply(PlayerData player) => player.ClanJoinRequests.Remove(ClanID);
}

public sealed class CancelClanRequestResult : ResponseData
{
    [JsonPropertyName("code")] public string Code { get; init; } = "OK";
}

public sealed class AcceptClanRequest(string clanID, string requesterID) : GameRequest<ClanResult>("accept_clan_request"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
    [Parameter("requester_id")] public string RequesterID => requesterID;
    [Parameter("clan_member_id")] public string? ActorID => PlayerID;
}

public sealed class DeclineClanRequest(string requesterID) : GameRequest<NoData>("decline_join_request")
{
    [Parameter("requester_id")] public string RequesterID => requesterID;
    [Parameter("clan_member_id")] public string? ActorID => PlayerID;
}

public sealed class LeaveClanRequest() : GameRequest<LeaveClanResult>("leave_clan");

/// <summary>The profile after leaving, and the card of an open request with the copies that had arrived.</summary>
public sealed class LeaveClanResult : PlayerResponse
{
    /// <summary>The name under which it is pushed to a player who was kicked.</summary>
    public const string KickedEvent = "KICKED_FROM_CLAN";

    [JsonPropertyName("received_card"), UpdatesPlayer] public PlayerCard? ClaimedCard { get; init; }
}

public sealed class KickMemberRequest(string kickedPlayerID) : GameRequest<KickMemberResponse>("kick_clan_member")
{
    [Parameter("kicked_player_id")] public string KickedPlayerID => kickedPlayerID;
    [Parameter("requester_player_id")] public string? ActorID => PlayerID;
}

/// <summary>Not a <see cref="PlayerResponse"/>: its user is the kicked player, not the one who asked.</summary>
public sealed class KickMemberResponse : ResponseData
{
    [JsonPropertyName("user")] public KickedUser KickUser { get; init; } = new("");

    /// <summary>When the player who asked may kick again.</summary>
    [JsonPropertyName("kick_cooldown_expired_ts")] public DateTime? NextKickTime { get; init; }

    public sealed record KickedUser([property: JsonPropertyName("player_id")] string PlayerID);
}

public sealed class ChangeMemberRoleRequest(string targetID, Role newRole) : GameRequest<ChangeMemberRoleResponse>("change_member_role")
{
    [Parameter("change_role_player_id")] public string TargetID => targetID;
    [Parameter("new_role")] public Role NewRole => newRole;
    [Parameter("requester_player_id")] public string? ActorID => PlayerID;
}

public sealed class ChangeMemberRoleResponse : ResponseData
{
    /// <summary>Two members when the leader passes the lead.</summary>
    [JsonPropertyName("clan_members")] public ClanMemberData[] ClanMembers { get; init; } = [];
}

/// <summary>Takes a settled application or a decline out of the clan's history.</summary>
public sealed class RemoveActivityMessage(string clanID, string messageID) : GameRequest<NoData>("remove_activity_message"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
    [Parameter("message_id")] public string MessageID => messageID;
}

/// <summary>Pushed to an applicant who was accepted.</summary>
public sealed class JoinedClanEvent : ResponseData
{
    public const string ActionName = "JOINED_CLAN";

    [JsonPropertyName("member_data")] public ClanMemberData MemberData { get; init; } = new();
}

/// <summary>Pushed to an applicant who was declined. The clan's chat gets a <see cref="DeclinedEvent"/> under the same name.</summary>
public sealed class DeclinedClanEvent : ResponseData
{
    public const string ActionName = "DECLINE_JOIN_REQUEST";

    [JsonPropertyName("clan_id")] public string ClanId { get; init; } = "";
    [JsonPropertyName("clan_name")] public string ClanName { get; init; } = "";
}
