namespace Quenvar.Lirra.SettingsManagement;

/// <summary>A popup of the settings with a header and a button that closes it.</summary>
public abstract class SettingsPopup : LirraDialog
{
    [Element] Label headerText = null!;
    [Element] Button closeButton = null!;

    /// <summary>Replaces the header of the layout.</summary>
    public void SetHeaderText(string text) => headerText.Text = text;

    protected override void OnCreated() => closeButton.Clicked += Close;
}
