namespace Quenvar.Lirra.SeasonPass;

/// <summary>One reward of the track, large: to look at, to try on, and to claim.</summary>
public sealed class SeasonPassRewardPreviewPopup : LirraDialog
{
    [Element] Label itemNameText = null!;
    [Element] Label itemKindText = null!;
    [Element] Button rewardIconButton = null!;
    [Element] RewardPicture itemIcon = null!;
    [Element] Button previewButton = null!;
    [Element] Label amountText = null!;
    [Element] Button claimButton = null!;
    [Element] Button stateButton = null!;
    [Element] Button purchasePremiumButton = null!;
    [Element] Button closeButton = null!;
    SeasonPassItem item = null!;

    static SeasonPassData Season => GameData.Current.GetSeasonPassDataByID(SeasonPassManager.Progression.SeasonID)!;

    public static void Show(SeasonPassItem item, string dialogIDSuffix = "") => DialogManager.Show<SeasonPassRewardPreviewPopup>(popup =>
    {
        popup.Init(item);
        popup.DialogID += dialogIDSuffix;
        popup.BeginVisit();
    });

    static string GetIDSuffix(SeasonPassItem item) => $"_{item.Row.RewardID}_{item.Tier.Value.ToUpperInvariant()}";

    void Init(SeasonPassItem shown)
    {
        var reward = (item = shown).Reward.Resolve();
        DialogID += GetIDSuffix(item);
        itemNameText.Text = reward.GetName();
        amountText.Text = reward.GetAmount();
        itemKindText.Text = reward.GetRarity() is { } rarity
            ? $"{rarity.Colored(rarity.NameLocalizationKey.Get())} · {reward.Type!.NameLocalizationKey.Get()}" : "";
        itemIcon.Show(reward);
        SetupPreview(reward);
        closeButton.Clicked += OnCloseButton;
        claimButton.Clicked += () => SeasonPassManager.Instance.ClaimReward(item, grant =>
        {
            if (grant.ConvertedRewards.Count > 0)
                RewardDialog.Show(grant);
            else
                DialogManager.Show<SeasonPassRewardReceivedPopup>(popup => popup.Init(item));
            ExitStatus = DialogExitStatus.Completed;
            Close();
        });
        purchasePremiumButton.Clicked += () => SeasonPassPurchasePremiumDialog.Show(Season);
        Follow(RefreshButtonPanel, CurrentPlayer.Data.SeasonPassProgressionChanged);
        RefreshButtonPanel();
    }

    /// <summary>Skins and emotes show on a fighter, and a box lists its contents.</summary>
    void SetupPreview(RewardData reward)
    {
        var preview = SeasonPassPreviews.Find(reward, Season);
        previewButton.Symbol = preview.Symbol;
        previewButton.Visible = rewardIconButton.Interactable = preview.Open != null;
        previewButton.Clicked += preview.Open;
        rewardIconButton.Clicked += preview.Open;
    }

    void RefreshButtonPanel()
    {
        var state = SeasonPassManager.Progression.GetRewardState(item);
        claimButton.Visible = state == SeasonPassRewardState.Claimable;
        purchasePremiumButton.Visible = state == SeasonPassRewardState.TierLocked;
        stateButton.Visible = !claimButton.Visible && !purchasePremiumButton.Visible;
        stateButton.Text = state == SeasonPassRewardState.Claimed ? "common/buttons/claimed".Get()
            : "season-pass/reward-info-dialog/button-unlock-at".Format(item.Level);
    }
}

/// <summary>Confirms one claimed reward, and says where a cosmetic is to be found.</summary>
public sealed class SeasonPassRewardReceivedPopup : LirraDialog
{
    [Element] Label itemNameText = null!;
    [Element] RewardVFXController vfx = null!;
    [Element] RewardPicture itemIcon = null!;
    [Element] Label amountText = null!;
    [Element] Label messageText = null!;
    [Element] Button okayButton = null!;
    Rarity rarity = Rarity.Common;

    public void Init(SeasonPassItem item)
    {
        var reward = item.Reward.Resolve();
        itemNameText.Text = reward.GetName();
        amountText.Text = reward.GetAmount();
        rarity = reward.GetRarity() ?? Rarity.Legendary;
        itemIcon.Show(reward);
        messageText.Text = reward.Type!.Category != RewardCategory.Cosmetic ? ""
            : reward.Type == RewardType.Skin || reward.Type == RewardType.FullBodySkinSet
                ? "season-pass/reward-claimed-dialog/skins-message".Get()
            : "season-pass/reward-claimed-dialog/cosmetics-message".Get();
        okayButton.Clicked += OnCloseButton;
        // This popup logs an exit without an enter.
        okayButton.Clicked += () => LirraAnalyticsGeneral.Instance.LogExitDialogSession(SessionID, DialogExitStatus.CloseButton);
    }

    protected override void OnStart()
    {
        InterfaceSounds.Play("ClaimDailyReward");
        vfx.Play(rarity);
    }
}

/// <summary>The season's dates, how levels work, and what earns season XP.</summary>
public sealed class SeasonPassInfoPopup : LirraDialog
{
    [Element] Label datesText = null!;
    [Element] Label actionsText = null!;
    [Element] Button closeButton = null!;

    public void Init(SeasonPassData season)
    {
        datesText.Text = "season-pass/season-pass-info-dialog/what-is-season-pass-message"
            .Format(TimeFormat.Format(season.StartDate), TimeFormat.FormatLastDay(season.EndDate));
        actionsText.Text = string.Join('\n', GameData.Current.GetSeasonActions(season)
            .Select(action => $"- {action.LocalizationDesc.Format(action.ActionXp)}"));
        closeButton.Clicked += OnBackButton;
    }
}
