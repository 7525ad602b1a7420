namespace Quenvar.Lirra.Items;

public enum EquipmentStatType { Health, Atk, Def, Power }

/// <summary>One value of a fighter or a piece of equipment, and optionally its value after a change.</summary>
public sealed class EquipmentStatHolder : Component
{
    [Element] Icon statIcon = null!;
    [Element] Label statLabel = null!;
    [Element] Label statValueText = null!;
    [Element] SceneObject comparison = null!;
    [Element] Label comparisonStatValueText = null!;
    [Element] Icon compareIcon = null!;
    long currentValue;

    public EquipmentStatType StatType { get; set { field = value; ShowType(); } }

    /// <summary>Hides an earlier comparison.</summary>
    public void SetStatValue(long value)
    {
        currentValue = value;
        statValueText.Text = value.ToText();
        comparison.SetActive(false);
    }

    /// <summary>For a value that is still to be drawn at random.</summary>
    public void SetStatRange(long min, long max)
    {
        SetStatValue(min);
        statValueText.Text = min.ToRange(max);
    }

    /// <summary>Shows the value after a change. An equal one is hidden.</summary>
    public void SetComparisonStatValue(long comparisonValue) => SetComparisonStatRange(comparisonValue, comparisonValue);

    /// <summary>The same for a value that is still to be drawn at random.</summary>
    public void SetComparisonStatRange(long min, long max)
    {
        comparison.SetActive(min != currentValue || max != currentValue);
        comparisonStatValueText.Text = min.ToRange(max);
        ShowChange(max - currentValue, compareIcon, comparisonStatValueText);
    }

    /// <summary>More is green and points up, less is orange and points down.</summary>
    internal static void ShowChange(long difference, Icon arrow, Label number)
    {
        arrow.Visible = difference != 0;
        arrow.Symbol = difference > 0 ? "up" : "down";
        arrow.Color = number.Color = difference > 0 ? TextHighlightConfig.GetPositiveColor()
            : difference < 0 ? TextHighlightConfig.GetNegativeColor() : arrow.World.Screen.Painter.FindColor("textSecondary");
    }

    protected override void OnWake() => ShowType();

    void ShowType()
    {
        if (statIcon == null)
            return;
        var (symbol, color, key) = StatType switch
        {
            EquipmentStatType.Health => ("heart", "hp", "common/misc/health"),
            EquipmentStatType.Atk => ("sword", "warning", "common/misc/atk"),
            EquipmentStatType.Def => ("shield", "staminaLight", "common/misc/def"),
            _ => ("power", "goldLight", "common/misc/power"),
        };
        statIcon.Symbol = symbol;
        statIcon.Color = World.Screen.Painter.FindColor(color);
        statLabel.Text = key.Get();
    }
}
