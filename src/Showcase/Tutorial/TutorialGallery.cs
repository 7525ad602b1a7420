/*
 * Lays the tutorial panel over the inventory, where its press event and a shared step counter take
 * the guide round three controls.
 */
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Showcase;

/// <summary>The overlay on the loadout; Next moves it to another control.</summary>
[GalleryEntry("tutorial")]
sealed class TutorialGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var (inventory, panel, step) = (LirraDialogHelper.ShowInventory(), TutorialManager.Instance.Panel, 0);
        Component[] targets = [inventory.WeaponHolder, inventory.EditDeckButton, inventory.PresetPanel];
        panel.Pressed += ShowNext;
        ShowNext();

        // The counter wraps modulo 3, so the fourth guide points at the weapon holder again.
        void ShowNext() => panel.Show(new Guide(targets[step++ % targets.Length]) { HasNext = true }
            .Saying("tutorial/storytelling/story-blacksmith-new-equipment-acquired"));
    }
}
