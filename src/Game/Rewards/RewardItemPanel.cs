namespace Quenvar.Lirra.Rewards;

/// <summary>A row of reward cells. Small cells show at once; large ones can be revealed one after another.</summary>
public sealed class RewardItemPanel : Component
{
    const string ShownConvertKey = "ShownConvertToCurrencyPopup";
    const float PauseSeconds = 1, SkippedPauseSeconds = .06f, ScrollSeconds = .3f;

    readonly List<BaseRewardItem> items = [];
    WaitTimeout? pause;
    bool isSkipped, isRevealing;

    /// <summary>A cell of the reveal begins to show up; tells how many are still hidden.</summary>
    public event Action<int>? RewardShown;
    public event Action? RewardAnimationFinish;

    /// <summary>Uses <see cref="RewardItem"/> in place of <see cref="RewardCell"/>.</summary>
    public bool IsLarge { get; set; }

    /// <summary>Side length of a small cell.</summary>
    public float CellSize { get; set; } = 128;

    /// <summary>Played as each cell shows up.</summary>
    public string AnimationSound { get; set; } = "LootBoxItemReceived";

    public IReadOnlyList<BaseRewardItem> AllRewardItems => items;

    /// <summary>Shows promised rewards in their order, unmerged.</summary>
    public void Init(params IEnumerable<RewardData> rewards)
    {
        Clear();
        foreach (var reward in GameData.Current.Resolve(rewards, CurrentPlayer.Profile))
            CreateReward().InitRewardItem(reward);
    }

    /// <summary>Shows a grant. Copies of an item are merged into one cell, at their last position; the currencies follow.</summary>
    public void Init(RewardResponseData grant)
    {
        Clear();
        foreach (var same in Enumerable.Reverse(grant.RewardObjects).GroupBy(KeyOf).Reverse())
        {
            var item = same.First();
            var converted = item is PlayerCard ? grant.ConvertedRewards.Find(entry => entry.RewardGameDataID == same.Key) : null;
            var cell = CreateReward();
            cell.InitRewardItem(item, converted?.RewardAmountExceeded ?? same.Sum(one => one is PlayerCard card ? card.RewardAmount : 1));
            if (converted != null)
                (cell as RewardItem)?.ConvertToCurrency(converted);
        }
        foreach (var (currency, amount) in grant.GetCurrencyRewardsDict())
            CreateReward().InitRewardItem(RewardData.Of(currency, amount));

        static string? KeyOf(IRewardable item) => item is PlayerEquipment ? item.GetItemDatabaseID() : item.GetItemGameDataID();
    }

    public void Clear()
    {
        foreach (var item in items)
        {
            item.Visible = false;
            item.Object.Destroy();
        }
        items.Clear();
    }

    BaseRewardItem CreateReward()
    {
        BaseRewardItem item = IsLarge ? World.Layouts.Build<RewardItem>(Object) : World.Layouts.Build<RewardCell>(Object);
        if (!IsLarge)
            item.Rect.Size = new(CellSize);
        items.Add(item);
        return item;
    }

    public void SetRewardsInteractable(bool isInteractable) => Object.GetOrAdd<CanvasGroup>().Interactable = isInteractable;

    /// <summary>Hides the large cells, and reveals them as soon as no dialog transition runs.</summary>
    public void StartRewardSequence()
    {
        isRevealing = true;
        StartRoutine(Reveal([.. items.OfType<RewardItem>()]));
    }

    /// <summary>A screen above has stopped the reveal. Now it starts again, in one quick run.</summary>
    protected override void OnEnable()
    {
        if (!isRevealing)
            return;
        isSkipped = true;
        StartRewardSequence();
    }

    /// <summary>Ends the pause after the cell that showed up last.</summary>
    public void ShowNext() => pause?.Clear();

    /// <summary>Lets the remaining cells show up in one quick run; counting and converting still play.</summary>
    public void SkipAnimationSequence()
    {
        isSkipped = true;
        ShowNext();
    }

    IEnumerator Reveal(List<RewardItem> cells)
    {
        var group = Object.GetOrAdd<CanvasGroup>();
        group.BlocksPointer = false;
        cells.ForEach(cell => cell.Hide());
        yield return Wait.While(() => DialogManager.IsTransitionRunning);
        var hidden = cells.Count;
        foreach (var cell in cells)
        {
            ScrollTo(cell);
            InterfaceSounds.Play(AnimationSound);
            cell.PlayAnimationShowUp();
            RewardShown?.Invoke(--hidden);
            yield return pause = new(isSkipped ? SkippedPauseSeconds : PauseSeconds);
        }
        foreach (var counting in cells.ConvertAll(cell => cell.PlayAnimationReward()).OfType<Routine>())
            yield return counting;
        if (cells.FindAll(cell => cell.IsConvertedToCurrency) is [_, ..] converted)
            yield return Convert(converted);
        group.BlocksPointer = true;
        isRevealing = false;
        RewardAnimationFinish?.Invoke();
    }

    IEnumerator Convert(List<RewardItem> cells)
    {
        ScrollTo(cells[0]);
        if (Preferences.GetInt(ShownConvertKey) == 0)
        {
            Preferences.SetInt(ShownConvertKey, 1);
            yield return new WaitDialogClosed(LirraDialogHelper.ShowMessage("lootbox/max-card-duplicate-dialog/title".Get(),
                "lootbox/max-card-duplicate-dialog/message".Format(RewardType.SoftCurrency.NameLocalizationKey.Get())));
        }
        foreach (var turning in cells.ConvertAll(cell => StartRoutine(cell.PlayAnimationConvertedToCurrency())))
            yield return turning;
    }

    /// <summary>In a scroll view, glides until the cell is in the middle.</summary>
    void ScrollTo(RewardItem cell)
    {
        if (Object.GetInParents<ScrollView>() is not { } view)
            return;
        var start = view.Offset;
        var end = start with { X = start.X + view.Rect.FromScreen(cell.Rect.Center).X - view.Rect.Width / 2 };
        view.StopAllRoutines();
        view.Tween(ScrollSeconds, Ease.OutCubic, done => view.Offset = Vector2.Lerp(start, end, done));
    }

    /// <summary>Runs the callback, after a message if the player already owned one of the cosmetics.</summary>
    public void CheckCosmeticDuplicated(Action callback)
    {
        if (items.Exists(item => item.IsDuplicateCosmetic))
            LirraDialogHelper.ShowMessage("reward/popup/duplicate-cosmetic-title".Get(), "reward/popup/duplicate-cosmetic-message".Get(),
                callback);
        else
            callback();
    }
}
