namespace Quenvar.Lirra.Loadout;

/// <summary>A line of a card grid: a section's header, its text for no cards, or up to a row of its cards.</summary>
public sealed record CardLine(string Layout, string Text, CardEntry[] Cards);

/// <summary>A scrolling grid of card sections. It keeps holders only for the visible rows, and reveals those one after another.</summary>
public sealed class CardRenderController : Component
{
    const string HeaderLayout = "CardGridHeader", EmptyLayout = "CardGridEmpty", RowLayout = "CardGridRow";
    const float DisplayDelayPerRow = .07f;

    [Element] VirtualList<CardLine> list = null!;

    CardSection[] sections = [];
    int columns;
    double? firstDisplayTime;

    public event Action<CardHolder>? CardClicked;

    /// <summary>Sets what differs from the inventory's holders, once for each holder.</summary>
    public Action<CardHolder>? SetUpHolder { get; set; }

    /// <summary>No row in view waits for its reveal; also true when there is no row at all.</summary>
    public bool FinishedAddingVisibleItems =>
        firstDisplayTime != null && list.Rows.OfType<CardGridRow>().All(row => GetRevealDelay(row.Index) <= 0);

    /// <summary>The holders in view, in grid order.</summary>
    public IEnumerable<CardHolder> Holders
    {
        get
        {
            list.Update();
            return list.Rows.OfType<CardGridRow>().OrderBy(row => row.Index).SelectMany(row => row.Holders);
        }
    }

    /// <summary>Unchanged sections keep their holders, so that one lifted out by the tutorial stays valid.</summary>
    public void SetSections(params CardSection[] shown)
    {
        if (shown.Length == sections.Length && shown.Zip(sections).All(pair => pair.First.Cards.SequenceEqual(pair.Second.Cards)))
            return;
        sections = shown;
        Layout();
    }

    protected override void OnWake() => list.RowFor = line => line.Layout;

    protected override void OnStart()
    {
        firstDisplayTime = Clock.UnscaledTime;
        Layout();
    }

    protected override void OnFrame()
    {
        if (columns != CountColumns())
            Layout();
        list.Scrolls = list.Offset != default || FinishedAddingVisibleItems;
    }

    /// <summary>Seconds until the line of this index shows; zero or less when it does already.</summary>
    internal float GetRevealDelay(int index) =>
        (float)((firstDisplayTime ?? Clock.UnscaledTime) + DisplayDelayPerRow * (index + 1) - Clock.UnscaledTime);

    internal CardHolder CreateHolder(SceneObject row)
    {
        var holder = World.Layouts.Build<CardHolder>(row);
        holder.Rect.Size = CardGridRow.CardSize;
        holder.Clicked += () => CardClicked?.Invoke(holder);
        SetUpHolder?.Invoke(holder);
        return holder;
    }

    int CountColumns() =>
        Math.Max(1, (int)((list.Rect.Width - list.Padding.Horizontal + CardGridRow.Gap) / (CardGridRow.CardSize.X + CardGridRow.Gap)));

    void Layout()
    {
        columns = CountColumns();
        list.Items = [.. sections.SelectMany(GetLines)];
    }

    IEnumerable<CardLine> GetLines(CardSection section)
    {
        if (section.Title.Length > 0)
            yield return new(HeaderLayout, $"{section.Title}  <color=textSecondary>{section.Cards.Count}</color>", []);
        if (section.Cards.Count == 0)
            yield return new(EmptyLayout, section.EmptyText, []);
        foreach (var cards in section.Cards.Chunk(columns))
            yield return new(RowLayout, "", cards);
    }
}

/// <summary>A header of a card grid, or the text of a section without cards.</summary>
public sealed class CardGridText : ListRow<CardLine>
{
    [Element] Label text = null!;

    protected override void OnShown(CardLine item) => text.Text = item.Text;
}

/// <summary>One row of a card grid.</summary>
public sealed class CardGridRow : ListRow<CardLine>
{
    internal const float Gap = 17;

    readonly List<CardHolder> holders = [];

    internal static Vector2 CardSize => new(150, 210);

    internal IEnumerable<CardHolder> Holders => holders.Take(Item.Cards.Length);

    protected override void OnWake() => Get<Row>()!.Spacing = Gap;

    protected override void OnShown(CardLine item)
    {
        var grid = Object.GetInParents<CardRenderController>()!;
        while (holders.Count < item.Cards.Length)
            holders.Add(grid.CreateHolder(Object));
        var delay = grid.GetRevealDelay(Index);
        foreach (var (column, holder) in holders.Index())
        {
            holder.Visible = column < item.Cards.Length;
            if (!holder.Visible)
                continue;
            var (card, owned, state) = item.Cards[column];
            holder.SetCard(card, owned, state);
            // A negative delay has passed already: a row that is scrolled into view later shows at once.
            holder.TriggerFadeInAnimation(delay);
        }
    }
}

/// <summary>A grid of all the player's cards, of every weapon type, for choosing one.</summary>
public sealed class AllPlayerCardsPanel : Component
{
    [Element] CardRenderController renderController = null!;

    public event Action<CardHolder>? CardClicked;

    /// <param name="unwantedRarity">Cards of this rarity are left out.</param>
    /// <param name="order">Null keeps the order of the player's collection.</param>
    public void Init(Rarity? unwantedRarity = null, SortType? order = null)
    {
        var cards = CurrentPlayer.Data.Cards.Where(card => card.GetGameData().Rarity != unwantedRarity);
        renderController.SetSections(new CardSection([.. CardSection.OfOwned(cards, order)]));
    }

    protected override void OnWake()
    {
        renderController.SetUpHolder = holder => (holder.ShowsNewIcon, holder.Sound) = (false, "ReplacingCard");
        renderController.CardClicked += holder => CardClicked?.Invoke(holder);
    }
}
