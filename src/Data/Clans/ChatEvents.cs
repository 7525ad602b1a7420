namespace Quenvar.Lirra.Data;

public sealed class OnlineEvent() : ChatEvent(ChatEventType.Online)
{
    [JsonPropertyName("clan_member")] public required ClanMemberData ClanMemberData { get; init; }
}

public sealed class OfflineEvent() : ChatEvent(ChatEventType.Offline)
{
    [JsonPropertyName("clan_member")] public required ClanMemberData ClanMemberData { get; init; }
}

/// <summary>A member's message.</summary>
public sealed class SayEvent() : ChatEvent(ChatEventType.Say)
{
    [JsonPropertyName("user_message")] public string UserMessage { get; init; } = "";
    [JsonPropertyName("role")] public Role Role { get; init; }
    [JsonPropertyName("chat_bubble_id")] public string? ChatBubbleID { get; init; }

    /// <summary>An emoticon from one of the member's slots, in place of a text.</summary>
    [JsonPropertyName("emoticon_id")] public string? EmoticonID { get; init; }

    /// <summary>Residents send this in place of a text, so that each player reads it in the own language.</summary>
    [JsonPropertyName("line")] public SpokenLine? Line { get; init; }
}

/// <summary>The text key of a <see cref="GameDataChatLine"/> and what goes into its placeholders.</summary>
public sealed record SpokenLine([property: JsonPropertyName("key")] string Key)
{
    /// <summary>Inserted as they are, by placeholder name.</summary>
    [JsonPropertyName("values")] public Dictionary<string, string> Values { get; init; } = [];

    /// <summary>Text keys, such as a card's name, by placeholder name.</summary>
    [JsonPropertyName("keys")] public Dictionary<string, string> Keys { get; init; } = [];
}

/// <summary>An application; the owner is the applicant.</summary>
public sealed class JoinRequestEvent() : ChatEvent(ChatEventType.JoinRequest)
{
    [JsonPropertyName("potential_member")] public required PotentialMember Member { get; init; }

    public sealed record PotentialMember
    {
        [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
        [JsonPropertyName("player_name")] public string PlayerName { get; init; } = "";
        [JsonPropertyName("level")] public string PlayerLevel { get; init; } = "";
        [JsonPropertyName("socialnet_id")] public string SocialnetID { get; init; } = "";
    }
}

/// <summary>The owner is the member who accepted the application.</summary>
public sealed class AcceptJoinEvent() : ChatEvent(ChatEventType.AcceptJoinRequest)
{
    [JsonPropertyName("new_member_id")] public string NewMemberID { get; init; } = "";
    [JsonPropertyName("new_member_name")] public string NewMemberName { get; init; } = "";
}

/// <summary>The owner is the member who declined the application.</summary>
public sealed class DeclinedEvent() : ChatEvent(ChatEventType.RequestDecline)
{
    [JsonPropertyName("declined_player_id")] public string DeclinedPlayerID { get; init; } = "";
    [JsonPropertyName("declined_player_name")] public string DeclinedName { get; init; } = "";
    [JsonPropertyName("clan_member_player_id")] public string MemberID { get => OwnerID; init => OwnerID = value; }
    [JsonPropertyName("clan_member_player_name")] public string MemberName { get => OwnerName; init => OwnerName = value; }
}

/// <summary>The owner withdrew an application.</summary>
public sealed class CancelEvent() : ChatEvent(ChatEventType.RequestCancel)
{
    [JsonPropertyName("player_name")] public string CancelName { get => OwnerName; init => OwnerName = value; }
}

public sealed class JoinedEvent() : ChatEvent(ChatEventType.Joined)
{
    [JsonPropertyName("new_member")] public required ClanMemberData ClanMemberData { get; init; }
}

public sealed class LeftEvent() : ChatEvent(ChatEventType.Left);

public sealed class KickEvent() : ChatEvent(ChatEventType.Kicked)
{
    [JsonPropertyName("kicker_player_id")] public string KickerPlayerID { get => OwnerID; init => OwnerID = value; }
    [JsonPropertyName("kicker_name")] public string KickerName { get => OwnerName; init => OwnerName = value; }
    [JsonPropertyName("kicked_player_id")] public string KickedPlayerID { get; init; } = "";
    [JsonPropertyName("kicked_name")] public string KickedName { get; init; } = "";
}

public sealed class EditEvent() : ChatEvent(ChatEventType.Edit)
{
    [JsonPropertyName("clan")] public required ClanData ClanData { get; init; }
}

public sealed class ChangedNameEvent() : ChatEvent(ChatEventType.ChangedName)
{
    [JsonPropertyName("player_new_name")] public string NewName { get; init; } = "";
}

/// <summary>A promotion or a demotion; the owner is the member who decided it.</summary>
public sealed class ChangedMemberRoleEvent() : ChatEvent(ChatEventType.Promoted)
{
    [JsonPropertyName("new_role")] public Role Role { get; init; }
    [JsonPropertyName("old_role")] public Role OldRole { get; init; }
    [JsonPropertyName("requester_player_id")] public string Manager { get => OwnerID; init => OwnerID = value; }
    [JsonPropertyName("requester_name")] public string ManagerName { get => OwnerName; init => OwnerName = value; }
    [JsonPropertyName("role_changed_player_id")] public string ChangedPlayerID { get; init; } = "";
    [JsonPropertyName("role_changed_name")] public string ChangedPlayerName { get; init; } = "";

