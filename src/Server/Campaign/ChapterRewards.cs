namespace Quenvar.Lirra.Server;

/// <summary>What a chapter of the campaign gives, and for what.</summary>
sealed class ChapterRewards : ServerFeature
{
    /// <summary>Everything for a victory: the chapter's own reward comes once, each challenge too, and something of its pool every time.</summary>
    public IEnumerable<RewardData> ForVictory(Account player, CampaignChapterData chapter, IEnumerable<string> newChallenges, bool isFirstClear) =>
    [
        .. ForVisit(player, chapter),
        .. isFirstClear ? [chapter.GetRewardData()] : Array.Empty<RewardData>(),
        .. newChallenges.Select(GameData.GetCampaignChallengeDataByID).OfType<CampaignChallengeData>().Select(challenge => challenge.GetRewardData()),
    ];

    /// <summary>What there is each time.</summary>
    public IEnumerable<RewardData> ForVisit(Account player, CampaignChapterData chapter)
    {
        yield return new(RewardType.PlayerXp, Amount: chapter.XpReward);
        if (Draw(player, chapter.RandomRewardPoolID) is { } found)
            yield return found;
    }

    RewardData? Draw(Account player, string poolID)
    {
        var pool = (from entry in GameData.CampaignRewardPoolArray
                    where entry.PoolID == poolID
                    let item = FindItem(player, entry)
                    where item != null
                    select (Entry: entry, Item: item)).ToArray();
        var (drawn, id) = RandomUtils.WeightedRandom(pool, found => found.Entry.Weight, Chance);
        return drawn == null ? null : new(drawn.RewardType, id, Chance.Next(drawn.MinRewardAmount, drawn.MaxRewardAmount + 1));
    }

    /// <summary>The item of an entry, or any of its rarity that players of this rank can find; amounts have none.</summary>
    string? FindItem(Account player, CampaignRewardPoolData entry)
    {
        if (entry.RewardID != "" || entry.RewardType != RewardType.Card && entry.RewardType != RewardType.Equipment)
            return entry.RewardID;
        var (rank, rarity) = (player.Data.User.GetPVPRank(GameData)?.Rank ?? 1, Rarity.FromString(entry.RewardTypeID));
        string[] found = entry.RewardType == RewardType.Card
            ? [.. GameData.Cards.Where(card => card.Rarity == rarity && card.UnlockRank <= rank).Select(card => card.ID)]
            : [.. GameData.Equipments.Where(piece => piece.Rarity == rarity && piece.UnlockRank <= rank).Select(piece => piece.ID)];
        return found.Length == 0 ? null : found[Chance.Next(found.Length)];
    }

    /// <summary>The challenges that a won battle has met.</summary>
    public static IEnumerable<string> GetMetChallenges(GameData data, CampaignChapterData chapter, BattleResult result, WeaponType weapon) =>
        from id in chapter.ChallengeIDs
        where id != "" && data.GetCampaignChallengeDataByID(id) is { } challenge && IsMet(data, challenge, result, weapon)
        select id;

    static bool IsMet(GameData data, CampaignChallengeData challenge, BattleResult result, WeaponType weapon)
    {
        var (type, value) = (challenge.ObjectiveType, challenge.ObjectValue);
        return type == ChallengeType.MustUse ? result.HasUsed(value, weapon, data)
            : type == ChallengeType.MustNotUse ? !result.HasUsed(value, weapon, data)
            : type == ChallengeType.FinalHit ? result.FinalHitCards.LastOrDefault() == value
            : type == ChallengeType.WithIn ? int.TryParse(value, out var seconds) && result.RoundsTime.Sum() <= seconds
            : type == ChallengeType.MustHave && value == "flawless_round" && result.RoundsFlawless.Contains(1);
    }
}
