namespace Quenvar.Lirra.Server;

/// <summary>What a key of "lirra://reward?key=..." gives. Without dates it holds for ever.</summary>
[ServerTable("reward_links")]
sealed record RewardLink
{
    [JsonPropertyName("key")] public string Key { get; init; } = "";
    [JsonPropertyName("start_date")] public DateTime StartDate { get; init; }
    [JsonPropertyName("end_date")] public DateTime EndDate { get; init; } = DateTime.MaxValue;
    [JsonPropertyName("rewards")] public RewardData[] Rewards { get; init; } = [];
}

/// <summary>Sends the reward of a link by mail, once for each player.</summary>
sealed class ClaimDeepLinkRewardAction : GameAction<ClaimDeepLinkRewardRequest, ClaimDeepLinkRewardResponse>
{
    protected override ClaimDeepLinkRewardResponse Answer(ClaimDeepLinkRewardRequest request, Account player)
    {
        var user = player.Data.User;
        var link = Table<RewardLink>().FirstOrDefault(row => row.Key == request.RewardKey && row.StartDate <= Now && Now < row.EndDate);
        if (link == null || user.ClaimedDeepLinks.Contains(link.Key))
            throw new Refused(ErrorCode.NotFound);
        user.ClaimedDeepLinks = [.. user.ClaimedDeepLinks, link.Key];
        SendMail(player, new PlayerInboxItem { Tag = InboxTag.Redeem, Message = "reward/link/mail", Rewards = link.Rewards });
        return new() { ClaimedDeepLinks = user.ClaimedDeepLinks };
    }
}
