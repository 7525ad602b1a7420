namespace Quenvar.Lirra.LootBoxes;

/// <summary>The contents fly out of the open box, one after another; then the next box, the shop or the way back.</summary>
public sealed class LootBoxRewardDialog : BaseLootBoxDialog
{
    const int MaxPerRow = 9;
    const float CellGap = 24, FanDegrees = 7, FanDrop = 90, MaxScale = 1.25f;

    [Element] LootBoxRenderer boxRenderer = null!;
    [Element] Panel light = null!;
    [Element] PointerTarget tapArea = null!;
    [Element] RewardItemPanel rewardPanel = null!;
    [Element] SceneObject header = null!;
    [Element] RewardPicture boxIcon = null!;
    [Element] Label boxName = null!;
    [Element] Label leftText = null!;
    [Element] TopBar topBar = null!;
    [Element] SceneObject buttonPanel = null!;
    [Element] Button skipButton = null!;
    [Element] Button nextButton = null!;
    [Element] Badge nextBadge = null!;
    [Element] Button buyMoreButton = null!;
    int openedIndex;

    [Element] public Button DoneButton { get; private set; } = null!;
    public bool IsInitialized { get; private set; }

    static PlayerRecords<PlayerLootBox> Boxes => LootBoxManager.PlayerLootBoxes;

    public void Init(OpenedLootBox opened, Action? redirect = null)
    {
        var record = opened.Box.GetGameData();
        openedIndex = opened.Index;
        Redirect = redirect;
        boxName.Text = topBar.Title = record.LocalizationName.Get();
        boxIcon.Show(new(RewardType.LootBox, record.Id));
        var model = boxRenderer.Add(record);
        model.Lid = 1;
        light.Tint = model.FXColor;
        rewardPanel.Init(opened.Contents);
    }

    protected override void OnCreated()
    {
        ShowRewardsLeft(rewardPanel.AllRewardItems.Count);
        rewardPanel.RewardShown += ShowRewardsLeft;
        rewardPanel.RewardAnimationFinish += OnRewardAnimationFinished;
        tapArea.PointerClicked += _ => rewardPanel.ShowNext();
        DoneButton.Clicked += OnBackButton;
        // The opened box has left the list, so its place now holds the one that followed.
        nextButton.Clicked += () => OpenLootBox(Boxes[openedIndex >= 0 && openedIndex < Boxes.Count ? openedIndex : 0]);
        skipButton.Clicked += () =>
        {
            rewardPanel.SkipAnimationSequence();
            skipButton.Visible = false;
        };
        Follow(RefreshButtonsState, Boxes.Changed);
        RefreshButtonsState();
    }

    protected override void OnStart()
    {
        Arrange([.. rewardPanel.AllRewardItems.OfType<RewardItem>()]);
        rewardPanel.StartRewardSequence();
    }

    /// <summary>Few cells fan out above the box; many stand in rows, as large as they fit.</summary>
    void Arrange(RewardItem[] cells)
    {
        if (cells.Length == 0)
            return;
        var rowCount = (cells.Length + MaxPerRow - 1) / MaxPerRow;
        var rows = cells.Chunk((cells.Length + rowCount - 1) / rowCount).ToArray();
        var room = rewardPanel.Rect.Size;
        var step = cells[0].Rect.Size + new Vector2(CellGap, 0);
        var scale = Math.Min(MaxScale, Math.Min(room.X / (rows[0].Length * step.X), room.Y / (rows.Length * step.Y)));
        foreach (var (line, row) in rows.Index())
            foreach (var (column, cell) in row.Index())
            {
                var place = new Vector2(column - (row.Length - 1) / 2f, (rows.Length - 1) / 2f - line) * step * scale;
                var side = rows.Length == 1 ? 2 * place.X / room.X : 0;
                cell.Rect.AnchorMin = cell.Rect.AnchorMax = new(.5f);
                cell.Rect.Position = place - new Vector2(0, FanDrop * side * side);
                cell.Rect.Scale = new(scale);
                cell.Rect.Rotation = -FanDegrees * side;
                cell.Origin = boxRenderer.Rect.Center;
            }
    }

    void ShowRewardsLeft(int count) => leftText.Text = count > 0 ? "lootbox/reward-dialog/left".Format(count) : "";

    void RefreshButtonsState()
    {
        nextButton.Visible = Redirect == null && Boxes.Count > 0;
        buyMoreButton.Visible = Redirect == null && Boxes.Count == 0;
        nextBadge.Count = Boxes.Count;
        DoneButton.Style = nextButton.Visible ? "secondary" : "primary";
    }

    void OnRewardAnimationFinished()
    {
        IsInitialized = true;
        topBar.Visible = true;
        skipButton.Visible = false;
        header.SetActive(false);
        buttonPanel.SetActive(true);
    }

    public override void OnBackButton()
    {
        if (!IsInitialized)
        {
            skipButton.Click();
            return;
        }
        rewardPanel.CheckCosmeticDuplicated(() =>
        {
            BackToPreviousDialog();
            if (IsClosing)
                Redirect?.Invoke();
        });
    }
}

/// <summary>Leads to the shop: back to an open one, or into a new one.</summary>
public sealed class BuyMoreButton : Button
{
    protected override void Operate()
    {
        base.Operate();
        LirraDialogHelper.ShowShopDialog(Shop.ShopPanelType.Artifacts, ShopEnterType.LootBox);
    }
}
