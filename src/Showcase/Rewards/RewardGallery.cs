/*
 * Feeds hand-made rewards to the dialogs and cells that display them. The two galleries built on
 * RewardDialog make a reply, apply it to the current player's data, and only then show it,
 * skipping the animation to reach the finished picture. RewardCellGallery fills bare panels
 * without any reply. The level-up and rank-up galleries call Fill again whenever their dialog
 * closes, so they repeat for as long as they are open.
 */
using Quenvar.Lirra.Quests;
using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.Showcase;

/// <summary>One reward of each kind, at the end of a chapter.</summary>
[GalleryEntry("rewards")]
sealed class RewardGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var campaign = CurrentPlayer.CampaignManager;
        // Gives the campaign a chapter to return to before the dialog opens with its campaign
        // reward. The first episode and its first chapter must exist.
        campaign.Return = new(campaign.EpisodeNodes[0].Chapters[0]);
        // Marks the explanation of converted rewards as already seen, so that its popup does not
        // cover the dialog.
        Preferences.SetInt("ShownConvertToCurrencyPopup", 1);
        var (card, piece) =
            (data.Cards.First(row => row.Rarity == Rarity.Legendary), data.EquipmentWeapons.First(row => row.Rarity == Rarity.Rare));
        var capped = CurrentPlayer.Data.Cards[0];
        // Fills the card up to the limit, to match the conversion below, where 12 surplus copies
        // become 240 of currency, 20 for each. The limit is the one for common cards, so the
        // player's first card is taken to be common.
        capped.Amount = data.GameConfigLive.GetCardCollectingLimit(Rarity.Common);
        // A conversion points to its reward by id, which is why the capped card is in both lists.
        // It is the player's own card object, not a new one.
        var reply = new RewardResponseData
        {
            HardCurrencyAdded = 60,
            RewardObjects =
            [
                new PlayerCard(card.ID, 1) { Amount = 2 }, new PlayerEquipment { EquipmentDbId = "new", GameDataID = piece.ID, Level = 14 },
                new PlayerLootBox { LootBoxDatabaseID = "box", LootBoxGameDataID = "LB-quest-amazing" }, capped,
            ],
            ConvertedRewards = [new() { RewardGameDataID = capped.GameDataID, RewardAmountExceeded = 12, CurrencyAmount = 240 }],
        };
        reply.Apply(CurrentPlayer.Data, data);
        var dialog = RewardDialog.Show(reply);
        dialog.SetShowCampaignReward();
        dialog.RewardPanel.SkipAnimationSequence();
    }
}

/// <summary>Every kind of cosmetic, one of them owned already, in a row that scrolls.</summary>
[GalleryEntry("rewards-cosmetics")]
sealed class CosmeticRewardGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        // The first background is one the player already owns, so it is listed both as a reward
        // and as converted into currency. He must own at least one.
        var reply = new RewardResponseData
        {
            RewardObjects =
            [
                CurrentPlayer.Data.Backgrounds[0], new PlayerEquipmentSkin { CosmeticID = "SK-ember-helmet" },
                new PlayerFullBodySkinSet { CosmeticID = "FB-statue" }, new PlayerEmote { CosmeticID = "EM-jig" },
                new PlayerEmoticon { CosmeticID = "EI-sheep" }, new PlayerIntroBanner { CosmeticID = "IB-torch" },
                new PlayerChatBubble { CosmeticID = "CB-steel" },
            ],
            ConvertedRewards = [new() { RewardGameDataID = CurrentPlayer.Data.Backgrounds[0].CosmeticID, CurrencyAmount = 900 }],
        };
        reply.Apply(CurrentPlayer.Data, data);
        RewardDialog.Show(reply).RewardPanel.SkipAnimationSequence();
    }
}

/// <summary>The small cells that other screens embed, in three sizes; the last row is dimmed.</summary>
[GalleryEntry("reward-cells")]
sealed class RewardCellGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var column = Object.Create("Column").Add<Column>();
        (column.Spacing, column.Align) = (32, new(.5f));
        // The size also marks the row to dim: 100 is compared again below, so both places must
        // change together.
        foreach (var size in (int[])[128, 96, 72, 100])
        {
            var panel = World.Layouts.Build<RewardItemPanel>(column.Object);
            panel.CellSize = size;
            // Each row gets the same twelve rewards, so that only size and dimming differ. The
            // loot box is given by category instead of by id.
            panel.Init(
                new(RewardType.Card, "LS-AT-023", 4), new(RewardType.Equipment, "EQ-marshal-ls"), new(RewardType.Skin, "SK-ember-helmet"),
                new(RewardType.LootBox, Amount: 2) { Category = LootBoxCategory.Tournament }, new(RewardType.SoftCurrency, Amount: 10_000),
                new(RewardType.CampaignEnergy, Amount: 5), new(RewardType.PlayerXp, Amount: 120), new(RewardType.Emote, "EM-jig"),
                new(RewardType.Emoticon, "EI-crown"), new(RewardType.IntroBanner, "IB-torch"), new(RewardType.ChatBubble, "CB-ember"),
                new(RewardType.BackgroundImage, "BG-grove"));
            // The cells are dimmed after Init, which is what fills the panel with them.
            foreach (var cell in panel.AllRewardItems)
                cell.SetDim(size == 100);
        }
    }
}

/// <summary>Claimed experience that leads to the next level.</summary>
[GalleryEntry("level-up")]
sealed class LevelUpGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        // Puts the total 120 past the threshold of the next level. Counted back by the 280
        // claimed, the start lies 160 short of it, so the claim crosses the level. It is set anew
        // on each repeat.
        CurrentPlayer.Profile.XP = data.GetMinimumXPRequireToLevelUp(CurrentPlayer.Profile.Level) + 120;
        DialogManager.Show<QuestClaimXPRewardDialog>(dialog => dialog.Init(280)).DialogClosed += _ => Fill(data);
    }
}

/// <summary>The progress dialog for a rise by two ranks.</summary>
[GalleryEntry("rank-up")]
sealed class RankUpGallery : WidgetGallery
{
    /// <summary>
    /// Both ranks come from the game data and not from the player, whose own rating stays
    /// untouched. Going from 7 to 9 passes over 8, which makes the rise two ranks.
    /// </summary>
    protected override void Fill(GameData data) =>
        DialogManager.Show<RankProgressDialog>(dialog => dialog.Init(data.GetPVPRankByValue(7)!, data.GetPVPRankByValue(9)!))
            .DialogClosed += _ => Fill(data);
}
