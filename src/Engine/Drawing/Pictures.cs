using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>The state of a control; several flags can be set at once.</summary>
[Flags]
public enum ControlState { Normal = 0, Hover = 1, Pressed = 2, Disabled = 4, Focused = 8, Selected = 16 }

/// <summary>A surface by the name of its style ("sheet", "primary", "tab"): shape, fill, edge and shadow come from there.</summary>
public sealed record PanelPicture(string Style, ControlState State = ControlState.Normal) : Picture
{
    /// <summary>Replaces the main colour of the style, for panels that come in many colours.</summary>
    public Color? Color { get; init; }

    /// <summary>The share of the outline that is drawn, for progress rings.</summary>
    public float Drawn { get; init; } = 1;
}

/// <summary>An icon by name, as large as fits into the rectangle. Without a colour it has those of its style.</summary>
public sealed record IconPicture(string Name, ControlState State = ControlState.Normal) : Picture
{
    public Color? Color { get; init; }

    /// <summary>The panel below, which decides the colour when none is given.</summary>
    public Ground? Ground { get; init; }
}

/// <summary>An authored picture by its path in the content, without extension.</summary>
public sealed record SpritePicture(string Path) : Picture;

/// <summary>Pixels that were rendered or loaded.</summary>
public sealed record BitmapPicture(ImageData Image) : Picture
{
    /// <summary>Shown while the real picture is still being rendered.</summary>
    public static BitmapPicture Empty { get; } = new(new ImageData(1, 1));
}

/// <summary>A country as on a map, by its name in the style.</summary>
public sealed record LandPicture(string Name) : Picture;
