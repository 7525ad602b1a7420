using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Places the children of its object. Switched off, it leaves them where they are.</summary>
public abstract class LayoutGroup : Measured
{
    readonly List<Rect> present = [];

    public Insets Padding { get; set => Change(ref field, value); }
    public float Spacing { get; set => Change(ref field, value); }

    /// <summary>Where the children are placed when there is free room: 0 0 is lower left, 1 1 upper right.</summary>
    public Vector2 Align { get; set => Change(ref field, value); } = new(0, 1);

    /// <summary>Gives each child its place, for the measured size of this object.</summary>
    internal abstract void Arrange();

    protected List<Rect> Present()
    {
        present.Clear();
        foreach (var child in Object.Children)
            if (child.Rect is { IsPresent: true, IgnoreLayout: false } rect)
                present.Add(rect);
        return present;
    }

    protected internal override void EnabledChanging(bool isEnabled)
    {
        if (!isEnabled && IsAlive)
            foreach (var rect in Present().ToArray())
                rect.Freeze();
        World.LayoutChanged();
    }
}

/// <summary>Children beside each other, from left to right.</summary>
public sealed class Row() : Line(isColumn: false);

/// <summary>Children below each other, from top to bottom.</summary>
public sealed class Column() : Line(isColumn: true);

/// <summary>Children one after another. Those that grow share the free room; those without a fixed size can shrink.</summary>
public abstract class Line(bool isColumn) : LayoutGroup
{
    readonly List<float> lengths = [];

    /// <summary>Makes every child as wide as the column, or as high as the row.</summary>
    public bool Stretch { get; set => Change(ref field, value); }

    /// <summary>
    /// For languages written from right to left, the row begins at the right, and its texts are aligned to their other side. Screens keep
    /// their order in every language, because their figures stand on a fixed side.
    /// </summary>
    public bool FollowsWriting { get; set => Change(ref field, value); }

    bool IsMirrored => FollowsWriting && !isColumn && Object.World.Screen.IsRightToLeft;

    public override float PreferredWidth
    {
        get
        {
            var width = 0f;
            var rects = Present();
            foreach (var rect in rects)
                width = isColumn ? Math.Max(width, Outer(rect)) : width + Outer(rect);
            return width + Padding.Horizontal + (isColumn ? 0 : Gaps(rects.Count));
            static float Outer(Rect rect) => rect.PreferredWidth + rect.Margin.Horizontal;
        }
    }

    public override float PreferredHeight(float width)
    {
        var height = 0f;
        var rects = Present();
        if (!isColumn)
            Share(rects, width - Padding.Horizontal, 0);
        for (var i = 0; i < rects.Count; i++)
        {
            var wanted = rects[i].PreferredHeight(isColumn ? Across(rects[i], width - Padding.Horizontal) : lengths[i])
                + rects[i].Margin.Vertical;
            height = isColumn ? height + wanted : Math.Max(height, wanted);
        }
        return height + Padding.Vertical + (isColumn ? Gaps(rects.Count) : 0);
    }

    internal override void Arrange()
    {
        var outer = Object.Rect.Size;
        var inner = outer - new Vector2(Padding.Horizontal, Padding.Vertical);
        var rects = Present();
        var free = Share(rects, isColumn ? inner.Y : inner.X, inner.X);
        var isMirrored = IsMirrored;
        var x = Padding.Left + (isColumn ? 0 : free * (isMirrored ? 1 - Align.X : Align.X));
        var y = outer.Y - Padding.Top - (isColumn ? free * (1 - Align.Y) : 0);
        for (var place = 0; place < rects.Count; place++)
        {
            var i = isMirrored ? rects.Count - 1 - place : place;
            var rect = rects[i];
            var margin = rect.Margin;
            if (isColumn)
            {
                var width = Across(rect, inner.X);
                var left = x + margin.Left + (inner.X - margin.Horizontal - width) * Align.X;
                rect.Arrange(new(left, y - margin.Top - lengths[i]), new(width, lengths[i]));
                y -= lengths[i] + margin.Vertical + Spacing;
            }
            else
            {
                var room = inner.Y - margin.Vertical;
                var height = Stretch ? room : rect.PreferredHeight(lengths[i]);
                rect.Arrange(new(x + margin.Left, Padding.Bottom + margin.Bottom + (room - height) * Align.Y), new(lengths[i], height));
                x += lengths[i] + margin.Horizontal + Spacing;
            }
        }
    }

    float Gaps(int count) => Math.Max(0, count - 1) * Spacing;

