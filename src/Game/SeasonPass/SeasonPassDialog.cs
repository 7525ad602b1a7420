namespace Quenvar.Lirra.SeasonPass;

/// <summary>The season's track with the player's progress, a changing highlight, and the ways to claim and to buy.</summary>
public sealed class SeasonPassDialog : LirraDialog
{
    [Element] SeasonPassHighlight highlight = null!;
    [Element] VirtualList<SeasonPassReward> track = null!;
    [Element] Label levelText = null!;
    [Element] Label seasonTierText = null!;
    [Element] Label xpText = null!;
    [Element] ProgressBar levelBar = null!;
    [Element] Label dailyXpText = null!;
    [Element] CountdownTimer countdown = null!;
    [Element] Label timeText = null!;
    [Element] Button infoButton = null!;
    [Element] Button claimAllButton = null!;
    [Element] Button purchaseButton = null!;
    SeasonPassData season = null!;

    static SeasonPassManager Manager => SeasonPassManager.Instance;
    static PlayerSeasonPassProgression Progression => SeasonPassManager.Progression;

    protected override void OnCreated()
    {
        infoButton.Clicked += () => DialogManager.Show<SeasonPassInfoPopup>(popup => popup.Init(season));
        claimAllButton.Clicked += () => Manager.ClaimAllRewards(OnClaimedAll);
        purchaseButton.Clicked += OnPurchase;
        countdown.TimeUpdated += left => timeText.Text = left.ToText();
        countdown.TimerFinished += Close;
        Follow(RefreshUI, CurrentPlayer.Data.SeasonPassProgressionChanged);
        RefreshUI();
        BeginVisit();
    }

    protected override void OnStart() => track.ScrollTo(Progression.Level - 1);

    void RefreshUI()
    {
        if (season?.SeasonID != Progression.SeasonID)
        {
            season = GameData.Current.GetSeasonPassDataByID(Progression.SeasonID)!;
            highlight.Init(season);
            countdown.StartCountdown(season.EndDate);
        }
        track.Items = GameData.Current.GetSeasonRewards(season.RewardIDs);
        highlight.Refresh();
        claimAllButton.Interactable = Manager.GetClaimable().Length > 0;
        var isPremium = Progression.IsPremiumTierUnlocked;
        var isAtTop = Progression.Level >= season.SeasonLevelMax;
        purchaseButton.Interactable = !(isPremium && isAtTop);
        purchaseButton.Text = (!isPremium ? "season-pass/dialog/premium-tier-text"
            : isAtTop ? "season-pass/dialog/premium-max-text" : "season-pass/dialog/premium-level-text").Get();
        SetupProgression(isAtTop);
    }

    void SetupProgression(bool isAtTop)
    {
        var start = Progression.GetCurrentLevelXPRequired();
        var xp = (long)Progression.SeasonXp - start;
        var span = (long)Progression.GetNextLevelXPRequired() - start;
        (levelBar.Max, levelBar.Value, xpText.Text) = isAtTop ? (1, 1, "") : (span, xp, $"{xp.ToText()} / {span.ToText()}");
        levelText.Text = $"{Progression.Level}";
        seasonTierText.Text = Progression.GetTier().NameLocalizationKey.Get();
        dailyXpText.Text = "season-pass/dialog/daily-xp".Format(Progression.DailyXpGained, season.DailySeasonXpLimit);
        dailyXpText.Color = Progression.DailyXpGained >= season.DailySeasonXpLimit ? World.Screen.Painter.FindColor("warning") : null;
    }

    static void OnClaimedAll(RewardResponseData grant)
    {
        // Experience boosts leave nothing to reveal.
        if (grant.RewardObjects.Count + grant.GetCurrencyRewardsDict().Count == 0)
            LirraDialogHelper.ShowMessage("season-pass/claim-all-dialog/title".Get(), "season-pass/claim-all-dialog/message".Get());
        else
            RewardDialog.Show(grant).SetHeader("season-pass/claim-all-dialog/title".Get());
    }

