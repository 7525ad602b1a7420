using Quenvar.Engine;
using Quenvar.Json;

namespace Quenvar.Paint;

/// <summary>The content of a "style.json".</summary>
sealed class StyleFile
{
    public Dictionary<string, string> Colours { get; init; } = [];
    public Dictionary<string, Dictionary<string, Dictionary<string, string>>> Palettes { get; init; } = [];

    /// <summary>Colours from top to bottom, with positions in percent unless they are evenly spaced: "fire, gold 50, #3A3146".</summary>
    public Dictionary<string, string> Gradients { get; init; } = [];
    public Dictionary<string, Elevation> Elevation { get; init; } = [];
    public Dictionary<string, TypeStyle> Type { get; init; } = [];
    public Dictionary<string, string> Shapes { get; init; } = [];
    public Dictionary<string, Panel> Panels { get; init; } = [];
    public Dictionary<string, string> Icons { get; init; } = [];
    public Dictionary<string, Emblem> Emblems { get; init; } = [];
    public Dictionary<string, Land> Lands { get; init; } = [];

    /// <summary>For pictures that the game data names, the panel, icon or land that paints them: "icon box/gold", "land march".</summary>
    public Dictionary<string, string> Sprites { get; init; } = [];

    /// <summary>The strokes around the figure on the card of each move, for a card of 200 x 280.</summary>
    public Dictionary<string, string> Strokes { get; init; } = [];
    public ControlLooks States { get; init; } = new();
}

/// <summary>A shadow or a glow.</summary>
sealed record Elevation
{
    public float Y { get; init; }
    public float Blur { get; init; }
    public string Colour { get; init; } = "#00000000";
}

/// <summary>A type style. Missing values come from the style that it is based on.</summary>
sealed record TypeStyle
{
    /// <summary>The distance from the middle of a line down to its baseline, as a fraction of the type size. It centres capitals.</summary>
    public const float CapMiddle = 0.364f;

    public string? Base { get; init; }
    public float Size { get; init; }
    public int Weight { get; init; }
    public float ScaleX { get; init; }
    public float Line { get; init; }
    public float? Skew { get; init; }
    public float? Tracking { get; init; }
    public string? Case { get; init; }
    public string? Colour { get; init; }

    /// <summary>A gradient over the letters, in place of the colour.</summary>
    public string? Fill { get; init; }
    public float? Outline { get; init; }
    public string? OutlineColour { get; init; }
    public string? Shadow { get; init; }

    public bool IsUpper => Case == "upper";

    public TypeStyle On(IReadOnlyDictionary<string, TypeStyle> all)
    {
        var under = Base != null && all.TryGetValue(Base, out var found) && found != this ? found.On(all) : Plain;
        return new()
        {
            Size = Size > 0 ? Size : under.Size,
            Weight = Weight > 0 ? Weight : under.Weight,
            ScaleX = ScaleX > 0 ? ScaleX : under.ScaleX,
            Line = Line > 0 ? Line : under.Line,
            Skew = Skew ?? under.Skew,
            Tracking = Tracking ?? under.Tracking,
            Case = Case ?? under.Case,
            Colour = Colour ?? under.Colour,
            Fill = Fill ?? under.Fill,
            Outline = Outline ?? under.Outline,
            OutlineColour = OutlineColour ?? under.OutlineColour,
            Shadow = Shadow ?? under.Shadow,
        };
    }

    public static TypeStyle Plain { get; } = new() { Size = 24, Weight = 400, ScaleX = 1, Line = 1.25f, Colour = "textPrimary" };
}

/// <summary>A panel style: layers from bottom to top. "cell/Rare" is the panel "cell" with the colours "Rare" of its palette.</summary>
[Notes("base")]
sealed record Panel
{
    public string? Palette { get; init; }

    /// <summary>The colour of texts and icons on it.</summary>
    public string? Text { get; init; }
    public string? SelectedText { get; init; }
    public PanelMeasures Measures { get; init; } = new();
    public PanelLayer[] Layers { get; init; } = [];

