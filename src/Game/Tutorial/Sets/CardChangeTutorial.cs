namespace Quenvar.Lirra.Tutorial;

/// <summary>Replaces a card of the long sword's deck by the one from the first loot box. Without that card the steps are skipped.</summary>
abstract class CardChangeSequence(TutorialCheckpoint checkpoint) : TutorialSequence(TutorialSetType.CardChange, checkpoint)
{
    protected const string Texts = "tutorial/card-equip/";

    protected static Preset Deck => CurrentPlayer.PresetManager.GetActiveSequenceByWeaponType(WeaponType.LongSword);

    /// <summary>Null when there is none, or when the card that it replaces has left the deck already.</summary>
    protected static GameDataCard? NewCard => Deck.Cards.Any(card => card.GameDataID == Config.CardEquipTutorialId)
        ? CurrentPlayer.Data.Cards.FirstOrDefault(card => Deck.IsCompatible(card) && !Deck.Has(card))?.GetGameData()
        : null;

    public sealed override IEnumerator Play()
    {
        if (NewCard == null)
            yield return WaitForSaves();
        if (NewCard is { } card)
            yield return Teach(card);
    }

    protected abstract IEnumerator Teach(GameDataCard card);

    /// <summary>The choice of the long sword may not have been saved before a restart.</summary>
    protected static InventoryDialog ShowInventory()
    {
        CurrentPlayer.PresetManager.ChangePresetByWeaponType(WeaponType.LongSword);
        return LirraDialogHelper.ShowInventory();
    }
}

sealed class SequenceCardChangeStartIntro() : CardChangeSequence(TutorialCheckpoint.CardChangeStartInventory)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Tell<MainMenuDialog>(Texts + "main-menu-story");
        yield return LeadTo<InventoryDialog>(top => ToMenuButton<InventoryButton>(top));
    }
}

sealed class SequenceCardChangeInInventory() : CardChangeSequence(TutorialCheckpoint.CardChangeInInventory)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<InventoryDialog>(() => LirraDialogHelper.ShowInventory());
        yield return Press<InventoryDialog>(inventory => Guide.To(
            inventory.PresetTypeTogglesPanel.GetWeaponTypeToggle(WeaponType.LongSword), "", Texts + "inventory-screen-change-weapon"));
        yield return Tell<InventoryDialog>(Texts + "inventory-screen-story");
    }
}

sealed class SequenceCardChangeEditPress() : CardChangeSequence(TutorialCheckpoint.CardChangePressEdit)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<InventoryDialog>(() => ShowInventory());
        yield return LeadTo<CardInventoryDialog>(top => Guide.To((top as InventoryDialog)?.EditDeckButton));
    }
}

sealed class SequenceCardChangeCardSelect() : CardChangeSequence(TutorialCheckpoint.CardChangeCardSelect)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<CardInventoryDialog>(() => ShowInventory().ShowCardInventoryDialog());
        yield return LeadTo<CardInfoDialog>(top => Guide.To(
            (top as CardInventoryDialog)?.GetFirstCardInventory(), Texts + "select-new-card-title", Texts + "select-new-card-message"));
    }
}

sealed class SequenceCardChangeCardConfirmEquip() : CardChangeSequence(TutorialCheckpoint.CardChangeCardConfirmEquip)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<CardInfoDialog>(() => ShowInventory().ShowCardInventoryDialog().ShowInfoDialog(card));
        yield return Lead(() => NewCard == null, top => top switch
        {
            // Without the shade: the card's text is to be read.
            CardInfoDialog info => new(info.AddCardButton)
            {
                Note = (Texts + "card-information-title", Texts + "card-information-message"), Shade = 0, Side = Vector2.UnitX,
            },
            CardEquipDialog deck => Guide.To(deck.CardPresetPanel.GetCardHolderByID(Config.CardEquipTutorialId)),
            _ => null,
        });
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        yield return Tell<CardInfoDialog>(Texts + "complete-equip-story");
        yield return Lead(() => !IsOpen<CardInfoDialog>(), top => Guide.To((top as CardInfoDialog)?.TopBar.HomeButton));
    }
}
