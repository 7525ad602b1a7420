/*
 * Scripts two tours of the equipment and card screens as iterators of steps. Prepare first adjusts
 * the player's account, so that the later presses lead to the wanted dialogs, and Walk then
 * presses buttons, waits for dialogs and stops at named stations. The steps build on one another:
 * a press relies on the dialog that the step before it waited for, so moving one can leave the
 * next without its target.
 */
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Presets, the browser and a piece, which the player enhances, overcharges and replaces.</summary>
sealed class LoadoutJourney() : Journey("loadout")
{
    /// <summary>
    /// Adds 900 XP on top of what the first piece with the Twin id already has. The account must
    /// hold such a piece, as First throws when none matches.
    /// </summary>
    public override void Prepare(Account player) =>
        player.Data.Equipments.First(piece => piece.GameDataID == LoadoutBelongings.Twin).XP += 900;

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("InventoryButton");
        yield return Opened<InventoryDialog>();
        yield return Press<PresetToggle>(toggle => toggle.SequenceID == 2);
        yield return Pause(.7);
        yield return Station("loadout");
        yield return Press("WeaponHolder");
        yield return Opened<EquipmentDialog>();
        yield return Station("equipment-browser");
        yield return Press<EquipmentHolder>(holder => holder.IsEquipped());
        yield return Press("EnhanceButton");
        yield return Opened<EnhanceEquipmentDialog>();
        // Picks three materials, one step each. Another selectable piece with the Twin id must be
        // left afterwards, because the overcharge below picks that id again.
        foreach (var id in new[] { "EQ-stag-ls", "EQ-lantern-ls", LoadoutBelongings.Twin })
            yield return PickMaterial(id);
        yield return Station("equipment-enhance");
        yield return Press("ActionButton");
        yield return Find("OKButton");
        yield return Pause(1);
        yield return Station("equipment-enhanced");
        yield return Press("OKButton");
        yield return Press("OverchargeButton");
        yield return Opened<OverchargeEquipmentDialog>();
        yield return PickMaterial(LoadoutBelongings.Twin);
        yield return Station("equipment-overcharge");
        yield return Press("ActionButton");
        // An overcharge can end with a perk button or go straight to the OK button, so the step
        // waits for whichever appears first.
        yield return Until(() => (World.FindButton("perkGainButton") ?? World.FindButton("OKButton")) != null);
        yield return Pause(.5);
        yield return Station("equipment-overcharged");
        // Clicked only if it is there; without a perk the null check skips it and the OK button
        // follows directly.
        World.FindButton("perkGainButton")?.Click();
        yield return Press("OKButton");
        yield return Opened<EquipmentInfoDialog>();
        yield return Press(Key.Escape);
        yield return Press<EquipmentHolder>(holder => holder.GameDataEquipment?.ID == LoadoutBelongings.Legendary);
        yield return Opened<EquipmentInfoDialog>();
        yield return Press("storyButton");
        yield return Pause(.4);
        yield return Station("equipment-info");
        yield return Press("EquipButton");
        yield return Opened<EquipmentDialog>();
        yield return Home();
    }

    /// <summary>
    /// Passes over holders that are locked or already chosen, so that two pieces with one id can't
    /// lead to the same holder being pressed twice. A holder without game data gives null, which
    /// matches no id.
    /// </summary>
    static Step PickMaterial(string id) => Press<EquipmentHolder>(holder =>
        holder is { IsInteractable: true, IsChosen: false } && holder.GameDataEquipment?.ID == id);
}

/// <summary>A card goes into the deck and is upgraded, which brings the weapon master's box.</summary>
sealed class DeckJourney() : Journey("deck")
{
    /// <summary>
    /// Leaves the weapon master one XP below the value for level 4, so that the XP of a single
    /// upgrade is enough for the box awaited at the end of the walk. A threshold of 500, for
    /// instance, would give 499.
    /// </summary>
    public override void Prepare(Account player) => player.Data.User.WeaponMasterNpcXp = (int)Server.Content.Data.GetNpcXpByLevel(4) - 1;

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("InventoryButton");
        yield return Press("EditDeckButton");
        yield return Find("sortButton");
        yield return Pause(.3);
        yield return Station("card-collection");
        // The card must be upgradable for the upgrade later on, and outside the active preset so
        // that it can still be added to the deck.
        yield return Press<CardHolder>(holder => holder.PlayerCard is { } card && card.IsUpgradable()
            && card.GetGameData().CardType == CardType.Attack && !CurrentPlayer.PresetManager.ActivePreset.Has(card));
        yield return Opened<CardInfoDialog>();
        yield return Pause(.4);
        yield return Station("card-info");
        yield return Press("AddCardButton");
        yield return Opened<CardEquipDialog>();
        yield return Press<CardPresetPanel>();
        yield return Opened<CardInfoDialog>();
        yield return Press("UpgradeButton");
        yield return Opened<CardUpgradeDialog>();
        // Both dialogs have a button of this name. Waiting for the upgrade dialog first keeps this
        // press from coming while the card's info is still in front.
        yield return Press("UpgradeButton");
        yield return Find("OKButton");
        yield return Pause(1);
        yield return Station("upgrade");
        yield return Press("OKButton");
        yield return Opened<LootBoxes.ReceivedLootBoxDialog>();
        yield return Home();
    }
}
