/*
 * Pays players for watching films. StartFilmAction notes the film and its start in the account,
 * and the claim that follows calls UseViewing, which wants the same ID and enough time gone by,
 * and clears the note. The rewarded videos share one fixed ID, are limited in number and draw
 * their reward by weight, while an offer of the wall pays a set amount once per player. An account
 * holds one viewing, so starting another film replaces it.
 */
namespace Quenvar.Lirra.Server;

/// <summary>The film that a player began last.</summary>
sealed record FilmViewing([property: JsonPropertyName("offer_id")] string OfferID, [property: JsonPropertyName("start")] DateTime Start);

sealed partial class Account
{
    [JsonPropertyName("film_viewing")] public FilmViewing? FilmViewing { get; set; }
    [JsonPropertyName("claimed_wall_offers")] public List<string> ClaimedWallOffers { get; set; } = [];

    /// <summary>Uses up the viewing of a film, or refuses when it was not begun or has not had the time to end.</summary>
    public void UseViewing(string offerID, DateTime now)
    {
        // Without a viewing the ID on the left is null and differs from the one asked for, so the
        // second test, which reads Start, is not reached. A claim at exactly the required time
        // passes.
        if (FilmViewing?.OfferID != offerID || now - FilmViewing.Start < StartFilmRequest.Length * ServerClock.SlowPace)
            throw new Refused(ErrorCode.BadRequest, "refused/film-not-watched");
        // Each viewing pays once; the next claim needs a new start.
        FilmViewing = null;
    }
}

/// <summary>How often a row of the game data's ads rewards is drawn.</summary>
[ServerTable("adsWeights")]
sealed record AdsWeight([property: JsonPropertyName("id")] string ID, [property: JsonPropertyName("weight")] int Weight);

[ServerTable("offerWall")]
sealed record WallOffer(
    [property: JsonPropertyName("film")] string Film, [property: JsonPropertyName("hard_currency")] int HardCurrency);

/// <summary>Keeps the period of the rewarded videos.</summary>
sealed class RewardedVideos : ServerFeature
{
    public override void CatchUp(Account player) => player.Data.ResetAdsLimitIfDue(GameData.GameConfig, Now);

    /// <summary>
    /// Reports weights whose reward is missing from the game data. Drawing such a row would make
    /// the lookup with First in ClaimAdsRewardAction throw.
    /// </summary>
    public override IEnumerable<string> CheckContent() =>
        Table<AdsWeight>().Select(row => row.ID).Except(GameData.AdsRewardData.Select(row => row.ID))
            .Select(id => $"{ServerTables.FileOf(typeof(AdsWeight))} names the unknown reward \"{id}\"");
}

sealed class StartFilmAction : GameAction<StartFilmRequest>
{
    protected override void Execute(StartFilmRequest request, Account player)
    {
        if (request.OfferID != "" && !Table<WallOffer>().Any(offer => offer.Film == request.OfferID))
            throw new Refused(ErrorCode.NotFound);
        player.FilmViewing = new(request.OfferID, Now);
    }
}

sealed class ClaimAdsRewardAction : GameAction<ClaimAdsRewardRequest, ClaimAdsRewardResponse>
{
    protected override ClaimAdsRewardResponse Answer(ClaimAdsRewardRequest request, Account player)
    {
        var data = player.Data;
        if (data.AdsWatched >= GameData.GameConfig.LimitAdsWatched)
            throw new Refused(ErrorCode.BadRequest, "ads/dialog/no-ads-message");
        player.UseViewing("", Now);

        var weights = Table<AdsWeight>();
        var draw = Chance.Next(weights.Sum(row => row.Weight));
        // Takes each weight off the draw until it falls below zero, which relies on First going
        // through the rows in order and stopping at the match. With weights 70, 20 and 10, a draw
        // of 75 leaves 5 after the first row and -15 after the second, which is taken. A row of
        // weight 0 is not drawn.
        var drawn = weights.First(row => (draw -= row.Weight) < 0);
        var reply = new ClaimAdsRewardResponse { AdsWatched = ++data.AdsWatched, AdsResetTime = data.AdsResetTime };
        return Grant(player, [GameData.AdsRewardData.First(row => row.ID == drawn.ID).GetRewardData()], reply);
    }
}

sealed class GetOfferWallAction : GameAction<GetOfferWallRequest, GetOfferWallResponse>
{
    protected override GetOfferWallResponse Answer(GetOfferWallRequest request, Account player) => new()
    {
        Offers = [.. Table<WallOffer>().Select(o => new OfferWallOffer(o.Film, o.HardCurrency, player.ClaimedWallOffers.Contains(o.Film)))],
    };
}

sealed class ClaimOfferWallAction : GameAction<ClaimOfferWallRequest, RewardResponseData>
{
    protected override RewardResponseData Answer(ClaimOfferWallRequest request, Account player)
    {
        // The request only names the film; the amount comes from the server's table.
        var offer = Table<WallOffer>().FirstOrDefault(offer => offer.Film == request.OfferID) ?? throw new Refused(ErrorCode.NotFound);
        if (player.ClaimedWallOffers.Contains(offer.Film))
            throw new Refused(ErrorCode.BadRequest, "refused/film-paid");
        player.UseViewing(offer.Film, Now);
        // Kept by film, so two rows with the same film would pay only once between them.
        player.ClaimedWallOffers.Add(offer.Film);
        return Grant(player, [RewardData.Of(CurrencyID.HardCurrency, offer.HardCurrency)], new RewardResponseData());
    }
}
