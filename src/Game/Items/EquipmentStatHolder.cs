namespace Quenvar.Lirra.Items;

public enum EquipmentStatType { Health, Atk, Def, Power }

/// <summary>One value of a fighter or a piece, and what would become of it.</summary>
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

    /// <summary>Takes an earlier comparison away.</summary>
    public void SetStatValue(long value)
    {
        currentValue = value;
        statValueText.Text = value.ToText();
        comparison.SetActive(false);
    }

    /// <param name="showDiff">Writes the difference in place of the other value.</param>
    public void SetComparisonStatValue(long comparisonValue, bool showDiff = false)
    {
        var difference = comparisonValue - currentValue;
        comparison.SetActive(true);
        comparisonStatValueText.Text = !showDiff ? comparisonValue.ToText() : difference == 0 ? "-" : Math.Abs(difference).ToText();
        ShowChange(difference, compareIcon, comparisonStatValueText);
    }

    /// <summary>More is green and points up, less is orange and points down.</summary>
    internal static void ShowChange(long difference, Icon arrow, Label number)
    {
        arrow.Visible = difference != 0;
        arrow.Symbol = difference > 0 ? "up" : "down";
        arrow.Color = number.Color = arrow.World.Screen.Painter.FindColor(difference > 0 ? "success" : difference < 0 ? "warning" : "textSecondary");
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
        (statIcon.Symbol, statIcon.Color, statLabel.Text) = (symbol, World.Screen.Painter.FindColor(color), key.Get());
    }
}
