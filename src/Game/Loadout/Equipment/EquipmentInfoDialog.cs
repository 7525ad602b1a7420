using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Shop;
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Loadout;

/// <summary>One piece on the player's figure, compared with the active preset: an owned one with its actions, or a preview.</summary>
public sealed class EquipmentInfoDialog : LirraDialog
{
    [Element] AvatarRenderer avatarRenderer = null!;
    [Element] ItemCaption caption = null!;
    [Element] EquipmentStatHolder statHolder = null!;
    [Element] StatsPanel statsPanel = null!;
    [Element] InventoryPresetInfoPanel presetInfoPanel = null!;
    [Element] EquipmentInfoPerkPanel perksPanel = null!;
    [Element] Label noPerkText = null!;
    [Element] Button perkPoolButton = null!;
    [Element] Toggle lockButton = null!;
    [Element] Toggle storyButton = null!;
    [Element] Panel story = null!;
    [Element] Label storyDescription = null!;
    [Element] SceneObject bottomBar = null!;
    [Element] Button sellButton = null!;
    [Element] ShopBuyButton buyButton = null!;
    [Element] SceneObject soldOutPanel = null!;

    GameDataEquipment piece = null!;
    FPSCollector frameRate = null!;
    bool isShowSkin = true, isBottomBarShown = true;

    /// <summary>The owned piece; null in a preview.</summary>
    public PlayerEquipment? PlayerEquipment { get; private set; }

    [Element] public EquipmentHolder EquipmentHolder { get; private set; } = null!;
    [Element] public Button EquipButton { get; private set; } = null!;
    [Element] public Button EnhanceButton { get; private set; } = null!;
    [Element] public EquipmentInfoOverchargeButton OverchargeButton { get; private set; } = null!;

    static Preset Preset => CurrentPlayer.PresetManager.ActivePreset;

    bool IsInInventory => CurrentPlayer.Data.Equipments.Has(PlayerEquipment?.EquipmentDbId);

    /// <summary>Shows an owned piece. The dialog closes when the piece leaves the inventory.</summary>
    public void SetEquipmentInfo(PlayerEquipment equipment, bool isShowSkin = false)
    {
        // A reward carries a copy; the inventory's record is the one that later replies change.
        PlayerEquipment = CurrentPlayer.Data.Equipments.Find(equipment.EquipmentDbId) ?? equipment;
        this.isShowSkin = isShowSkin;
        SetPreviewEquipmentInfo(equipment.GetGameData());
    }

    /// <summary>Shows a kind of piece that the player does not own.</summary>
    public void SetPreviewEquipmentInfo(GameDataEquipment gameDataEquipment) => Show(gameDataEquipment, price: null);

    /// <summary>The same with a price. The callback runs at the click, with this dialog still open.</summary>
    public void SetShopPreviewEquipmentInfo(GameDataEquipment gameDataEquipment, long price, CurrencyID currencyID,
        bool isBuyButtonActive, Action buyButtonCallback)
    {
        Show(gameDataEquipment, new(currencyID, price));
        buyButton.SetPrice(new Price(currencyID, price));
        buyButton.Visible = isBuyButtonActive;
        soldOutPanel.SetActive(!isBuyButtonActive);
        buyButton.Clicked += buyButtonCallback;
    }

    void Show(GameDataEquipment shown, Price? price)
    {
        piece = shown;
        LirraAnalyticsGeneral.Instance.LogItemPreview(piece.ID, price);
    }

    /// <summary>Hides the actions on an owned piece, for reward displays and other players' equipment.</summary>
    public void SetShowBottomBar(bool isShow) => isBottomBarShown = isShow;

    protected override void OnWake()
    {
        base.OnWake();
        storyButton.Changed += ShowStory;
        lockButton.Changed += isLocked => CurrentPlayer.EquipmentManager.SetLocked(PlayerEquipment!, isLocked);
        perkPoolButton.Clicked += () => DialogManager.Show<PerkPoolInfoDialog>(dialog => dialog.Init(piece));
        EnhanceButton.Clicked += () => DialogManager.Show<EnhanceEquipmentDialog>(dialog => dialog.Init(PlayerEquipment!));
        sellButton.Clicked += () => AskToSell(PlayerEquipment!);
        EquipButton.Clicked += () =>
        {
            CurrentPlayer.PresetManager.ChangeEquipmentAllPresets(PlayerEquipment!);
            Close();
        };
    }

    protected override void OnCreated()
    {
        frameRate = PerformanceStatsCollector.Create<FPSCollector>(Object, samplingInterval: .5f);
        if (IsInInventory)
            Follow(OnEquipmentsChanged, CurrentPlayer.Data.Equipments.Changed, CurrentPlayer.PresetManager.PresetUpdated);
    }

    protected override void OnActive()
    {
        storyButton.IsOn = false;
        Refresh();
    }

    protected override void OnInactive()
    {
        base.OnInactive();
        CurrentPlayer.EquipmentManager.SaveLockStateIfDirty(PlayerEquipment);
    }

