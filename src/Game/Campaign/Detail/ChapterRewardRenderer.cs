namespace Quenvar.Lirra.Campaign;

/// <summary>One entry in a chapter's list of rewards.</summary>
/// <param name="Tag">Says when the reward is given: a text key, or empty.</param>
/// <param name="AnyOf">For a pool entry that names no card or piece: the rarity from which one is drawn.</param>
public sealed record ChapterReward(RewardData Reward, string Tag = "", bool IsClaimed = false, Rarity? AnyOf = null)
{
    const string Texts = "campaign-mode/chapter-detail-dialog/";

    /// <summary>XP, the first-win reward, then the random pool with its minimum amounts and each currency once.</summary>
    public static IEnumerable<ChapterReward> Of(ChapterNodeData chapter)
    {
        yield return new(new RewardData(RewardType.PlayerXp, Amount: chapter.Data.XpReward));
        yield return new(chapter.Data.GetRewardData(), Texts + "first-win", chapter.IsCompleted(CurrentPlayer.Data));
        HashSet<CurrencyID> currencies = [];
        // Stands on the first entry of the pool, for all of them.
        var tag = Texts + "one-of";
        foreach (var entry in GameData.Current.CampaignRewardPoolArray.Where(entry => entry.PoolID == chapter.Data.RandomRewardPoolID))
        {
            if (entry.RewardType?.Currency is { } currency && !currencies.Add(currency))
                continue;
            yield return new(new(entry.RewardType, entry.RewardID, entry.MinRewardAmount), tag,
                AnyOf: entry is { RewardID: "", RewardTypeID: not "" } ? Rarity.FromString(entry.RewardTypeID) : null);
            tag = "";
        }
    }
}

/// <summary>A chapter's rewards in a row that scrolls.</summary>
public sealed class ChapterRewardRenderer : Component
{
    [Element] SceneObject items = null!;

    [Element] public ScrollView ScrollPanel { get; private set; } = null!;

    public void SetItems(IEnumerable<ChapterReward> rewards)
    {
        foreach (var reward in rewards)
            World.Layouts.Build<ChapterRewardItem>(items).Setup(reward);
    }
}

/// <summary>One reward of a chapter, with its amount and name.</summary>
public sealed class ChapterRewardItem : Component
{
    [Element] CanvasGroup face = null!;
    [Element] RewardPicture picture = null!;
    [Element] Icon anyIcon = null!;
    [Element] Label amountText = null!;
    [Element] Label itemName = null!;
    [Element] SceneObject tag = null!;
    [Element] Label tagText = null!;
    [Element] SceneObject claimedPanel = null!;

    public void Setup(ChapterReward entry)
    {
        var reward = entry.Reward;
        var isCard = reward.Type == RewardType.Card;
        anyIcon.Visible = entry.AnyOf != null;
        if (entry.AnyOf is { } rarity)
        {
            anyIcon.Symbol = isCard ? "cards" : "helm";
            anyIcon.Color = World.Screen.Painter.FindColor(rarity.RarityColorText);
            itemName.Text = rarity.Colored($"campaign-mode/chapter-detail-dialog/any-{(isCard ? "card" : "piece")}".Get());
        }
        else
        {
            picture.Show(reward);
            itemName.Text = reward.GetRarity()?.Colored(reward.GetName()) ?? reward.GetName();
        }
        amountText.Text = reward.GetAmount();
        tag.SetActive(entry.Tag != "");
        tagText.Text = entry.Tag == "" ? "" : entry.Tag.Get();
        claimedPanel.SetActive(entry.IsClaimed);
        face.Alpha = entry.IsClaimed ? .35f : 1;
    }
}
