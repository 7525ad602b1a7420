namespace Quenvar.Lirra.LootBoxes;

/// <summary>The boxes that the player owns, in a row that he swipes through.</summary>
public sealed class LootBoxDialog : BaseLootBoxDialog
{
    [Element] TouchController touchController = null!;
    [Element] SceneObject inventoryPanel = null!;
    [Element] SceneObject emptyInventoryPanel = null!;
    [Element] Label boxName = null!;
    [Element] Label boxDetail = null!;
    [Element] Label currentSelectIndex = null!;
    [Element] Label inventoryEmptyText = null!;
    [Element] Button previousButton = null!;
    [Element] Button nextButton = null!;
    [Element] Button infoButton = null!;
    [Element] Button questButton = null!;
    int boxSelectingIndex;

    [Element] public LootBoxInventoryRenderer LootBoxRenderer { get; private set; } = null!;
    [Element] public Button OpenNowButton { get; private set; } = null!;

    protected override bool StaysOpen => true;
    static PlayerRecords<PlayerLootBox> Boxes => LootBoxManager.PlayerLootBoxes;

    protected override void OnCreated()
    {
        inventoryEmptyText.Text = "lootbox/inventory/empty".Format(World.Screen.Painter.FindColor("gold").ToString()![1..]);
        touchController.SwipedLeft += () => Step(1);
        touchController.SwipedRight += () => Step(-1);
        touchController.Scrolled += wheel => Step(Math.Sign(wheel.Delta.X - wheel.Delta.Y));
        previousButton.Clicked += () => Step(-1);
        nextButton.Clicked += () => Step(1);
        infoButton.Clicked += () => LootBoxInfoDialog.Show(Boxes[boxSelectingIndex].GetGameData());
        OpenNowButton.Clicked += () => OpenLootBox(Boxes[boxSelectingIndex]);
        questButton.Clicked += () => GameLocations.Instance.GoToLocation(GameLocation.Quest);
        WhileAlive<Action<Key>>(OnKey, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
        Follow(OnBoxesChanged, Boxes.Changed);
    }

    protected override void OnActive() => Refresh();

    /// <summary>An opened box stays in the row until the opening has covered it.</summary>
    void OnBoxesChanged()
    {
        if (Boxes.Count > LootBoxRenderer.Size)
            Refresh();
    }

    void OnKey(Key key)
    {
        if (AcceptsClicks && key is Key.Left or Key.Right)
            Step(key == Key.Left ? -1 : 1);
    }

    void Step(int direction)
    {
        var index = boxSelectingIndex + direction;
        if (direction == 0 || index < 0 || index >= Boxes.Count)
            return;
        InterfaceSounds.Play("ScrollingLootBox");
        boxSelectingIndex = index;
        Refresh();
    }

    void Refresh()
    {
        inventoryPanel.SetActive(Boxes.Count > 0);
        emptyInventoryPanel.SetActive(Boxes.Count == 0);
        var isPastEnd = boxSelectingIndex >= Boxes.Count;
        if (isPastEnd)
            boxSelectingIndex = 0;
        LootBoxRenderer.Show(Boxes, boxSelectingIndex, isAtOnce: isPastEnd);
        if (Boxes.Count == 0)
            return;
        var box = Boxes[boxSelectingIndex];
        boxName.Text = box.GetGameData().LocalizationName.Get();
        boxDetail.Text = "lootbox/inventory/lootbox-detail".Format(
            GameData.Current.GetPVPRankByValue(box.PVPRank)?.RankName.Get(), box.PlayerLevel);
        currentSelectIndex.Text = $"{boxSelectingIndex + 1}/{Boxes.Count}";
        previousButton.Interactable = boxSelectingIndex > 0;
        nextButton.Interactable = boxSelectingIndex < Boxes.Count - 1;
    }
}
