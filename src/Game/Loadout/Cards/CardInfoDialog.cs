using Quenvar.Lirra.Shop;
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Loadout;

/// <summary>One card with its description and its move. With a deck it offers equip and upgrade, from a shop the purchase.</summary>
public sealed class CardInfoDialog : LirraDialog
{
    [Element] CardHolder cardHolder = null!;
    [Element] ItemCaption caption = null!;
    [Element] Label cardDescriptionText = null!;
    [Element] Label unlockText = null!;
    [Element] SceneObject bottomBar = null!;
    [Element] ShopBuyButton buyButton = null!;

    GameDataCard card = null!;
    PlayerCard? playerCard;
    Preset? preset;
    FPSCollector frameRate = null!;
    Price? price;
    bool isBottomBarShown = true, playedCardAnimation;

    [Element] public TopBar TopBar { get; private set; } = null!;
    [Element] public Button AddCardButton { get; private set; } = null!;
    [Element] public Button UpgradeButton { get; private set; } = null!;
    [Element] public CardAvatarAnimationContainer CardAvatarAnimationContainer { get; private set; } = null!;

    /// <param name="owned">The copies and level to show, of this or another player; null shows the card at level 1.</param>
    /// <param name="deck">With an owned card, shows the equip and upgrade buttons.</param>
    /// <param name="buyButtonCallback">Shows the buy button, and runs when the dialog has closed after a click on it.</param>
    public void Init(GameDataCard gameDataCard, PlayerCard? owned = null, Preset? deck = null, Action? buyButtonCallback = null)
    {
        card = gameDataCard;
        playerCard = owned;
        preset = deck;
        if (buyButtonCallback != null)
        {
            SetPrice(card.PriceSoftCurrency, CurrencyID.SoftCurrency);
            buyButton.Visible = true;
            buyButton.Clicked += () => CloseWithCallback(buyButtonCallback);
        }
        LirraAnalyticsGeneral.Instance.LogItemPreview(card.ID, price);
    }

    public void SetPrice(long amount, CurrencyID currencyID) => buyButton.SetPrice(price = new(currencyID, amount));

    public void SetShowBottomBar(bool isShow) => isBottomBarShown = isShow;

    /// <summary>For the card of a profile: its level shows, its copies do not.</summary>
    public void DisplayProfileInfo() => cardHolder.Progress = CardProgress.Hidden;

    protected override void OnWake()
    {
        base.OnWake();
        AddCardButton.Clicked += Equip;
        UpgradeButton.Clicked += () => DialogManager.Show<CardUpgradeDialog>(dialog => dialog.Init(playerCard!));
    }

    protected override void OnCreated()
    {
        frameRate = PerformanceStatsCollector.Create<FPSCollector>(Object, samplingInterval: .5f);
        CardAvatarAnimationContainer.Init(card);
        Follow(Refresh, CurrentPlayer.Data.Cards.Changed, CurrentPlayer.PresetManager.PresetUpdated);
        Refresh();
    }

    protected override void OnFrame()
    {
        if (playedCardAnimation || !AcceptsClicks)
            return;
        playedCardAnimation = true;
        CardAvatarAnimationContainer.PlayAnimation();
    }

    protected override void OnInactive()
    {
        base.OnInactive();
        CardAvatarAnimationContainer.ResetAnimationState();
    }

    protected override void OnClosed()
    {
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        LirraAnalyticsShop.Instance.LogCardPreview(card.ID, CardAvatarAnimationContainer.AvatarPreset, frameRate);
    }

    void Refresh()
    {
        cardHolder.SetCard(card, playerCard);
        caption.Show(card);
        cardDescriptionText.Text = card.GetDescription(playerCard?.Level ?? 1, card.Rarity.RarityColorText);
        unlockText.Visible = playerCard == null && price == null && !CurrentPlayer.CardManager.IsPVPRankCompatible(card);
        unlockText.Text = "inventory/card/unlock-rank".Format(GameData.Current.GetPVPRankByValue(card.UnlockRank)?.RankName.Get());
        bottomBar.SetActive(playerCard != null && preset != null && isBottomBarShown);
        if (playerCard == null || preset == null)
            return;
        var isEquipped = preset.Has(playerCard);
        AddCardButton.Interactable = !isEquipped && preset.IsCompatible(playerCard);
        AddCardButton.Text = (isEquipped ? "inventory/equipment-dialog/equipped" : "common/buttons/equip").Get();
        AddCardButton.Symbol = isEquipped ? "check" : "plus";
        UpgradeButton.Interactable = playerCard.IsUpgradable();
        // One lit button: Upgrade takes over when the card cannot be added.
        UpgradeButton.Style = AddCardButton.Interactable ? "secondary" : "primary";
    }

    void Equip()
    {
        if (preset!.Cards.Count < Preset.MaxCardsInPreset)
            preset.Add(playerCard!);
        else
            DialogManager.Show<CardEquipDialog>(dialog => dialog.Init(playerCard!, preset));
    }
}

/// <summary>Lets the player choose the card of a full deck that another card replaces.</summary>
public sealed class CardEquipDialog : LirraDialog
{
    [Element] CardHolder newCard = null!;
    [Element] Button cancelButton = null!;

    [Element] public CardPresetPanel CardPresetPanel { get; private set; } = null!;

    public void Init(PlayerCard card, Preset preset)
    {
        newCard.SetCard(card.GetGameData(), card);
        CardPresetPanel.HideAllNewCardIcons();
        CardPresetPanel.SetPreset(preset);
        CardPresetPanel.CardClicked += holder =>
        {
            preset.Swap(card, holder.PlayerCard!);
            Close();
        };
    }

    protected override void OnWake()
    {
        base.OnWake();
        cancelButton.Clicked += OnBackButton;
    }
}

public static class CardDescription
{
    /// <summary>The card's text at a level, with its values in a colour.</summary>
    public static string GetDescription(this GameDataCard card, int level, string color) => DescriptionProcessor
        .GetCardDescriptionAtLevel(card, level, card.LocalizationDesc.Get(), CurrencyFormat.Culture)
        .Replace(DescriptionProcessor.ReplaceColorKeyword, color);
}
