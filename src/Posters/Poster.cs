namespace Quenvar.Lirra.Posters;

/// <summary>
/// The recipe of a picture that the server provides: a background of rays, figures and sprites, without text.
/// Positions and sizes are fractions of the picture, measured from its upper left corner.
/// </summary>
public sealed record Poster
{
    /// <summary>Width and height in pixels.</summary>
    public int[] Size { get; init; } = [600, 600];

    /// <summary>A palette of the style's "fields"; empty for a transparent background.</summary>
    public string Field { get; init; } = "soot";

    /// <summary>Where the rays start; without it, behind the first figure or sprite.</summary>
    public float[]? Focus { get; init; }

    /// <summary>The lower fraction of the picture that fades to a dark colour, so that text on it is readable.</summary>
    public float Shade { get; init; }

    public PosterFigure[] Figures { get; init; } = [];
    public PosterSprite[] Sprites { get; init; } = [];
}

/// <summary>A fighter on a poster.</summary>
public sealed record PosterFigure
{
    /// <summary>A set of "look/sets.json".</summary>
    public string Set { get; init; } = "marshal";

    /// <summary>From 0 to 3; rarer sets have more ornaments.</summary>
    public int Rarity { get; init; } = 2;
    public string Body { get; init; } = "male";
    public int Face { get; init; } = 1;
    public bool Helmet { get; init; } = true;

    /// <summary>The set of the helmet, if it is another one.</summary>
    public string Head { get; init; } = "";

    /// <summary>A model of "look/weapons.json"; empty for empty hands.</summary>
    public string Weapon { get; init; } = "sword";

    /// <summary>A pose, or a clip and a time in milliseconds: "thrust:400".</summary>
    public string Pose { get; init; } = "guard";
    public bool Mirrored { get; init; }
    public float X { get; init; } = .5f;

    /// <summary>The heights of the top of the head and of the pelvis; together they set the figure's size.</summary>
    public float Crown { get; init; } = .22f;
    public float Pelvis { get; init; } = .72f;
}

/// <summary>A sprite or an icon of the style, in a square whose side is a fraction of the picture's height.</summary>
public sealed record PosterSprite(string Name, float X = .5f, float Y = .42f, float Size = .4f, float Turn = 0);
