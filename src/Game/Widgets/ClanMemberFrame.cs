using System.Globalization;

namespace Quenvar.Lirra.Widgets;

/// <summary>A button with the name and the level of a clan member.</summary>
public sealed class ClanMemberFrame : Button
{
    [Element] Label nameText = null!;
    [Element] Panel levelPanel = null!;
    [Element] Label levelAmountText = null!;
    [Element] Label descriptionText = null!;

    /// <summary>Level 0 hides the level.</summary>
    public void Setup(string name, int level, string? description = null)
    {
        nameText.Text = name;
        levelAmountText.Text = level.ToString(CultureInfo.InvariantCulture);
        levelPanel.Visible = level > 0;
        descriptionText.Text = description ?? "";
        descriptionText.Visible = description != null;
    }
}
