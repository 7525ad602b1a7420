namespace Quenvar.Lirra.Widgets;

/// <summary>The colours of values that have become better or worse, by their names in the style.</summary>
public static class TextHighlightConfig
{
    public const string PositiveHighlightTextColorCode = "success", NegativeHighlightTextColorCode = "warning";

    public static Color? GetPositiveColor() => World.Current.Screen.Painter.FindColor(PositiveHighlightTextColorCode);
    public static Color? GetNegativeColor() => World.Current.Screen.Painter.FindColor(NegativeHighlightTextColorCode);
}
