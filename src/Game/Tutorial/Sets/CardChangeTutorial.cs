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
        yield return LeadTo<InventoryDialog>(top => ToMenuButton<InventoryButton>(top)?.Saying(Texts + "main-menu-story"));
    }
}

sealed class SequenceCardChangeInInventory() : CardChangeSequence(TutorialCheckpoint.CardChangeInInventory)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<InventoryDialog>(() => LirraDialogHelper.ShowInventory());
        yield return Choose<InventoryDialog>(inventory => inventory.PresetTypeTogglesPanel.GetWeaponTypeToggle(WeaponType.LongSword),
            guide => guide with { Note = ("", Texts + "inventory-screen-change-weapon") });
    }
}

sealed class SequenceCardChangeEditPress() : CardChangeSequence(TutorialCheckpoint.CardChangePressEdit)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<InventoryDialog>(() => ShowInventory());
        yield return LeadTo<CardInventoryDialog>(top =>
            Guide.To((top as InventoryDialog)?.EditDeckButton)?.Saying(Texts + "inventory-screen-story"));
    }
}

sealed class SequenceCardChangeCardSelect() : CardChangeSequence(TutorialCheckpoint.CardChangeCardSelect)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<CardInventoryDialog>(() => ShowInventory().ShowCardInventoryDialog());
        yield return LeadTo<CardInfoDialog>(top => Guide.To((top as CardInventoryDialog)?.GetFirstCardInventory(),
            Texts + "select-new-card-title", Texts + "select-new-card-message"));
    }
}

sealed class SequenceCardChangeCardConfirmEquip() : CardChangeSequence(TutorialCheckpoint.CardChangeCardConfirmEquip)
{
    protected override IEnumerator Teach(GameDataCard card)
    {
        yield return Open<CardInfoDialog>(() => ShowInventory().ShowCardInventoryDialog().ShowInfoDialog(card));
        // The card's text is to be read, and its fighter to be seen.
        yield return Press<CardInfoDialog>(_ => new()
        {
            Note = (Texts + "card-information-title", Texts + "card-information-message"), HasNext = true, Shade = 0,
            NotePlace = NotePlace.Bottom,
        });
        yield return LeadTo<CardEquipDialog>(ToOldCard);
        GetOldCard(DialogManager.Instance.GetDialogByType<CardEquipDialog>()!)?.Object.SetFirst();
        yield return Lead(() => NewCard == null, ToOldCard);
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        yield return Lead(() => !IsOpen<CardInfoDialog>(),
            top => Guide.To((top as CardInfoDialog)?.TopBar.HomeButton)?.Saying(Texts + "complete-equip-story"));
    }

    static CardHolder? GetOldCard(CardEquipDialog deck) => deck.CardPresetPanel.GetCardHolderByID(Config.CardEquipTutorialId);

    static Guide? ToOldCard(BaseDialog top) => top switch
    {
        CardInfoDialog info => new(info.AddCardButton) { Shade = 0, Side = Vector2.UnitY },
        CardEquipDialog deck => Guide.To(GetOldCard(deck)),
        _ => null,
    };
}
