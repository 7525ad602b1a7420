namespace Quenvar.Lirra.Server;

/// <summary>Draws the rewards of a chapter and judges its challenges.</summary>
sealed class ChapterRewards : ServerFeature
{
    /// <summary>The repeatable rewards, the first-clear reward, and the rewards of challenges met for the first time.</summary>
    public IEnumerable<RewardData> ForVictory(
        Account player, CampaignChapterData chapter, IEnumerable<string> newChallenges, bool isFirstClear) =>
    [
        .. ForVisit(player, chapter),
        .. isFirstClear ? [chapter.GetRewardData()] : Array.Empty<RewardData>(),
        .. newChallenges.Select(GameData.GetCampaignChallengeDataByID).OfType<CampaignChallengeData>()
            .Select(challenge => challenge.GetRewardData()),
    ];

    /// <summary>The repeatable rewards: XP and one draw from the chapter's pool.</summary>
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

    /// <summary>
    /// The entry's item id, or a random item of its rarity that the player's rank has unlocked. When there is none, one of those that
    /// unlock first, since the chapter shows its pool to every rank. Null when nothing has this rarity.
    /// </summary>
    string? FindItem(Account player, CampaignRewardPoolData entry)
    {
        if (entry.RewardID != "" || entry.RewardType != RewardType.Card && entry.RewardType != RewardType.Equipment)
            return entry.RewardID;
        var rank = player.Data.User.GetPVPRank(GameData)?.Rank ?? 1;
        var rarity = Rarity.FromString(entry.RewardTypeID);
        var items = entry.RewardType == RewardType.Card
            ? GameData.Cards.Where(card => card.Rarity == rarity).Select(card => (card.ID, card.UnlockRank))
            : GameData.Equipments.Where(piece => piece.Rarity == rarity).Select(piece => (piece.ID, piece.UnlockRank));
        return items.GroupBy(item => Math.Max(rank, item.UnlockRank), item => item.ID).MinBy(group => group.Key)?.ToArray() is { } found
            ? found[Chance.Next(found.Length)] : null;
    }

    /// <summary>The challenges that a won battle has met.</summary>
    public static IEnumerable<string> GetMetChallenges(
        GameData data, CampaignChapterData chapter, BattleResult result, WeaponType weapon) =>
        from id in chapter.ChallengeIDs
        where id != "" && data.GetCampaignChallengeDataByID(id) is { } challenge && IsMet(data, challenge, result, weapon)
        select id;

    static bool IsMet(GameData data, CampaignChallengeData challenge, BattleResult result, WeaponType weapon)
    {
        var type = challenge.ObjectiveType;
        var value = challenge.ObjectValue;
        return type == ChallengeType.MustUse ? result.HasUsed(value, weapon, data)
            : type == ChallengeType.MustNotUse ? !result.HasUsed(value, weapon, data)
            : type == ChallengeType.FinalHit ? result.FinalHitCards.LastOrDefault() == value
            : type == ChallengeType.WithIn ? int.TryParse(value, out var seconds) && result.RoundsTime.Sum() <= seconds
            : type == ChallengeType.MustHave && value == "flawless_round" && result.RoundsFlawless.Contains(1);
    }
}
