namespace Quenvar.Lirra.Appearance;

/// <summary>
/// Switches an emote or a banner on and off. It moves only after the server has agreed, and never switches off the last one.
/// </summary>
public sealed class CosmeticSwitch : Button
{
    [Element] Panel knob = null!;
    [Element] Label activeText = null!;
    BasePlayerCosmetic? item;

    /// <summary>Hidden without an item.</summary>
    public void Show(BasePlayerCosmetic? owned)
    {
        item = owned;
        Visible = owned != null;
        var isActive = owned is { IsActive: true };
        knob.State = isActive ? ControlState.Selected : default;
        activeText.Text = (isActive ? "inventory/emote-dialog/emote-active" : "inventory/emote-dialog/emote-inactive").Get();
        activeText.Color = Painter.FindColor(isActive ? "woadLight" : "textMuted");
    }

    protected override void OnWake() => Clicked += () =>
    {
        if (item != null && !CurrentPlayer.Data.MustStayActive(item))
            this.SetActivation(item, !item.IsActive);
    };
}
