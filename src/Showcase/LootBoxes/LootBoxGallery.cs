/*
 * Puts the loot box dialogs and models on show in fixed states, one gallery entry for each.
 * BoxGallery receives the game data in Fill and passes the player's boxes to Show, which its
 * subclasses override to open their dialog. Those that need a box already opened call Opened,
 * which makes up the contents and applies them to the current player. Several entries take the box
 * at index 1, so the gallery's player must own at least two.
 */
using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.Showcase;

/// <summary>Shows something with the boxes of the gallery's player.</summary>
abstract class BoxGallery : WidgetGallery
{
    protected override void Fill(GameData data) => Show(LootBoxManager.PlayerLootBoxes);

    protected abstract void Show(PlayerRecords<PlayerLootBox> boxes);

    /// <summary>A made-up opening with so many cards and pieces of equipment.</summary>
    protected static OpenedLootBox Opened(PlayerLootBox box, int cards, int pieces)
    {
        var data = GameData.Current;
        // The contents are the same on each run. Cards are taken from the seventh on; armour is
        // taken at indices 1, 15, 29, 43 and so on, so four pieces come from four distant places
        // in the list. Take gives fewer without an error if the data runs short.
        var contents = new RewardResponseData
        {
            SoftCurrencyAdded = 840,
            RewardObjects =
            [
                .. data.Cards.Skip(6).Take(cards).Select(card => new PlayerCard(card.ID, 1) { Amount = 8 }),
                .. data.EquipmentArmors.Where((_, index) => index % 14 == 1).Take(pieces)
                    .Select(piece => new PlayerEquipment { EquipmentDbId = $"new {piece.ID}", GameDataID = piece.ID, Level = 12 }),
            ],
        };
        // Changes the signed-in player's data, not just the picture, and happens before a dialog
        // gets the opened box.
        contents.Apply(CurrentPlayer.Data, data);
        return new(box, 0, contents);
    }
}

[GalleryEntry("loot-boxes")] sealed class LootBoxRowGallery : DialogGallery<LootBoxDialog>;

[GalleryEntry("loot-boxes-empty")]
sealed class EmptyLootBoxGallery : BoxGallery
{
    protected override void Show(PlayerRecords<PlayerLootBox> boxes)
    {
        // The row must be emptied before the dialog opens, so that it starts without boxes.
        boxes.Clear();
        DialogManager.Show<LootBoxDialog>();
    }
}

[GalleryEntry("loot-box-received")]
sealed class ReceivedLootBoxGallery : BoxGallery
{
    /// <summary>
    /// Leaves out the first two boxes and hands over the rest as a new collection, which is empty
    /// if the player has two or fewer.
    /// </summary>
    protected override void Show(PlayerRecords<PlayerLootBox> boxes) => LootBoxManager.DisplayReceivedLootBox([.. boxes.Skip(2)]);
}

/// <summary>The opening and the reveal, at their own pace.</summary>
[GalleryEntry("loot-box-opening")]
sealed class LootBoxOpeningGallery : BoxGallery
{
    protected override void Show(PlayerRecords<PlayerLootBox> boxes) =>
        DialogManager.Show<LootBoxOpeningDialog>(dialog => dialog.Init(Opened(boxes[1], 4, 1), null));
}

/// <summary>The fullest box: two rows.</summary>
[GalleryEntry("loot-box-rewards")]
sealed class LootBoxRewardGallery : BoxGallery
{
    /// <summary>
    /// Eight cards and four pieces of equipment, besides the currency. The animation is skipped so
    /// that the final layout shows at once; the panel is searched for among inactive objects too,
    /// as it may not be switched on yet.
    /// </summary>
    protected override void Show(PlayerRecords<PlayerLootBox> boxes) => DialogManager
        .Show<LootBoxRewardDialog>(dialog => dialog.Init(Opened(boxes[1], 8, 4)))
        .Object.GetInChildren<RewardItemPanel>(includeInactive: true)!.SkipAnimationSequence();
}

[GalleryEntry("loot-box-info")]
sealed class LootBoxInfoGallery : BoxGallery
{
    protected override void Show(PlayerRecords<PlayerLootBox> boxes) => LootBoxInfoDialog.Show(boxes[1].GetGameData());
}

/// <summary>The rows of <see cref="LootBoxRandomChanceItem"/>.</summary>
[GalleryEntry("loot-box-chances")]
sealed class LootBoxChanceGallery : BoxGallery
{
    /// <summary>
    /// Opens the sub-dialog directly, with the card rarities worked out from the second box's game
    /// data.
    /// </summary>
    protected override void Show(PlayerRecords<PlayerLootBox> boxes) => DialogManager.Show<LootBoxInfoSubDialog>(dialog =>
        dialog.Init(RewardType.Card, boxes[1].GetGameData().GetRarities(RewardType.Card, GameData.Current)));
}

[GalleryEntry("loot-box-event-info")]
sealed class EventLootBoxInfoGallery : WidgetGallery
{
    /// <summary>
    /// Needs at least one event box in the game data, but none owned by the player.
    /// </summary>
    protected override void Fill(GameData data) => EventLootBoxInfoPanel.Show(data.EventLootboxes[0]);
}

/// <summary>Every symbol, in the colourings by turns.</summary>
[GalleryEntry("loot-box-models")]
sealed class LootBoxModelGallery : DialogGallery
{
    protected override void Show()
    {
        var renderer = Object.Create("Boxes").Add<LootBoxRenderer>();
        (renderer.Distance, renderer.Height3D) = (8.6f, 1.75f);
        // The types repeat when there are more symbols than types. The grid has five columns
        // centred on x = 0, and its third row lies at y = 0. Index 7, for example, is column 2 of
        // row 1, which gives x = 0 and y = 1.25.
        var types = Enum.GetValues<LootBoxType>();
        foreach (var (index, symbol) in Enum.GetValues<LootBoxSymbol>().Index())
            renderer.Add(new() { LootBoxModelSymbol = symbol, LootBoxModelType = types[index % types.Length] }).Position =
                new(1.42f * (index % 5 - 2), 1.25f * (2 - index / 5), 0);
    }
}
