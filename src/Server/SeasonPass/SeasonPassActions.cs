namespace Quenvar.Lirra.Server;

sealed class SeasonPassClaimRewardAction : GameAction<SeasonPassClaimRewardRequest, SeasonPassClaimModel>
{
    protected override SeasonPassClaimModel Answer(SeasonPassClaimRewardRequest request, Account player)
    {
        var seasons = Feature<Seasons>();
        var reply = new SeasonPassClaimModel();
        var track = GameData.GetSeasonRewards(seasons.Require(player, reply).RewardIDs);
        var tier = request.Tier switch { 0 => SeasonPassTier.Free, 1 => SeasonPassTier.Premium, _ => null };
        var claimable = player.Data.SeasonPassProgression.GetClaimable(track);
        return seasons.Claim(player, Array.FindAll(claimable, item => item.Level == request.RewardLevel && item.Tier == tier), reply);
    }
}

sealed class SeasonPassClaimAllAction : GameAction<SeasonPassClaimAllRequest, SeasonPassClaimModel>
{
    protected override SeasonPassClaimModel Answer(SeasonPassClaimAllRequest request, Account player)
    {
        var seasons = Feature<Seasons>();
        var reply = new SeasonPassClaimModel();
        var track = GameData.GetSeasonRewards(seasons.Require(player, reply).RewardIDs);
        return seasons.Claim(player, player.Data.SeasonPassProgression.GetClaimable(track), reply);
    }
}

/// <summary>Sells the next levels to a player with the premium tier.</summary>
sealed class SeasonPassPurchaseLevelAction : GameAction<SeasonPassPurchaseLevelRequest, SeasonPassClaimModel>
{
    protected override SeasonPassClaimModel Answer(SeasonPassPurchaseLevelRequest request, Account player)
    {
        var season = Feature<Seasons>().Require(player, new());
        var progression = player.Data.SeasonPassProgression;
        var count = progression.GetTotalAdditionalLevel(season);
        if (!progression.IsPremiumTierUnlocked || count <= 0)
            throw new Refused(ErrorCode.BadRequest);
        player.Pay(CurrencyID.HardCurrency, count * season.HardCurrencyPerAdditionalLevel);
        Feature<Seasons>().AddLevels(player, season, count);
        return new() { User = player.Data.User, SeasonPassProgression = progression };
    }
}
