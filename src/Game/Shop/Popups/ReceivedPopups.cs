namespace Quenvar.Lirra.Shop;

/// <summary>Shows a card after its purchase.</summary>
public sealed class ShopCardPopup : BaseShopPopup
{
    [Element] Label titleText = null!;
    [Element] CardHolder cardHolder = null!;
    [Element] ItemCaption caption = null!;
    [Element] Label cardDescriptionText = null!;

    public void Init(PlayerCard card, string title)
    {
        var data = card.GetGameData();
        titleText.Text = title;
        cardHolder.SetCard(data, card);
        caption.Show(data);
        cardDescriptionText.Text = "shop/card-popup/next-level".Format(data.GetDescription(card.Level, data.Rarity.RarityColorText));
    }
}

/// <summary>Shows a piece of equipment after its purchase.</summary>
public sealed class ShopReceivedEquipmentPopup : BaseShopPopup
{
    [Element] EquipmentHolder equipmentHolder = null!;
    [Element] ItemCaption caption = null!;
    [Element] EquipmentStatHolder stat = null!;
    [Element] EquipmentInfoPerkPanel perksPanel = null!;

    public void Init(PlayerEquipment piece)
    {
        var data = piece.GetGameData();
        equipmentHolder.SetPlayerEquipment(piece);
        caption.Show(data, piece.Level);
        stat.StatType = data.StatType;
        stat.SetStatValue(piece.GetTotalStats());
        perksPanel.Init(piece);
    }
}

/// <summary>Shows a pack of currency after its purchase, with the extra of a first one.</summary>
public sealed class ShopReceiveCurrencyPopup : BaseShopPopup
{
    [Element] Label titleText = null!;
    [Element] CurrencyPackFace pack = null!;
    [Element] NpcPanel npcPanel = null!;

    public void InitHardCurrency(GameProduct product, string title)
    {
        titleText.Text = title;
        pack.Show(product);
    }

    public void InitSoftCurrency(GameDataSoftCurrencyShop item, string title)
    {
        titleText.Text = title;
        pack.Show(item);
    }

    public void SetNPC(NPCData npc, bool showLevel = false) => npcPanel.SetData(npc, showLevel);
}
