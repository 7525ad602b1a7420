using Quenvar.Lirra.Quests;
using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.Showcase;

/// <summary>A good day, at the end of a chapter.</summary>
[GalleryEntry("rewards")]
sealed class RewardGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        CurrentPlayer.CampaignManager.SetSelectedChapter(data.CampaignChapterDataArray[0].ChapterID);
        var (card, piece) = (data.Cards.First(row => row.Rarity == Rarity.Legendary), data.EquipmentWeapons.First(row => row.Rarity == Rarity.Rare));
        var reply = new RewardResponseData { HardCurrencyAdded = 60 };
        reply.RewardObjects.AddRange(
        [
            new PlayerCard(card.ID, 6) { Amount = 2 }, new PlayerEquipment { EquipmentDbId = "new", GameDataID = piece.ID, Level = 14 },
            new PlayerLootBox { LootBoxDatabaseID = "box", LootBoxGameDataID = data.LootBoxes[0].Id },
        ]);
        reply.ConvertedRewards.Add(new() { RewardAmountExceeded = 12, CurrencyAmount = 240, CurrencyID = CurrencyID.SoftCurrency });
        foreach (var item in reply.RewardObjects)
            item.UpdateAdditionalRewardData(new(), data);
        DialogManager.Show<RewardDialog>(dialog =>
        {
            dialog.Init(reply);
            dialog.SetShowCampaignReward();
        });
    }
}

/// <summary>From one level to the next.</summary>
[GalleryEntry("level-up")]
sealed class LevelUpGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        CurrentPlayer.Profile.XP = data.GetMinimumXPRequireToLevelUp(CurrentPlayer.Profile.Level) + 120;
        DialogManager.Show<QuestClaimXPRewardDialog>(dialog => dialog.Init(280)).DialogClosed += _ => Fill(data);
    }
}

/// <summary>Two steps up the ladder.</summary>
[GalleryEntry("rank-up")]
sealed class RankUpGallery : WidgetGallery
{
    protected override void Fill(GameData data) =>
        DialogManager.Show<RankProgressDialog>(dialog => dialog.Init(data.GetPVPRankByValue(7)!, data.GetPVPRankByValue(9)!)).DialogClosed += _ => Fill(data);
}
