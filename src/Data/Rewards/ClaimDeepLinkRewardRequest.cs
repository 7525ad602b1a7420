namespace Quenvar.Lirra.Data;

/// <summary>Redeems the key of a reward link; the reward comes to the inbox.</summary>
public sealed class ClaimDeepLinkRewardRequest(string rewardKey) : GameRequest<ClaimDeepLinkRewardResponse>("claim_deep_link_reward")
{
    [Parameter("reward_key")] public string RewardKey => rewardKey;
}

public sealed class ClaimDeepLinkRewardResponse : PlayerResponse
{
    /// <summary>Every key that the player has claimed, the new one included.</summary>
    [JsonPropertyName("claimed_deep_links")] public string[] ClaimedDeepLinks { get; init; } = [];

    public override void Apply(PlayerData player, GameData data) => player.User.ClaimedDeepLinks = ClaimedDeepLinks;
}