    public bool IsPromotion() => Role.Outranks(OldRole);
}

public sealed class UpdatePVPRatingEvent() : ChatEvent(ChatEventType.UpdatedPVPRating)
{
    [JsonPropertyName("updated_pvp_rating")] public long UpdatedPVPRating { get; init; }
}

public sealed class DonationRequestEvent() : ChatEvent(ChatEventType.DonationRequest)
{
    [JsonPropertyName("card_code")] public string CardID { get; init; } = "";
    [JsonPropertyName("amount")] public int Amount { get; init; }
}

/// <summary>The owner is the donor.</summary>
public sealed class DonationReceivedEvent() : ChatEvent(ChatEventType.DonationReceived)
{
    [JsonPropertyName("requester_id")] public string RequesterID { get; init; } = "";
    [JsonPropertyName("requester_name")] public string RequesterName { get; init; } = "";
    [JsonPropertyName("donor_id")] public string DonorID { get => OwnerID; init => OwnerID = value; }
    [JsonPropertyName("donor_name")] public string DonorName { get => OwnerName; init => OwnerName = value; }

    /// <summary>Everything that the request holds so far, by donor.</summary>
    [JsonPropertyName("received_card")] public Dictionary<string, int> ReceivedCards { get; init; } = [];
}

public sealed class DonationClaimEvent() : ChatEvent(ChatEventType.CardClaim);

/// <summary>The owner challenges the clan to a friendly match.</summary>
public sealed class FriendlyMatchEvent() : ChatEvent(ChatEventType.FriendlyMatchRequest)
{
    /// <summary>Seconds until the challenge lapses.</summary>
    [JsonPropertyName("request_remaining_time")] public int RemainingTime { get; init; }

    /// <summary>The relay region in which both will meet.</summary>
    [JsonPropertyName("region")] public string Region { get; init; } = "";
}

public sealed class CancelFriendlySparringEvent() : ChatEvent(ChatEventType.CancelFriendlyMatch);

/// <summary>The owner is the member who accepted the challenge.</summary>
public sealed class AcceptFriendlySparringEvent() : ChatEvent(ChatEventType.AcceptFriendlyMatch)
{
    [JsonPropertyName("challenged_id")] public string ChallengerID { get; init; } = "";
    [JsonPropertyName("challenged_name")] public string ChallengerName { get; init; } = "";
}

public sealed class FriendlySparringResultEvent() : ChatEvent(ChatEventType.FriendlyMatchResult)
{
    [JsonPropertyName("opponent_id")] public string OpponentID { get; init; } = "";
    [JsonPropertyName("opponent_name")] public string OpponentName { get; init; } = "";

    /// <summary>How the match ended for the owner.</summary>
    [JsonPropertyName("match_res")] public BattleWinState MatchResult { get; init; }
}

public sealed class TournamentRegisterEvent() : ChatEvent(ChatEventType.TournamentRegistered)
{
    [JsonPropertyName("tournament_id")] public string TournamentID { get; init; } = "";
}

public sealed class TournamentUnregisterEvent() : ChatEvent(ChatEventType.TournamentUnregistered)
{
    [JsonPropertyName("unregistered_tournament_id")] public string TournamentID { get; init; } = "";
}
