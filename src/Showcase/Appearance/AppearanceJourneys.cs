/*
 * Walks through the skin and cosmetic dialogs as a player would, by pressing buttons and cells.
 * Each journey yields its steps in order, and a press relies on the dialog or tab that the steps
 * before it brought up. The shared base finds a cell by the ID of the owned cosmetic and confirms
 * a choice in the quick menu.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>What the journeys through skins and cosmetics share.</summary>
abstract class AppearanceJourney(string name) : Journey(name)
{
    /// <summary>
    /// A cell without an owned record has no ID to compare, so the player must own the cosmetic for
    /// a cell to match.
    /// </summary>
    protected static Step PressCell(string id) => Press<BaseCosmeticItemHolder>(cell => cell.Owned?.CosmeticID == id);

    /// <summary>Presses the one button of the quick menu.</summary>
    protected static Step Choose() => new("the quick menu", () =>
        QuickMenuManager.Instance.ActivePopup?.Object.GetInChildren<Button>()?.Click() == true);
}

/// <summary>A helmet, a weapon and an outfit are put on and kept.</summary>
sealed class SkinsJourney() : AppearanceJourney("skins")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("CharacterButton");
        yield return Press("SkinButton");
        yield return Opened<EquipmentSkinDialog>();
        yield return PressCell("SK-ember-helmet");
        yield return Choose();
        // This helmet is only selected: no quick-menu step follows, unlike for the ember helmet
        // before it.
        yield return PressCell("SK-road-helmet");
        yield return Station("skins-helmet");
        yield return Press("weaponTab");
        yield return PressCell("SK-ember-ls");
        yield return Choose();
        yield return Press("fullBodySkinTabToggle");
        yield return PressCell("FB-scarecrow");
        yield return Choose();
        yield return Station("skins");
        yield return Press(Key.Escape);
        // Leaving with changed skins asks a question first, and the main menu is awaited only
        // after the answer.
        yield return Press("YesButton");
        yield return Opened<MainMenuDialog>();
        yield return Station("skins-kept");
    }
}

/// <summary>Each tab of the cosmetics, with one change in each.</summary>
sealed class CosmeticsJourney() : AppearanceJourney("cosmetics")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("CharacterButton");
        yield return Press("CosmeticButton");
        yield return Opened<CosmeticDialog>();
        yield return Press<CosmeticSwitch>();
        yield return Station("cosmetics");
        yield return Press<EmoteIconUI>(cell => cell.Owned?.CosmeticID == "EM-cheer");
        yield return Find("replayButton");
        yield return Station("emote-preview");
        // Leaves the emote preview, so that the tabs of the cosmetics dialog can be pressed again.
        yield return Press(Key.Escape);

        yield return Press("emoticonTab");
        yield return PressCell("EI-crown");
        yield return Choose();
        // An emoticon needs a second choice: the quick menu leads to a panel of slots, and picking
        // a slot returns to the cosmetics dialog.
        yield return Opened<EmoticonSelectSlotPanel>();
        yield return Station("emoticon-slots");
        yield return Press<EmoticonSlotItem>(slot => slot.SlotID == 1);
        yield return Opened<CosmeticDialog>();
        yield return Station("cosmetics-emoticons");

        yield return Press("bannerTab");
        yield return PressCell("IB-ember");
        // The banner is pressed without a quick-menu step, unlike the emoticon, chat bubble and
        // background.
        yield return Station("cosmetics-banners");
        yield return Press("chatBubbleTab");
        yield return PressCell("CB-ember");
        yield return Choose();
        yield return Station("cosmetics-chat-bubbles");
        yield return Press("backgroundTab");
        yield return PressCell("BG-grove");
        yield return Choose();
        yield return Station("cosmetics-backgrounds");
        yield return Home();
        yield return Station("cosmetics-new-arena");
    }
}
