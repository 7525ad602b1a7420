using System.Numerics;
using System.Runtime.CompilerServices;

namespace Quenvar.Engine;

/// <summary>Shows one item of a list. The list uses it again for other items.</summary>
public abstract class ListRow<T> : Component
{
    public T Item { get; private set; } = default!;
    public int Index { get; private set; }

    internal void Show(T item, int index)
    {
        (Item, Index) = (item, index);
        OnShown(item);
    }

    protected abstract void OnShown(T item);
}

/// <summary>A list or grid of any length that keeps only the rows on the screen.</summary>
public sealed class VirtualList<T> : ScrollView
{
    readonly Dictionary<int, Shown> shown = [];
    readonly Dictionary<string, Stack<Shown>> spare = [];

    /// <summary>The original shape of each template's rectangle.</summary>
    readonly Dictionary<string, RectShape> shapes = [];
    readonly List<float> tops = [];
    readonly ConditionalWeakTable<object, StrongBox<(float Across, float Length)>> keptHeights = [];
    Insets padding;
    bool isStale = true;
    float measuredWidth;
    int columns = 1;
    Vector2 cell;

    readonly record struct Shown(string Template, ListRow<T> Row);

    /// <summary>Raised with the item of the clicked row.</summary>
    public event Action<T>? RowClicked;

    /// <summary>The items to show. Changing them keeps the scroll position where possible.</summary>
    public IReadOnlyList<T> Items { get; set { field = value; Refresh(); } } = [];

    /// <summary>The layout of every row, or of those for which <see cref="RowFor"/> names none.</summary>
    public string Row { get; set { field = value; Refresh(); } } = "";
    public Func<T, string?>? RowFor { get; set; }

    /// <summary>Makes a row from the name of its layout.</summary>
    public Func<string, SceneObject, ListRow<T>?>? MakeRow { get; set; }

    /// <summary>The number of items beside each other; 0 for as many as fit with their own width.</summary>
    public int Columns { get; set { field = value; Refresh(); } } = 1;
    public float Spacing { get; set { field = value; Refresh(); } } = 8;
    public Insets Padding { get => padding; set { padding = value; Refresh(); } }

    /// <summary>Rows have heights of their own, which their content decides.</summary>
    public bool MixedHeights { get; set; }

    /// <summary>With mixed heights: measures each item once, for long lists of items that do not change.</summary>
    public bool KeepsHeights { get; set; }

    /// <summary>The rows on the screen now.</summary>
    public IEnumerable<ListRow<T>> Rows => shown.Values.Select(entry => entry.Row);

    /// <summary>Lays out the list and fills its rows again at the next update.</summary>
    public void Refresh() => isStale = true;

    /// <summary>Scrolls until an item stands at the upper edge.</summary>
    public void ScrollTo(int index)
    {
        Update();
        if (index < 0 || index >= Items.Count)
            return;
        StopMovement();
        Offset = Along(tops[index / columns]);
        ShowRows();
    }

    Vector2 Along(float length) => Horizontal ? new(length, 0) : new(0, length);
    float Length(Vector2 size) => Horizontal ? size.X : size.Y;

    protected internal override void OnLateFrame()
    {
        Update();
        base.OnLateFrame();
        // A larger window has room for more rows.
        ShowRows();
    }

    protected override void OnScrolledTo() => ShowRows();

    /// <summary>Lays the list out again if anything has changed, so that its rows are valid within this frame.</summary>
    public void Update()
    {
        var width = Horizontal ? Rect.Height : Rect.Width;
        if (!isStale && width == measuredWidth)
            return;
        (isStale, measuredWidth) = (false, width);
        Vertical = !Horizontal;
        // The row put away last is taken first, so this order gives each item its row, and with it the focus, back.
        foreach (var index in shown.Keys.OrderDescending())
            PutAway(index);
        Measure();
        var end = tops[^1] - (Items.Count > 0 ? Spacing : 0) + (Horizontal ? padding.Right : padding.Bottom);
        Content.Rect.Shape = new()
        {
            AnchorMin = new(0, Horizontal ? 0 : 1), AnchorMax = new(Horizontal ? 0 : 1, 1), Pivot = new(0, 1),
            SizeDelta = Along(Math.Max(end, 0)), FitWidth = false, FitHeight = false,
        };
        Offset = Offset;
        ShowRows();
    }

