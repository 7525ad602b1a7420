using System.Globalization;

namespace Quenvar.Lirra.Widgets;

/// <summary>The red mark with a number, for what waits behind a button. Nothing waits, nothing shows.</summary>
public sealed class Badge : Component
{
    [Element] Label number = null!;

    /// <summary>More than this is not counted.</summary>
    public int MaxCount { get; set; } = 99;

    public int Count
    {
        get;
        set
        {
            field = value;
            Visible = value > 0;
            number.Text = value <= MaxCount ? value.ToString(CultureInfo.InvariantCulture) : $"{MaxCount}+";
        }
    }
}
