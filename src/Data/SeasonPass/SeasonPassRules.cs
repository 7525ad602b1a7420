namespace Quenvar.Lirra.Data;

/// <summary>What one reward of the track is to a player.</summary>
public enum SeasonPassRewardState { Claimable, Claimed, LevelLocked, TierLocked }

/// <summary>One cell of the track: a level's reward in one tier.</summary>
public sealed record SeasonPassItem(SeasonPassTier Tier, SeasonPassReward Row)
{
    public int Level => Row.SeasonLevel;
    public RewardData Reward => Row.GetReward(Tier);

    /// <summary>Only the type decides: currencies and boxes by category have no id.</summary>
    public bool IsEmpty => Reward.Type == null;
}

// The rules of the season pass that game and server share.
public sealed partial class GameData
{
    /// <summary>The first season whose dates, both included, hold the moment.</summary>
    public SeasonPassData? GetRunningSeason(DateTime now) =>
        SeasonPassDataArray.FirstOrDefault(season => season.StartDate <= now && now <= season.EndDate);

    /// <summary>The rows of a track, by level.</summary>
    public SeasonPassReward[] GetSeasonRewards(string[] rewardIDs) =>
        [.. SeasonPassRewards.Where(row => rewardIDs.Contains(row.RewardID)).OrderBy(row => row.SeasonLevel)];

    public SeasonPassAction[] GetSeasonActions(SeasonPassData season) =>
        [.. SeasonPassActions.Where(action => season.SeasonActionIDs.Contains(action.ActionID)).OrderBy(action => action.SortOrder)];

    /// <summary>The levels that a premium product brings with it.</summary>
    public int GetSeasonLevelGain(string productID) =>
        GameProducts.FirstOrDefault(product => product.ProductID == productID) is { Payload: not "" } found
            ? JsonText.Read<SeasonPassUnlockPremiumPayload>(found.Payload)?.SeasonLevelGain ?? 0 : 0;
}

/// <summary>The part of a premium product's payload that the season reads.</summary>
public sealed record SeasonPassUnlockPremiumPayload([property: JsonPropertyName("season_level_gain")] int SeasonLevelGain = 0);
