using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>A battle card: background, relief of the fighter, cost, weapon, level and copies. What is not set is not painted.</summary>
public sealed record CardPicture(string Rarity) : Picture
{
    /// <summary>"Attack", "Defense" or "Support": decides the shape behind the figure.</summary>
    public string Kind { get; init; } = "Attack";
    public ControlState State { get; init; }

    /// <summary>In a fight the background has the colour of the kind, and only the frame that of the rarity.</summary>
    public bool IsInHand { get; init; }

    /// <summary>The icon of the weapon; it also replaces a missing relief.</summary>
    public string? Weapon { get; init; }
    public int Cost { get; init; }

    /// <summary>The text for the level, in the player's language.</summary>
    public string? Level { get; init; }
    public int Copies { get; init; }

    /// <summary>Copies needed for the next level; 0 shows no progress.</summary>
    public int CopiesNeeded { get; init; }

    /// <summary>Written in place of the count of copies, such as "Max" or nothing.</summary>
    public string? CopiesText { get; init; }

    /// <summary>At the highest level the bar is full and golden, and offers no upgrade.</summary>
    public bool IsMaxed { get; init; }

    /// <summary>The card needs a higher rank; its cost is written in grey.</summary>
    public bool IsLocked { get; init; }

    /// <summary>The fighter as a metal relief on a transparent background, in the card's proportions.</summary>
    public ImageData? Relief { get; init; }

    /// <summary>The move that the card triggers; the style names the strokes painted around the figure for it.</summary>
    public string Move { get; init; } = "";
}
