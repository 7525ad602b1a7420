namespace Quenvar.Lirra.Rewards;

/// <summary>One thing that the player has got: what it is, how many, and what it is called.</summary>
public sealed class RewardItem : Component
{
    [Element] Panel glow = null!;
    [Element] CardHolder cardHolder = null!;
    [Element] EquipmentHolder equipmentHolder = null!;
    [Element] SceneObject cell = null!;
    [Element] Image icon = null!;
    [Element] Icon currencyIcon = null!;
    [Element] SceneObject tagNew = null!;
    [Element] Label amount = null!;
    [Element] Label itemName = null!;
    [Element] Label rarity = null!;

    /// <summary>Something that belongs to the player now.</summary>
    public void Init(IRewardable item, long count)
    {
        var kind = item.GetItem()?.Rarity ?? Rarity.Common;
        Show(count, item.GetItemName());
        tagNew.SetActive(item is PlayerItem { IsNewReward: true });
        (cardHolder.Visible, equipmentHolder.Visible) = (item is PlayerCard, item is PlayerEquipment);
        cell.SetActive(item is not (PlayerCard or PlayerEquipment));
        if (item is PlayerCard card)
            cardHolder.SetCard(card.GetGameData(), card);
        else if (item is PlayerEquipment piece)
            equipmentHolder.SetPlayerEquipment(piece);
        else
            icon.Sprite = item.GetItemSprite();
        if (item is PlayerLootBox)
            return;
        rarity.Text = kind.NameLocalizationKey.Get();
        itemName.Color = World.Screen.Painter.FindColor(kind.RarityColorText);
        glow.Visible = kind.RarityLevel >= Rarity.Rare.RarityLevel;
        glow.Style = $"rewardGlow/{kind.Value}";
    }

    public void Init(CurrencyID currency, long count)
    {
        Show(count, GameData.Current.GetGameDataCurrencyByID(currency)?.LocalizationName.Get() ?? "");
        currencyIcon.Symbol = currency.Symbol;
    }

    /// <summary>What was paid for copies that the player had no use for.</summary>
    public void Init(CurrencyDuplicatedModel surplus)
    {
        Init(surplus.CurrencyID ?? CurrencyID.SoftCurrency, surplus.CurrencyAmount);
        itemName.Text = "reward/dialog/surplus".Format(surplus.RewardAmountExceeded);
    }

    void Show(long count, string name)
    {
        (amount.Text, itemName.Text, rarity.Text) = ($"x{count.ToText()}", name, "");
        tagNew.SetActive(false);
        glow.Visible = cardHolder.Visible = equipmentHolder.Visible = false;
    }
}