    protected override void OnClosed()
    {
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        LirraAnalyticsShop.Instance.LogEquipmentPreview(piece, Preset, frameRate);
    }

    void OnEquipmentsChanged()
    {
        if (IsInInventory)
            Refresh();
        else if (!IsClosing)
            Close();
    }

    void Refresh()
    {
        var owned = PlayerEquipment;
        caption.Show(piece, owned?.Level ?? GameData.Current.GetStartingLevel(piece));
        storyDescription.Text = piece.LocalizationDesc.Get();
        statHolder.StatType = piece.StatType;
        if (owned != null)
            ShowOwned(owned);
        else
            ShowPreview();
        presetInfoPanel.Visible = lockButton.Visible = IsInInventory;
        bottomBar.SetActive(IsInInventory && isBottomBarShown);
        perksPanel.Init(owned);
        noPerkText.Visible = owned?.HasPerk() != true;
        perkPoolButton.Visible = noPerkText.Visible && GameData.Current.GetOverchargeSettingByRarity(piece.Rarity) != null;
        avatarRenderer.Show(CurrentPlayer.Player.GetLook(Preset, FighterStudio.Instance.Wardrobe, isShowSkin, tryOn: piece));
    }

    void ShowOwned(PlayerEquipment owned)
    {
        EquipmentHolder.SetPlayerEquipment(owned);
        statHolder.SetStatValue((int)PlayerStatsCalculator.GetEquipmentStat(GameData.Current, owned));
        statsPanel.Compare(Preset, owned);
        presetInfoPanel.SetupEquipmentInventoryPresetInfo(Preset);
        lockButton.SetWithoutReport(owned.IsLocked);
        lockButton.Symbol = owned.IsLocked ? "lock" : "unlocked";
        EnhanceButton.Interactable = owned.CanEnhance(GameData.Current, CurrentPlayer.Profile.Level);
        OverchargeButton.SetEquipment(owned);
        // It stays pressable, to say why the piece cannot be sold.
        sellButton.Object.GetOrAdd<CanvasGroup>().Alpha = CurrentPlayer.EquipmentManager.CanDestroyed(owned) ? 1 : .4f;
        EquipButton.Interactable = !Preset.Has(owned);
        EquipButton.Text = (Preset.Has(owned) ? "inventory/equipment-dialog/equipped" : "equipment-info/button-equip").Get();
    }

    void ShowPreview()
    {
        EquipmentHolder.SetDataEquipment(piece);
        var (min, max) = GameData.Current.GetStartingStat(piece);
        statHolder.SetStatRange(min, max);
        // The best new piece. Whether it has a perk is drawn only when the player gets it.
        statsPanel.Compare(Preset, new() { GameDataID = piece.ID, Stats = (int)max });
    }

    void ShowStory(bool isShown)
    {
        story.Visible = isShown;
        if (isShown)
            this.Tween(.28f, Ease.OutBack, share => story.Rect.Scale = new(1, share));
    }

    void AskToSell(PlayerEquipment equipment)
    {
        if (!CurrentPlayer.EquipmentManager.CanDestroyed(equipment))
        {
            var reason = equipment.IsLocked ? "equipment-info/sell-not-allowed/message-locked"
                : Preset.Has(equipment) ? "equipment-info/sell-not-allowed/message-equipped"
                : "equipment-info/sell-not-allowed/message-other-preset";
            LirraDialogHelper.ShowMessage("equipment-info/sell-not-allowed/title".Get(), reason.Get());
            return;
        }
        LirraDialogHelper.ShowConfirmation("equipment-info/sell-confirm/title".Get(), "equipment-info/sell-confirm/message".Get(), isYes =>
        {
            if (isYes)
                CurrentPlayer.EquipmentManager.SellEquipment(this, equipment, () => InterfaceSounds.Play("GainSoftCurrency"));
        }, yes: "equipment-info/button-sell".Get()).SetShowCurrency(equipment.GetEquipmentLevel()!.SellValue, CurrencyID.SoftCurrency);
    }
}

/// <summary>Opens the overcharge dialog for a piece that can be overcharged.</summary>
public sealed class EquipmentInfoOverchargeButton : Button
{
    PlayerEquipment? equipment;

    /// <summary>For the tutorial: while set, the button is enabled, and a click is reported but opens nothing.</summary>
    public bool IsBlockInput
    {
        get;
        set
        {
            field = value;
            RefreshButton();
        }
    }

    public void SetEquipment(PlayerEquipment shown)
    {
        equipment = shown;
        RefreshButton();
    }

    void RefreshButton()
    {
        Interactable = IsBlockInput || equipment?.CanOvercharge(GameData.Current) == true;
        Text = !Interactable && equipment?.GetNextOvercharge(GameData.Current) is { } next
            ? "equipment-info/button-overcharge-from".Format(next.EquipmentLevelRequired) : "equipment-info/button-overcharge".Get();
    }

    protected override void Operate()
    {
        if (!IsBlockInput && equipment is { } target)
            DialogManager.Show<OverchargeEquipmentDialog>(dialog => dialog.Init(target));
        base.Operate();
    }
}
