using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>A battle card as a whole: ground, relief of the fighter, cost, weapon, level and copies. What is not given stays off it.</summary>
public sealed record CardPicture(string Rarity) : Picture
{
    /// <summary>"Attack", "Defence" or "Support": decides the shape behind the figure.</summary>
    public string Kind { get; init; } = "Attack";
    public ControlState State { get; init; }

    /// <summary>The icon of the weapon; it also stands in for a missing relief.</summary>
    public string? Weapon { get; init; }
    public int Cost { get; init; }

    /// <summary>The level as it is written, in the player's language.</summary>
    public string? Level { get; init; }
    public int Copies { get; init; }

    /// <summary>Copies needed for the next level; 0 shows no progress.</summary>
    public int CopiesNeeded { get; init; }

    /// <summary>The fighter in metal on a clear ground, with the card's proportions.</summary>
    public ImageData? Relief { get; init; }

    /// <summary>
    /// The strokes around the figure, on a card of 200 x 280: "arc 46,34 214,4 190,206; front star 150,90 40 white".
    /// </summary>
    public string Strokes { get; init; } = "";
}