    /// <summary>Finds where each line begins, followed by the end of the last one.</summary>
    void Measure()
    {
        tops.Clear();
        var top = Horizontal ? padding.Left : padding.Top;
        cell = default;
        columns = 1;
        if (Items.Count > 0)
        {
            var probe = Take(0);
            var rect = probe.Row.Object.Rect;
            var room = measuredWidth - (Horizontal ? padding.Vertical : padding.Horizontal) + Spacing;
            var own = Horizontal ? rect.PreferredHeight(rect.PreferredWidth) : rect.PreferredWidth;
            columns = Columns > 0 ? Columns : Math.Max(1, (int)((room + 0.01f) / (Math.Max(own, 1) + Spacing)));
            var across = Columns > 0 ? room / columns - Spacing : own;
            cell = Horizontal ? new(rect.PreferredWidth, across) : new(across, rect.PreferredHeight(across));
            Store(probe);
        }
        for (var i = 0; i < Items.Count; i += columns)
        {
            tops.Add(top);
            top += (MixedHeights ? HeightOf(i) : Length(cell)) + Spacing;
        }
        tops.Add(top);
    }

    float HeightOf(int index)
    {
        var kept = KeepsHeights ? keptHeights.GetOrCreateValue(Items[index]!) : null;
        if (kept != null && kept.Value.Across == measuredWidth)
            return kept.Value.Length;
        var probe = Take(index);
        var height = Horizontal ? probe.Row.Rect.PreferredWidth : probe.Row.Rect.PreferredHeight(cell.X);
        Store(probe);
        kept?.Value = (measuredWidth, height);
        return height;
    }

    void ShowRows()
    {
        if (isStale)
            return;
        var from = Length(Offset);
        var to = from + Length(Rect.Size);
        var found = tops.BinarySearch(from);
        // A line that is cut at the beginning only shows if the player can scroll to its rest, or if it is the last one.
        var line = Math.Max(0, found >= 0 ? found : Scrolls ? ~found - 1 : Math.Min(~found, tops.Count - 2));
        var first = line * columns;
        var last = first;
        while (last < Items.Count && tops[last / columns] < to)
            last++;
        foreach (var index in shown.Keys)
            if (index < first || index >= last)
                PutAway(index);
        if (shown.Count == last - first)
            return;
        for (var i = first; i < last; i++)
        {
            if (!shown.ContainsKey(i))
                Place(i);
            // The Tab key goes by the order of the objects.
            shown[i].Row.Object.SetLast();
        }
    }

    void Place(int index)
    {
        var entry = Take(index);
        shown[index] = entry;
        var (line, column) = (index / columns, index % columns);
        var length = tops[line + 1] - tops[line] - Spacing;
        var size = Horizontal ? new Vector2(length, cell.Y) : new(cell.X, length);
        var across = column * ((Horizontal ? cell.Y : cell.X) + Spacing);
        entry.Row.Rect.Shape = new()
        {
            AnchorMin = new(0, 1), AnchorMax = new(0, 1), Pivot = new(0, 1), SizeDelta = size, FitWidth = false, FitHeight = false,
            Position = Horizontal ? new(tops[line], -padding.Top - across) : new(padding.Left + across, -tops[line]),
        };
    }

    void PutAway(int index)
    {
        if (shown.Remove(index, out var entry))
            Store(entry);
    }

    void Store(Shown entry)
    {
        entry.Row.Object.SetActive(false);
        if (!spare.TryGetValue(entry.Template, out var free))
            spare[entry.Template] = free = new();
        free.Push(entry);
    }

    Shown Take(int index)
    {
        var item = Items[index];
        var template = RowFor?.Invoke(item) ?? Row;
        var entry = spare.TryGetValue(template, out var free) && free.TryPop(out var used) ? used : Make(template);
        // Measured with the size that its content wants.
        entry.Row.Rect.Shape = shapes[template];
        entry.Row.Object.SetActive(true);
        entry.Row.Show(item, index);
        return entry;
    }

    Shown Make(string template)
    {
        var row = (MakeRow ?? LayoutRow)(template, Content) ?? Content.Create("Missing").Add<MissingRow>();
        shapes[template] = row.Rect.Shape with { AnchorMin = Vector2.UnitY, AnchorMax = Vector2.UnitY };
        var target = row.Get<PointerTarget>() ?? row.Object.Add<PointerTarget>();
        // A button's click includes the keyboard and its own conditions.
        if (target is Button button)
            button.Clicked += () => RowClicked?.Invoke(row.Item);
        else
            target.PointerClicked += pointer =>
            {
                if (!pointer.IsDrag && Object.GetInParents<IClickGate>() is not { AcceptsClicks: false })
                    RowClicked?.Invoke(row.Item);
            };
        return new(template, row);
    }

    ListRow<T>? LayoutRow(string template, SceneObject parent) => World.Layouts.Build(template, parent).Get<ListRow<T>>();

    /// <summary>Replaces rows whose layout cannot be built.</summary>
    sealed class MissingRow : ListRow<T>
    {
        protected override void OnShown(T item) => Rect.Height = 88;
    }
}
