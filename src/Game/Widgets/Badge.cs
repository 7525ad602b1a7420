using System.Globalization;

namespace Quenvar.Lirra.Widgets;

/// <summary>The red badge on a button, with the number of things that wait behind it. Hidden at 0.</summary>
public sealed class Badge : Component
{
    [Element] Label number = null!;

    /// <summary>Larger numbers show as this one and a plus sign.</summary>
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