    float Across(Rect rect, float room) => Stretch ? room - rect.Margin.Horizontal
        : rect.FitWidth ? Math.Min(rect.PreferredWidth, room - rect.Margin.Horizontal) : rect.PreferredWidth;

    /// <summary>Finds the length of each child along the line; returns the room that stays free.</summary>
    float Share(List<Rect> rects, float room, float across)
    {
        lengths.Clear();
        var free = room - Gaps(rects.Count);
        var (grow, soft) = (0f, 0f);
        foreach (var rect in rects)
        {
            var length = isColumn ? rect.PreferredHeight(Across(rect, across)) : rect.PreferredWidth;
            lengths.Add(length);
            free -= length + (isColumn ? rect.Margin.Vertical : rect.Margin.Horizontal);
            grow += rect.Grow;
            if (!isColumn && rect.FitWidth)
                soft += length;
        }
        if (free > 0 && grow > 0 || free < 0 && soft > 0)
        {
            for (var i = 0; i < rects.Count; i++)
                lengths[i] = free > 0 ? lengths[i] + free * rects[i].Grow / grow
                    : rects[i].FitWidth ? Math.Max(0, lengths[i] + free * lengths[i] / soft) : lengths[i];
            return 0;
        }
        return free;
    }
}

/// <summary>Children of one size in rows, from the upper left corner.</summary>
public sealed class Grid : LayoutGroup
{
    /// <summary>The size of a cell. Without a width the columns share the width, without a height the ratio decides.</summary>
    public Vector2 Cell { get; set => Change(ref field, value); }

    /// <summary>Height divided by width, for cells without a height of their own.</summary>
    public float Ratio { get; set => Change(ref field, value); } = 1;

    /// <summary>How many columns; 0 takes as many as fit.</summary>
    public int Columns { get; set => Change(ref field, value); }

    /// <summary>Between rows, when it differs from <see cref="LayoutGroup.Spacing"/>.</summary>
    public float? RowSpacing { get; set => Change(ref field, value); }

    /// <summary>Shrinks the cells until all rows fit the height, and spreads the rows over the remaining height.</summary>
    public bool FitsHeight { get; set => Change(ref field, value); }

    float Gap => RowSpacing ?? Spacing;

    public override float PreferredWidth => Padding.Horizontal + ColumnsFor(float.PositiveInfinity) * (Cell.X + Spacing) - Spacing;

    public override float PreferredHeight(float width)
    {
        var columns = ColumnsFor(width);
        var rows = (Present().Count + columns - 1) / columns;
        return Padding.Vertical + Math.Max(0, rows * (CellFor(width, columns).Y + Gap) - Gap);
    }

    internal override void Arrange()
    {
        var outer = Object.Rect.Size;
        var columns = ColumnsFor(outer.X);
        var cell = CellFor(outer.X, columns);
        var rects = Present();
        var rows = (rects.Count + columns - 1) / columns;
        var highest = (outer.Y - Padding.Vertical + Gap) / Math.Max(1, rows) - Gap;
        if (FitsHeight && cell.Y > highest)
            cell *= highest / cell.Y;
        var free = outer - new Vector2(Padding.Horizontal + columns * (cell.X + Spacing) - Spacing,
            Padding.Vertical + rows * (cell.Y + Gap) - Gap);
        var gap = Gap;
        if (FitsHeight && rows > 1)
            (gap, free.Y) = (Gap + free.Y / (rows - 1), 0);
        for (var i = 0; i < rects.Count; i++)
        {
            var missing = Math.Max(0, (i / columns + 1) * columns - rects.Count);
            var left = Padding.Left + free.X * Align.X + (i % columns + missing * Align.X) * (cell.X + Spacing);
            var top = outer.Y - Padding.Top - free.Y * (1 - Align.Y) - i / columns * (cell.Y + gap);
            rects[i].Arrange(new(left, top - cell.Y), cell);
        }
    }

    int ColumnsFor(float width)
    {
        var count = Math.Max(1, Present().Count);
        return Columns > 0 ? Columns
            : Cell.X <= 0 || float.IsInfinity(width) ? count
            : Math.Max(1, (int)((width - Padding.Horizontal + Spacing + 0.01f) / (Cell.X + Spacing)));
    }

    Vector2 CellFor(float width, int columns)
    {
        var across = Cell.X > 0 ? Cell.X : (width - Padding.Horizontal + Spacing) / columns - Spacing;
        return new(across, Cell.Y > 0 ? Cell.Y : across * Ratio);
    }
}
