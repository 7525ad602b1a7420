namespace Quenvar.Lirra.LootBoxes;

/// <summary>A dialog from which a box is opened: request, opening animation, then the reveal of its contents.</summary>
public abstract class BaseLootBoxDialog : LirraDialog
{
    /// <summary>Where the player goes after the box; handed on to the reveal.</summary>
    protected Action? Redirect { get; set; }

    /// <summary>Whether the dialog stays below the opening.</summary>
    protected virtual bool StaysOpen => false;

    /// <returns>False when the inventory is full and nothing was sent.</returns>
    protected bool OpenLootBox(PlayerLootBox box)
    {
        if (!LootBoxManager.CheckInventory(box))
            return false;
        LootBoxManager.OpenLootBox(box, opened =>
        {
            DialogManager.Show<LootBoxOpeningDialog>(dialog => dialog.Init(opened, Redirect));
            if (!StaysOpen)
                Close();
        });
        return true;
    }
}