    void OnPurchase()
    {
        if (!Progression.IsPremiumTierUnlocked)
        {
            SeasonPassPurchasePremiumDialog.Show(season);
            return;
        }
        var count = Progression.GetTotalAdditionalLevel(season);
        var price = count * season.HardCurrencyPerAdditionalLevel;
        var popup = LirraDialogHelper.ShowConfirmation("season-pass/purchase-season-level-dialog/title".Get(),
            "season-pass/purchase-season-level-dialog/message".Format(count), isYes =>
            {
                if (isYes && LirraDialogHelper.CheckCurrency(Price.Hard(price), PurchaseType.BuySeasonPassLevel))
                    Manager.PurchaseAdditionalLevel(OnLevelsPurchased);
            });
        popup.SetShowCurrency(price, CurrencyID.HardCurrency);
        popup.BeginPurchaseVisit($"{nameof(SeasonPassDialog)}_{purchaseButton.Name}", price);
    }

    void OnLevelsPurchased(int gained)
    {
        track.ScrollTo(Progression.Level - 1);
        InterfaceSounds.Play("SpendHardCurrency");
        LirraDialogHelper.ShowMessage("season-pass/season-levels-increased-dialog/title".Get(),
            "season-pass/season-levels-increased-dialog/message".Format(gained, Progression.Level));
    }
}

/// <summary>One level of the track: its mark on the line, the free reward above the premium one.</summary>
public sealed class SeasonPassColumn : ListRow<SeasonPassReward>
{
    [Element] Panel lineBefore = null!;
    [Element] Panel lineAfter = null!;
    [Element] Panel mark = null!;
    [Element] Label levelText = null!;
    [Element] SeasonPassItemHolder freeItem = null!;
    [Element] SeasonPassItemHolder premiumItem = null!;

    protected override void OnShown(SeasonPassReward row)
    {
        var ahead = row.SeasonLevel - SeasonPassManager.Progression.Level;
        lineBefore.Style = ahead <= 0 ? "seasonLineLit" : "seasonLine";
        lineAfter.Style = ahead < 0 ? "seasonLineLit" : "seasonLine";
        mark.Style = ahead < 0 ? "seasonMarkPassed" : ahead == 0 ? "seasonMarkHere" : "seasonMark";
        levelText.Text = $"{row.SeasonLevel}";
        freeItem.Setup(new(SeasonPassTier.Free, row));
        premiumItem.Setup(new(SeasonPassTier.Premium, row));
    }
}

/// <summary>One reward on the track. A click opens its preview.</summary>
public sealed class SeasonPassItemHolder : Button
{
    const float ClaimedAlpha = .35f;

    [Element] RewardPicture itemIcon = null!;
    [Element] Label amountText = null!;
    [Element] Icon claimedIcon = null!;
    [Element] Panel lockIcon = null!;

    public SeasonPassItem Item { get; private set; } = null!;

    protected override void OnWake() => Clicked += () => SeasonPassRewardPreviewPopup.Show(Item);

    public void Setup(SeasonPassItem item)
    {
        Item = item;
        SeasonPassRewardState? state = item.IsEmpty ? null : SeasonPassManager.Progression.GetRewardState(item);
        Interactable = !item.IsEmpty;
        Style = state == SeasonPassRewardState.Claimable ? "rewardReady" : item.Tier == SeasonPassTier.Premium ? "rewardPremium" : "reward";
        itemIcon.Show(item.Reward);
        amountText.Text = item.Reward.GetShortAmount();
        // A picture without an amount takes its room too.
        itemIcon.Rect.Margin = amountText.Text.Length > 0 ? new(22, 20, 22, 56) : new(10);
        claimedIcon.Visible = state == SeasonPassRewardState.Claimed;
        lockIcon.Visible = state is SeasonPassRewardState.LevelLocked or SeasonPassRewardState.TierLocked;
        itemIcon.Group.Alpha = amountText.Alpha = claimedIcon.Visible ? ClaimedAlpha : 1;
    }
}
