using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>Something that can be painted. Pictures are values: equal ones share their pixels.</summary>
public abstract record Picture;

/// <summary>The pixels of a picture, and how many of them lie left of and above its rectangle (shadows, glows, points).</summary>
public sealed record Painting(ImageData Image, int Left = 0, int Top = 0)
{
    /// <summary>The size in pixels. Of a single colour the image is only one pixel, which is stretched to this size.</summary>
    public Vector2 Size { get; init; } = new(Image.Width, Image.Height);
}

/// <summary>Turns pictures into pixels and measures text. Needs no window; safe on every thread.</summary>
public interface IPainter
{
    /// <summary>Paints a picture for a rectangle of the given size in pixels; scale is pixels for each canvas unit.</summary>
    Painting Paint(Picture picture, int width, int height, float scale);

    /// <summary>Breaks and measures a text for a width in canvas units; an infinite width never breaks.</summary>
    TextLayout Measure(TextPicture text, float width);

    /// <summary>A colour by its name in the style, or in hex; null when there is none.</summary>
    Color? FindColor(string name) => Color.TryParse(name, out var color) ? color : null;

    /// <summary>The sizes and paddings of a panel style; null for an unknown one.</summary>
    PanelMeasures? FindMeasures(string panelStyle) => new();

    /// <summary>How far the content of a panel moves up in a state, in canvas units.</summary>
    float FindShift(string panelStyle, ControlState state) => 0;

    /// <summary>The pixels of a PNG, JPEG or WebP file; null when it is none, or larger than any screen.</summary>
    ImageData? Decode(byte[] file);

    /// <summary>A JPEG file of an opaque picture, with a quality from 0 to 100; empty from a painter that makes no pixels.</summary>
    byte[] EncodeJpeg(ImageData image, int quality) => [];

    /// <summary>Whether the style or the content has everything that the picture refers to.</summary>
    bool Knows(Picture picture) => true;
}

/// <summary>The measures of a panel style in canvas units; a size of 0 follows the content.</summary>
public sealed record PanelMeasures
{
    public float Width { get; init; }
    public float Height { get; init; }

    /// <summary>From the left and right, and from the upper and lower edge, to the content.</summary>
    public float PaddingX { get; init; }
    public float PaddingY { get; init; }

    /// <summary>Between an icon and its text.</summary>
    public float Gap { get; init; }
    public float IconSize { get; init; }

    /// <summary>The icon stands above the text, not beside it.</summary>
    public bool IsStacked { get; init; }

    /// <summary>Icon and text begin at the left, not in the middle.</summary>
    public bool FromLeft { get; init; }

    /// <summary>The type style of a text that stands on it.</summary>
    public string? TextStyle { get; init; }
}

/// <summary>The panel below a text or an icon: the style may give them another colour on it.</summary>
public sealed record Ground(string Style, ControlState State);

/// <summary>A text with its looks. Tags for colour, weight and links stand in the text.</summary>
public sealed record TextPicture(string Text, string Style) : Picture
{
    public Color? Color { get; init; }

    /// <summary>The panel below, which decides the colour when none is given.</summary>
    public Ground? Ground { get; init; }
    public TextAlign Align { get; init; }
    public TextOverflow Overflow { get; init; }

    /// <summary>Overrides the size of the style when above zero, in canvas units.</summary>
    public float Size { get; init; }

    /// <summary>The smallest size that "best fit" may shrink to; 0 keeps the size.</summary>
    public float SmallestSize { get; init; }
    public float LineSpacing { get; init; } = 1;

    /// <summary>Shows tags as they stand in the text.</summary>
    public bool IsPlain { get; init; }
}

public enum TextAlign { Start, Middle, End }

public enum TextOverflow { Wrap, Narrow, Spill }

/// <summary>A measured text, in canvas units from its top left corner.</summary>
public sealed record TextLayout(float Width, float Height, IReadOnlyList<TextLine> Lines, IReadOnlyList<TextLink> Links)
{
    /// <summary>True if the end of a line was cut off to fit the width.</summary>
    public bool IsShortened { get; init; }
}

/// <summary>One line: where its text begins in the source, its baseline, and the advance of each character of it.</summary>
public sealed record TextLine(int Start, int Length, float Baseline, float Left, float Width, float[] Advances);

/// <summary>The clickable area of a link.</summary>
public sealed record TextLink(string Id, float X, float Y, float Width, float Height);
