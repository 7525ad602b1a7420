namespace Quenvar.Lirra.LootBoxes;

/// <summary>A dialog from which a box is opened: request, opening animation, then the reveal of its contents.</summary>
public abstract class BaseLootBoxDialog : LirraDialog
{
    /// <summary>Raised with the success of each open request of this dialog.</summary>
    public event Action<bool>? OpenLootBoxResponseReceived;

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
            OpenLootBoxResponseReceived?.Invoke(true);
            DialogManager.Show<LootBoxOpeningDialog>(dialog => dialog.Init(opened, Redirect));
            if (!StaysOpen)
                Close();
        }, () => OpenLootBoxResponseReceived?.Invoke(false));
        return true;
    }
}
