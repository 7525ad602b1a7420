namespace Quenvar.Lirra.Appearance;

/// <summary>A scrolling grid of owned cosmetics or skins, the rarest first, with a text for when it is empty.</summary>
public sealed class CosmeticGrid : Component
{
    [Element] VirtualList<BasePlayerCosmetic> list = null!;
    [Element] Label noItemsText = null!;

    public event Action<BaseCosmeticItemHolder>? CellClicked;

    /// <summary>Which items get the equipped mark, for cells that cannot tell by themselves.</summary>
    public Func<BasePlayerCosmetic, bool>? IsEquipped { get; set; }

    /// <summary>The cells on the screen now.</summary>
    public IEnumerable<BaseCosmeticItemHolder> Cells => list.Rows.Select(row => row.Get<BaseCosmeticItemHolder>()!);

    /// <summary>Shows the items in cells of a class. Another class than before scrolls to the top.</summary>
    public void SetItems<TCell>(IEnumerable<BasePlayerCosmetic> items, string noItemsKey) where TCell : BaseCosmeticItemHolder
    {
        // The cell that an open quick menu points at is about to show another item.
        QuickMenuManager.Instance.ReturnActivePopup();
        var isOtherKind = list.Row != typeof(TCell).Name;
        list.Row = typeof(TCell).Name;
        list.Items = [.. items.OrderByDescending(item => item.GetItem()?.Rarity.RarityLevel)];
        noItemsText.Text = noItemsKey.Get();
        noItemsText.Visible = list.Items.Count == 0;
        if (isOtherKind)
            list.ScrollTo(0);
    }

    protected override void OnWake() => list.MakeRow = (layout, parent) =>
    {
        var cell = World.Layouts.Build(layout, parent).Get<BaseCosmeticItemHolder>()!;
        cell.Clicked += () => CellClicked?.Invoke(cell);
        var row = cell.Object.Add<CellRow>();
        row.Grid = this;
        return row;
    };

    sealed class CellRow : ListRow<BasePlayerCosmetic>
    {
        public CosmeticGrid Grid { get; set; } = null!;

        protected override void OnShown(BasePlayerCosmetic item)
        {
            var cell = Get<BaseCosmeticItemHolder>()!;
            cell.Init(item);
            if (Grid.IsEquipped is { } isEquipped)
                cell.SetEquippedIcon(isEquipped(item));
        }
    }
}
