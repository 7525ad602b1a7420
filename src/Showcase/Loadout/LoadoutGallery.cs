using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>A dialog of the loadout, with the rich player's belongings.</summary>
abstract class LoadoutGalleryEntry : WidgetGallery
{
    protected static Preset Preset => CurrentPlayer.PresetManager.ActivePreset;
    protected static PlayerEquipment Legendary =>
        CurrentPlayer.Data.Equipments.First(piece => piece.GameDataID == LoadoutBelongings.Legendary);
    protected static GameDataEquipment Offered => GameData.Current.GetGameDataEquipmentById("EQ-moonwoven-helmet")!;

    protected static PlayerCard SpareCard => CurrentPlayer.Data.Cards
        .Where(card => Preset.IsCompatible(card) && !Preset.Has(card) && card.IsUpgradable()).MaxBy(card => card.GetGameData().Rarity)!;
}

/// <summary>The loadout screen.</summary>
[GalleryEntry("loadout")]
sealed class LoadoutGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => LirraDialogHelper.ShowInventory();
}

/// <summary>The equipment browser with the largest inventory, filled with helmets.</summary>
[GalleryEntry("equipment-browser")]
sealed class EquipmentBrowserGallery : DialogGallery
{
    const int Pieces = 200;

    protected override void Show()
    {
        var data = GalleryPlayer.Server.Content.Data;
        GameDataEquipment[] helmets = [.. data.Equipments.Where(piece => piece.SlotID == EquipmentSlotType.Helmet)];
        GalleryPlayer.SignIn(change: player =>
        {
            var chance = new Random(1);
            player.Data.User.InventoryLevel = data.InventorySlots.Length - 1;
            while (player.Data.Equipments.Count < Pieces)
                player.Data.Equipments.Add(EquipmentMaker.Make(data, helmets[chance.Next(helmets.Length)], player.ID, chance));
        });
        LirraDialogHelper.ShowEquipmentInventory();
    }
}

/// <summary>An owned piece with a perk.</summary>
[GalleryEntry("equipment-info")]
sealed class EquipmentInfoGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => DialogManager.Show<EquipmentInfoDialog>(dialog => dialog.SetEquipmentInfo(Legendary));
}

/// <summary>A piece that the player does not own.</summary>
[GalleryEntry("equipment-preview")]
sealed class EquipmentPreviewGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) =>
        DialogManager.Show<EquipmentInfoDialog>(dialog => dialog.SetPreviewEquipmentInfo(Offered));
}

/// <summary>The same with a price; a click on it shows the sold-out form.</summary>
[GalleryEntry("equipment-shop-preview")]
sealed class EquipmentShopPreviewGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => Offer(isAvailable: true);

    static void Offer(bool isAvailable) => DialogManager.Show<EquipmentInfoDialog>(dialog =>
        dialog.SetShopPreviewEquipmentInfo(Offered, Offered.PriceSoftCurrency, CurrencyID.SoftCurrency, isAvailable, () => Offer(false)));
}

/// <summary>The choice of materials for the worn weapon.</summary>
[GalleryEntry("equipment-enhance")]
sealed class EquipmentEnhanceGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => DialogManager.Show<EnhanceEquipmentDialog>(dialog => dialog.Init(Preset.Weapon!));
}

/// <summary>The choice of duplicates for the worn weapon.</summary>
[GalleryEntry("equipment-overcharge")]
sealed class EquipmentOverchargeGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => DialogManager.Show<OverchargeEquipmentDialog>(dialog => dialog.Init(Preset.Weapon!));
}

/// <summary>The two effects of an overcharge by turns: with a new perk, and without.</summary>
[GalleryEntry("overcharge-effect")]
sealed class OverchargeEffectGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => StartRoutine(Repeat());

    IEnumerator Repeat()
    {
        for (var isSuccess = true; IsAlive; isSuccess = !isSuccess)
        {
            var effect = World.Layouts.Build<OverchargeEffect>(Object);
            yield return effect.Play(Legendary, isSuccess);
            effect.Object.Destroy();
        }
    }
}

/// <summary>What the overcharge currency is.</summary>
[GalleryEntry("overcharge-currency")] sealed class OverchargeCurrencyGallery : DialogGallery<OverchargeCurrencyInfoDialog>;

/// <summary>The worn perks, one of them not active.</summary>
[GalleryEntry("perk-summary")]
sealed class PerkSummaryGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => DialogManager.Show<EquipmentsPerkSummaryDialog>(dialog => dialog.Init(Preset));
}

/// <summary>The perks that a legendary helmet can draw.</summary>
[GalleryEntry("perk-pool")]
sealed class PerkPoolGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => DialogManager.Show<PerkPoolInfoDialog>(dialog => dialog.Init(Offered));
}

/// <summary>The deck editor.</summary>
[GalleryEntry("card-collection")]
sealed class CardCollectionGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => LirraDialogHelper.ShowCardInventory();
}

/// <summary>A card grid with a section that is empty, and the cards of other weapon types.</summary>
[GalleryEntry("card-grid")]
sealed class CardGridGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => World.Layouts.Build<CardRenderController>(Object).SetSections(
        CardSection.Locked(Preset) with { Cards = [] }, CardSection.Incompatible(Preset, SortType.Rarity));
}

/// <summary>All the player's cards, as a choice of one.</summary>
[GalleryEntry("all-cards")]
sealed class AllCardsGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data)
    {
        var panel = World.Layouts.Build<AllPlayerCardsPanel>(Object);
        panel.Init(Rarity.Legendary);
        panel.CardClicked += holder => LirraDialogHelper.ShowCardInfoDialog(holder.DataCard!.ID);
    }
}

/// <summary>An owned card with its deck. A word names another card, such as "GW-SP-005".</summary>
[GalleryEntry("card-info")]
sealed class CardInfoGallery : LoadoutGalleryEntry, IGalleryChoice
{
    public void Choose(IReadOnlyList<string> words) =>
        LirraDialogHelper.ShowCardInfoDialog(words is [var id, ..] ? id : SpareCard.GameDataID, Preset);

    protected override void Fill(GameData data) { }
}

/// <summary>A card of another weapon type that the player can buy.</summary>
[GalleryEntry("card-shop-preview")]
sealed class CardShopPreviewGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => LirraDialogHelper.ShowCardInfoDialog(
        data.Cards.Where(card => card.WeaponType == WeaponType.GreatWeapon).MaxBy(card => card.Rarity)!.ID,
        buyButtonCallback: () => Fill(data));
}

/// <summary>A card as a profile shows it.</summary>
[GalleryEntry("card-profile")]
sealed class CardProfileGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => LirraDialogHelper.ShowCardInfoDialog(SpareCard.GameDataID).DisplayProfileInfo();
}

/// <summary>The choice of the card that leaves a full deck.</summary>
[GalleryEntry("card-equip")]
sealed class CardEquipGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => DialogManager.Show<CardEquipDialog>(dialog => dialog.Init(SpareCard, Preset));
}

/// <summary>A card before its upgrade.</summary>
[GalleryEntry("card-upgrade")]
sealed class CardUpgradeGallery : LoadoutGalleryEntry
{
    protected override void Fill(GameData data) => DialogManager.Show<CardUpgradeDialog>(dialog => dialog.Init(SpareCard));
}
