namespace Quenvar.Lirra.Loadout;

/// <summary>A card's next level and its price, and the celebration when it is reached.</summary>
public sealed class CardUpgradeDialog : AdviserDialog
{
    /// <summary>The colour of values that an upgrade improves.</summary>
    const string HighlightColor = TextHighlightConfig.PositiveHighlightTextColorCode;

    [Element] CardHolder cardHolder = null!;
    [Element] ItemCaption caption = null!;
    [Element] Label currentLevelText = null!;
    [Element] Label currentText = null!;
    [Element] Label nextLevelText = null!;
    [Element] Label descriptionText = null!;
    [Element] CardHolder upgradedCard = null!;
    [Element] ItemCaption upgradedCaption = null!;
    [Element] Label upgradedText = null!;

    PlayerCard playerCard = null!;

    [Element] public Button UpgradeButton { get; private set; } = null!;

    GameDataCard Card => playerCard.GetGameData();
    long Cost => playerCard.GetLevelByRarity()!.SoftCurrencyRequired;

    public void Init(PlayerCard card)
    {
        playerCard = card;
        cardHolder.SetCard(Card, card);
        caption.Show(Card);
        currentLevelText.Text = "equipment-info/level".Format(card.Level);
        currentText.Text = Card.GetDescription(card.Level, Card.Rarity.RarityColorText);
        nextLevelText.Text = "inventory/card-upgrade-dialog/next-level".Format(card.Level + 1);
        descriptionText.Text = Card.GetDescription(card.Level + 1, HighlightColor);
        UpgradeButton.Text = Cost.ToText();
        UpgradeButton.Interactable = card.IsUpgradable();
        ShowAdviser(NPC.WeaponMaster);
    }

    protected override void OnWake()
    {
        base.OnWake();
        UpgradeButton.Clicked += Upgrade;
    }

    void Upgrade()
    {
        if (!LirraDialogHelper.CheckCurrency(new(CurrencyID.SoftCurrency, Cost), PurchaseType.UpgradeCard, playerCard.GameDataID))
            return;
        var logUpgraded = LirraAnalyticsInventory.Instance.PrepareCardUpgrade(playerCard, Cost);
        CurrentPlayer.CardManager.UpgradeCard(this, playerCard, reply =>
        {
            TakeReply(reply.RewardLootBoxes);
            upgradedCard.SetCard(Card, playerCard);
            upgradedCaption.Show(Card);
            upgradedText.Text = Card.GetDescription(playerCard.Level, HighlightColor);
            Celebrate("equipment-info/level".Format(playerCard.Level));
            logUpgraded();
        });
    }
}
