namespace Quenvar.Lirra.Widgets;

/// <summary>An icon, a title and a value. The layouts ClanFact and EventFact arrange them.</summary>
public sealed class Fact : Component
{
    [Element] Icon icon = null!;
    [Element] Label titleText = null!;
    [Element] Label valueText = null!;

    public string Symbol { set => (icon.Symbol, icon.Visible) = (value, true); }
    [Localized] public string Title { get => titleText.Text; set => titleText.Text = value; }
    public string Value { set => valueText.Text = value; }
}
