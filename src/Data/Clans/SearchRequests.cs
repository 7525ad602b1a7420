namespace Quenvar.Lirra.Data;

/// <summary>A clan in a list.</summary>
public sealed record ClanSearchResultData
{
    [JsonPropertyName("clan_id")] public string ID { get; init; } = "";
    [JsonPropertyName("clan_name")] public string Name { get; init; } = "";
    [JsonPropertyName("members_amount")] public int MembersAmount { get; init; }

    /// <summary>The clan's strength.</summary>
    [JsonPropertyName("pvp_score")] public long PVPScore { get; init; }
    [JsonPropertyName("clan_badge")] public ClanBadgeData Badge { get; init; } = new();
    [JsonPropertyName("clan_type")] public ClanType Type { get; init; }
    [JsonPropertyName("clan_pvp_rating_required")] public long ClanPvpRatingRequired { get; init; }
    [JsonPropertyName("clan_country")] public string ClanCountry { get; init; } = "";

    public static ClanSearchResultData Of(ClanData clan, int memberCount, long strength) => new()
    {
        ID = clan.ID, Name = clan.Name, MembersAmount = memberCount, PVPScore = strength, Badge = clan.Badge, Type = clan.Type,
        ClanPvpRatingRequired = clan.PvpRatingRequired, ClanCountry = clan.Country,
    };
}

/// <summary>Finds clans by a part of their name. A filter that is null is not sent and matches every clan.</summary>
public abstract class SearchClanRequest(string actionName) : GameRequest<SearchClanResult>(actionName)
{
    [Parameter("name")] public string? Name { get; init; }
    [Parameter("country")] public string? Country { get; init; }
    [Parameter("clan_type")] public ClanType? Type { get; init; }

    /// <summary>Clans that ask for more are left out.</summary>
    [Parameter("pvp_rating_required")] public long? PvpRatingRequired { get; init; }

    /// <summary>The one of the four searches that takes these filters.</summary>
    public static SearchClanRequest For(string name, string country, ClanType type, long? rating) => (country, type) switch
    {
        (GameDataCountry.AnyCountryCode, ClanType.Any) => new SearchClanByName { Name = name, PvpRatingRequired = rating },
        (GameDataCountry.AnyCountryCode, _) => new SearchClanAnyCountry { Name = name, Type = type, PvpRatingRequired = rating },
        (_, ClanType.Any) => new SearchClanAnyType { Name = name, Country = country, PvpRatingRequired = rating },
        _ => new SearchClanByCountry { Name = name == "" ? null : name, Country = country, Type = type, PvpRatingRequired = rating },
    };
}

public sealed class SearchClanByName() : SearchClanRequest("search_clan_by_name");
public sealed class SearchClanAnyCountry() : SearchClanRequest("search_clan_any_country");
public sealed class SearchClanAnyType() : SearchClanRequest("search_clan_any_type");
public sealed class SearchClanByCountry() : SearchClanRequest("search_clan_by_country");

public sealed class SearchClanResult : ResponseData
{
    [JsonPropertyName("clan_search")] public ClanSearchResultData[] ClanSearch { get; init; } = [];
}

/// <summary>Lists clans that the player could join or apply to now.</summary>
public sealed class GetRecommendedClans() : GameRequest<GetRecommendedClansResult>("get_recommended_clans");

public sealed class GetRecommendedClansResult : ResponseData
{
    [JsonPropertyName("recommended_clans")] public ClanSearchResultData[] RecommendedClans { get; init; } = [];
}

/// <summary>A player who can be invited.</summary>
public sealed record ClanSearchInviteItemData
{
    [JsonPropertyName("player_id")] public string PlayerId { get; init; } = "";
    [JsonPropertyName("name")] public string PlayerName { get; init; } = "";
    [JsonPropertyName("level")] public int Level { get; init; }
    [JsonPropertyName("pvp_rating")] public long PvpRating { get; init; }
    [JsonPropertyName("clan_badge")] public ClanBadgeData? ClanBadge { get; init; }
}

public sealed class ClanRecommendedInviteRequest(string clanID)
    : GameRequest<ClanSearchInviteModel>("get_clan_recommended_invite"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
}

/// <summary>Finds players without a clan by name or id.</summary>
public sealed class ClanSearchInviteRequest(string search) : GameRequest<ClanSearchInviteModel>("search_player_to_invite")
{
    [Parameter("search")] public string Search => search;
}

public sealed class ClanSearchInviteModel : ResponseData
{
    [JsonPropertyName("users")] public ClanSearchInviteItemData[] ClanSearchInviteItems { get; init; } = [];
}

public sealed class ClanInviteRequest(string receiverID, string clanID)
    : GameRequest<ClanInviteResult>("invite_player_to_clan"), IClanRequest
{
    [Parameter("receiver_player_id")] public string ReceiverID => receiverID;
    [Parameter("clan_id")] public string ClanID => clanID;
    [Parameter("sender_player_id")] public string? ActorID => PlayerID;
}

public sealed class ClanInviteResult : ResponseData
{
    [JsonPropertyName("invited")] public bool Invited { get; init; }
}
