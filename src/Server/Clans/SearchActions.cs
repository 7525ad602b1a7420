namespace Quenvar.Lirra.Server;

/// <summary>Finds clans by a part of their name and the filters that the request has, strongest first.</summary>
abstract class SearchClanAction<TRequest> : GameAction<TRequest, SearchClanResult> where TRequest : SearchClanRequest
{
    const int MaxResults = 50;

    protected override SearchClanResult Answer(TRequest request, Account player) => new()
    {
        ClanSearch = [.. Documents.Query(StoredClan.ByStrength).Containing(request.Name?.Trim() ?? "", MaxResults, clan =>
            (request.Country ?? clan.ClanCountry) == clan.ClanCountry && (request.Type ?? clan.Type) == clan.Type
            && clan.ClanPvpRatingRequired <= (request.PvpRatingRequired ?? long.MaxValue)).Select(found => found.Row)],
    };
}

sealed class SearchClanByNameAction : SearchClanAction<SearchClanByName>;
sealed class SearchClanAnyCountryAction : SearchClanAction<SearchClanAnyCountry>;
sealed class SearchClanAnyTypeAction : SearchClanAction<SearchClanAnyType>;
sealed class SearchClanByCountryAction : SearchClanAction<SearchClanByCountry>;

sealed class GetRecommendedClansAction : GameAction<GetRecommendedClans, GetRecommendedClansResult>
{
    const int MaxResults = 20;

    protected override GetRecommendedClansResult Answer(GetRecommendedClans request, Account player) => new()
    {
        RecommendedClans = [.. Documents.Query(StoredClan.ByStrength)
            .Top(MaxResults, clan => Feature<Memberships>().FindObstacle(player.Data.User, clan) == null).Select(found => found.Row)],
    };
}
