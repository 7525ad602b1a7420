using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Shows a text. Tags in it set colour, weight and links.</summary>
public class Label : Graphic
{
    /// <summary>How far a text may exceed its rectangle and still count as fitting: the space around the letters is empty.</summary>
    const float Tolerance = 8;

    TextPicture? picture;
    TextLayout? layout;
    float layoutWidth = -1;
    IPainter? measuredBy;
    IReadOnlyDictionary<string, Localization.LocalizedTextStyle>? languageStyles;
    bool isRightToLeft;

    [Localized] public virtual string Text { get; set => Set(ref field, value ?? ""); } = "";
    public string Style { get; set => Set(ref field, value); } = "body";
    public Color? Color { get; set => Set(ref field, value); }
    public TextAlign Align { get; set => Set(ref field, value); }

    /// <summary>0 at the lower edge, 1 at the upper one.</summary>
    public float VerticalAlign { get; set; } = 0.5f;
    public TextOverflow Overflow { get; set => Set(ref field, value); }

    /// <summary>Overrides the size of the style when above zero.</summary>
    public float FontSize { get; set => Set(ref field, value); }

    /// <summary>The smallest size to which the text may shrink to fit; 0 keeps it.</summary>
    public float SmallestSize { get; set => Set(ref field, value); }
    public float LineSpacing { get; set => Set(ref field, value); } = 1;

    /// <summary>Shows tags as they stand in the text, for what players write.</summary>
    public bool IsPlain { get; set => Set(ref field, value); }

    /// <summary>Where a text is cut. Without it, a server that sends megabytes would fill the memory with their layout.</summary>
    public int MaxLength { get; set => Set(ref field, value); } = 4000;
    public Insets Padding { get; set => Change(ref field, value); }

    public override float PreferredWidth => Text.Length == 0 ? 0
        : MathF.Ceiling(Measure(float.PositiveInfinity).Width) + Padding.Horizontal;
    public override float PreferredHeight(float width) => Text.Length == 0 ? 0
        : MathF.Ceiling(Measure(width - Padding.Horizontal).Height) + Padding.Vertical;

    /// <summary>Lines, advances and links as they are on the screen, from the upper left corner of the text.</summary>
    public TextLayout Layout => Measure(Rect.Width - Padding.Horizontal);

    /// <summary>True if the text does not fit its rectangle; never for a text that may spill.</summary>
    public bool IsCutOff
    {
        get
        {
            if (Text.Length == 0 || Overflow == TextOverflow.Spill)
                return false;
            var room = new Vector2(Rect.Width - Padding.Horizontal, Rect.Height - Padding.Vertical);
            var set = Painter.Measure(SmallestSize > 0 ? Picture with { Size = SmallestSize } : Picture, Math.Max(room.X, 0));
            return set.IsShortened || set.Width > room.X + Tolerance || set.Height > room.Y + Tolerance;
        }
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        picture = null;
        layoutWidth = -1;
        Change(ref field, value);
    }

    /// <summary>The text as it is painted and measured.</summary>
    protected TextPicture Picture
    {
        get
        {
            FollowLanguage();
            return picture ??= CreatePicture(languageStyles?.GetValueOrDefault(Style));
        }
    }

    TextPicture CreatePicture(Localization.LocalizedTextStyle? language) => new(
        Text.Length <= MaxLength ? Text : $"{Text.AsSpan(0, MaxLength)}\u2026", language?.Style ?? Style)
    {
        Color = Color,
        Align = !isRightToLeft || Object.Parent?.Get<Row>() is not { FollowsWriting: true } ? Align
            : Align == TextAlign.Start ? TextAlign.End : Align == TextAlign.End ? TextAlign.Start : Align,
        Overflow = Overflow,
        Size = FontSize > 0 ? FontSize : language?.FontSize ?? 0,
        SmallestSize = SmallestSize,
        LineSpacing = LineSpacing * (language?.LineSpacing ?? 1),
        IsPlain = IsPlain,
    };

    void FollowLanguage()
    {
        var screen = World.Screen;
        if (languageStyles != screen.TextStyles || isRightToLeft != screen.IsRightToLeft)
            (languageStyles, isRightToLeft, picture, layout) = (screen.TextStyles, screen.IsRightToLeft, null, null);
    }

    TextLayout Measure(float width)
    {
        FollowLanguage();
        if (layout == null || layoutWidth != width || measuredBy != Painter)
            (layout, layoutWidth, measuredBy) = (Painter.Measure(Picture, Math.Max(width, 0)), width, Painter);
        return layout;
    }

    protected internal override void Draw(DrawPass pass)
    {
        if (Text.Length == 0)
            return;
        var room = pass.Size - new Vector2(Padding.Horizontal, Padding.Vertical);
        // A text that shrinks to fit is given the height of the rectangle; others take the height they need.
        var height = SmallestSize > 0 ? room.Y : MathF.Ceiling(Measure(room.X).Height);
        if (Picture.Ground != pass.Ground)
            picture = Picture with { Ground = pass.Ground };
        pass.Add(this, Picture, new(Padding.Left, Padding.Bottom + (room.Y - height) * VerticalAlign), new(room.X, height));
    }

    /// <summary>The link under a point of the screen, or null.</summary>
    public string? LinkAt(Vector2 screenPoint)
    {
        var point = Rect.FromScreen(screenPoint);
        var x = point.X - Padding.Left;
        var room = Rect.Height - Padding.Vertical;
        var y = Padding.Bottom + room - (room - Layout.Height) * (1 - VerticalAlign) - point.Y;
        foreach (var link in Layout.Links)
            if (x >= link.X && x <= link.X + link.Width && y >= link.Y && y <= link.Y + link.Height)
                return link.Id;
        return null;
    }
}

/// <summary>In layout files the value is the key of a localised text.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class LocalizedAttribute : Attribute;