    public static Panel Unknown { get; } = new() { Layers = [new() { Fill = "#FF00FF80" }] };
}

/// <summary>One shape of a panel. Lengths may name the width w and the height h of the rectangle: "w-24", ".5h".</summary>
sealed record PanelLayer
{
    public string Shape { get; init; } = "box";

    /// <summary>Left, top, width and height inside the rectangle.</summary>
    public string Box { get; init; } = "0 0 w h";
    public string R { get; init; } = "0";
    public string D { get; init; } = "0";
    public bool Mirror { get; init; }

    /// <summary>A gradient by name or written out; "$light" is a colour of the palette.</summary>
    public string? Fill { get; init; }

    /// <summary>The centre and radius of a radial gradient, as fractions of the width and height.</summary>
    public float[]? Radial { get; init; }
    public float Angle { get; init; } = 90;

    /// <summary>Length after which the gradient begins again, in canvas units.</summary>
    public float Repeat { get; init; }
    public string? Stroke { get; init; }
    public float Width { get; init; } = 2;
    public float[]? Dash { get; init; }

    /// <summary>The opacity of the light on the upper inner edge.</summary>
    public float Edge { get; init; }
    public string? Shadow { get; init; }
    public float Opacity { get; init; } = 1;

    /// <summary>An icon to paint instead of the shape; "$icon" is that of the palette. Without a fill it may be an emblem.</summary>
    public string? Icon { get; init; }

    /// <summary>Clips this layer to the shape of the first one.</summary>
    public bool Inside { get; init; }

    /// <summary>The states that must hold for this layer to show, such as "selected" or "!disabled".</summary>
    public string? When { get; init; }

    /// <summary>This layer has a look for each state of the pointer, from <see cref="ControlLooks"/>.</summary>
    public bool Live { get; init; }
}

/// <summary>A picture of layered paths, tinted by a palette, with room for an icon.</summary>
sealed record Emblem
{
    public float[] ViewBox { get; init; } = [24, 24];
    public string? Palette { get; init; }
    public EmblemLayer[] Layers { get; init; } = [];
}

/// <summary>A path, or the place for the icon: left, top and size.</summary>
sealed record EmblemLayer
{
    public string? Path { get; init; }
    public float[]? Icon { get; init; }
    public string Fill { get; init; } = "textPrimary";
    public float Opacity { get; init; } = 1;
}

/// <summary>
/// A country as on an old map: an emblem for its ground, and rows of emblems that stand on it. Its name is that of their colours.
/// </summary>
sealed record Land
{
    public string Ground { get; init; } = "";
    public LandRow[] Rows { get; init; } = [];
}

/// <summary>Emblems side by side along a path, in the units of the ground. Chance varies their sizes and places.</summary>
sealed record LandRow
{
    /// <summary>The emblems among which chance chooses: "peak1 peak2".</summary>
    public string Of { get; init; } = "";
    public string Along { get; init; } = "";

    /// <summary>That of the highest ones.</summary>
    public float Height { get; init; }
    public float Gap { get; init; } = 1000;

    /// <summary>How far they may stand from the path.</summary>
    public float Spread { get; init; }
}

/// <summary>How controls look in each state.</summary>
sealed record ControlLooks
{
    public StateLook Hover { get; init; } = new();
    public StateLook Pressed { get; init; } = new();
    public StateLook Disabled { get; init; } = new();
    public FocusLook Focus { get; init; } = new();
}

sealed record StateLook
{
    public string GradientSuffix { get; init; } = "";
    public string? Gradient { get; init; }
    public float OffsetY { get; init; }
    public string? Elevation { get; init; }
    public string? Text { get; init; }
}

sealed record FocusLook
{
    public string Stroke { get; init; } = "#FFFFFF";
    public float Width { get; init; }
    public float Gap { get; init; }
}
