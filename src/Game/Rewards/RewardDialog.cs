namespace Quenvar.Lirra.Rewards;

/// <summary>Shows what the player has got, one thing after the other. A tap shows the rest at once.</summary>
public sealed class RewardDialog : LirraDialog
{
    const float RevealDuration = .32f, Stagger = .25f;

    /// <summary>So many fit in their full size.</summary>
    const int ItemsInARow = 5;

    [Element] SceneObject contentPanel = null!;
    [Element] PointerTarget tap = null!;
    [Element] Button closeButton = null!;
    [Element] CampaignRewardButtonPanel campaignRewardButtonPanel = null!;
    readonly List<RewardItem> items = [];
    bool isShowCampaignReward, isTapped;

    /// <summary>Everything shows, and the dialog can be left.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>The rewards of a reply. What came several times shows once, with its sum.</summary>
    public void Init(RewardResponseData rewards)
    {
        foreach (var same in rewards.RewardObjects.GroupBy(item => (item.GetRewardType(), item.GetItemDatabaseID() ?? item.GetItemGameDataID())))
            // Of a card that is full nothing was kept.
            if (same.Sum(item => item is PlayerCard card ? card.RewardAmount : 1) is > 0 and var count)
                Add().Init(same.Last(), count);
        foreach (var surplus in rewards.ConvertedRewards)
            Add().Init(surplus);
        foreach (var (currency, amount) in rewards.GetCurrencyRewardsDict())
            Add().Init(currency, amount);
        contentPanel.Rect.Scale = new(Math.Min(1, (float)ItemsInARow / items.Count));

        RewardItem Add()
        {
            var item = World.Layouts.Build<RewardItem>(contentPanel);
            item.Rect.Scale = default;
            items.Add(item);
            return item;
        }
    }

    /// <summary>Ends with the ways on from a chapter in place of the one button.</summary>
    public void SetShowCampaignReward() => isShowCampaignReward = true;

    protected override void OnWake()
    {
        base.OnWake();
        closeButton.Clicked += OnBackButton;
        closeButton.Visible = campaignRewardButtonPanel.Visible = false;
        tap.PointerClicked += _ => isTapped = true;
    }

    protected override void OnActive()
    {
        if (!IsInitialized)
            StartRoutine(Reveal());
    }

    IEnumerator Reveal()
    {
        foreach (var item in items)
        {
            InterfaceSounds.Play("LootBoxItemReceived");
            item.Tween(RevealDuration, Ease.OutBack, way => item.Rect.Scale = new(way));
            var next = Clock.RealTime + Stagger;
            yield return Wait.Until(() => isTapped || Clock.RealTime > next);
        }
        IsInitialized = true;
        closeButton.Visible = !isShowCampaignReward;
        if (isShowCampaignReward)
            campaignRewardButtonPanel.Init(Close);
    }

    public override void OnBackButton()
    {
        if (!IsInitialized)
            return;
        InterfaceSounds.Play("PageBackward");
        Close();
    }
}
