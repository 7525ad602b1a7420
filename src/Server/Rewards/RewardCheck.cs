namespace Quenvar.Lirra.Server;

/// <summary>
/// Grants every authored reward twice to a trial account, at the lowest and the highest rank, and names those that give nothing.
/// </summary>
sealed class RewardCheck : ServerFeature
{
    public override IEnumerable<string> CheckContent() =>
        from authored in InGameData().Concat(InServerTables())
        from reward in authored.Rewards
        where reward.Type != null
        let problem = Try(reward, GameData.PvpRanks[0]) ?? Try(reward, GameData.PvpRanks[^1])
        where problem != null
        select $"{authored.Place}: the reward {reward.Type!.Value} \"{reward.ID}\" {problem}";

    string? Try(RewardData reward, PVPRank rank)
    {
        var player = new Account();
        var user = player.Data.User;
        user.Level = Math.Max(1, (int)rank.PlayerLevelRequire);
        user.PVPRating = rank.PVPRatingRequire;
        Server.Features.CatchUp(player);
        using var reports = new ThreadReports();
        var (before, once, twice) = (JsonText.Write(player.Data), AfterGrant(), AfterGrant());
        return reports.Count > 0 ? $"fails: {reports[0]}" : once == before ? "gives nothing"
            : twice == once ? "gives nothing the second time" : null;

        string AfterGrant()
        {
            Grant(player, [reward], new RewardResponseData());
            return JsonText.Write(player.Data);
        }
    }

    IEnumerable<(string Place, RewardData[] Rewards)> InGameData()
    {
        var data = GameData;
        BaseEventReward[] bundles =
        [
            .. data.TournamentClanRewardLiveOps, .. data.TournamentPlayerRewardLiveOps, .. data.TournamentEndRewardLiveOps,
            .. data.TournamentRoundRewardLiveOps, .. data.BossFightClanRewards,
            .. data.BossFightSets.Select(set => set.MilestoneReward), .. data.BossFightGameData.Select(fight => fight.MilestoneReward),
        ];
        return
        [
            .. bundles.Select(row => (row.GetType().Name, row.GetRewardData())),
            .. data.SeasonPassRewards.Select(row =>
                Row($"{row.RewardID} level {row.SeasonLevel}", row.GetReward(SeasonPassTier.Free), row.GetReward(SeasonPassTier.Premium))),
            .. data.DailyLoginReward.Select(row => Row($"{row.Id} day {row.Day}", row.GetRewardData())),
            .. data.CampaignChapterDataArray.Select(row => Row(row.ChapterID, row.GetRewardData())),
            .. data.CampaignChallengeDataArray.Select(row => Row(row.ChallengeID, row.GetRewardData())),
            .. data.DailyQuests.Select(row => Row(row.ID, row.GetRewardData())),
            .. data.Quests.Concat(data.SponsorQuests).Select(row => Row(row.ID, new RewardData(RewardType.LootBox, row.LootBoxID))),
            .. data.AdsRewardData.Select(row => Row(row.ID, row.GetRewardData())),
            .. data.GameProducts.Select(row => Row(row.ProductID, [.. BuyProductAction.GetRewards(row, isFirstTime: true)])),
            Row("referral", [.. data.GameConfigLive.ReferralRewards, .. data.GameConfigLive.ReferralInviterRewards]),
        ];

        static (string, RewardData[]) Row(string place, params RewardData[] rewards) => (place, rewards);
    }

    /// <summary>Every list of rewards in a row of the server's own tables.</summary>
    IEnumerable<(string Place, RewardData[] Rewards)> InServerTables() =>
        from type in ServerTables.RowTypes
        from row in Server.Content.Tables.Read(type).Cast<object>().Index()
        from property in type.GetProperties()
        where property.PropertyType == typeof(RewardData[])
        select ($"{ServerTables.FileOf(type)} row {row.Index + 1}", (RewardData[])property.GetValue(row.Item)!);
}
