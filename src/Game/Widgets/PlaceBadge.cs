namespace Quenvar.Lirra.Widgets;

/// <summary>A place in a ranking; the first three stand on a shield of their metal.</summary>
public sealed class PlaceBadge : Component
{
    const int TopPlaces = 3;

    [Element] Icon shield = null!;
    [Element] Label number = null!;

    public int Place
    {
        set
        {
            var isTop = value is > 0 and <= TopPlaces;
            shield.Visible = isTop;
            shield.Symbol = isTop ? $"medal/{value}" : "";
            number.Text = value > 0 ? value.ToText() : "-";
            number.Color = isTop ? World.Screen.Painter.FindColor("soot900") : null;
        }
    }

    /// <summary>The style of a list row for a place.</summary>
    public static string GetRowStyle(int place) => place switch { 1 => "rowFirst", 2 => "rowSecond", 3 => "rowThird", _ => "row" };
}
