namespace Quenvar.Lirra.Loadout;

/// <summary>A scrolling grid of owned equipment that keeps holders only for the visible rows.</summary>
public sealed class EquipmentGridRenderer : Component
{
    [Element] VirtualList<PlayerEquipment> list = null!;

    public event Action<PlayerEquipment>? EquipmentClicked;

    public float CellSize { get; set; } = 156;

    /// <summary>Sets a holder's marks each time it gets its piece.</summary>
    public Action<EquipmentHolder>? SetUpHolder { get; set; }

    /// <summary>The holders in view, in list order.</summary>
    public IEnumerable<EquipmentHolder> Holders
    {
        get
        {
            list.Update();
            return list.Rows.OrderBy(row => row.Index).Select(row => row.Get<EquipmentHolder>()!);
        }
    }

    /// <summary>An unchanged list keeps its holders, so that one lifted out by the tutorial stays valid.</summary>
    public void SetItems(IReadOnlyList<PlayerEquipment> equipments)
    {
        if (equipments.SequenceEqual(list.Items))
            RefreshHolders();
        else
            list.Items = equipments;
    }

    /// <summary>Runs <see cref="SetUpHolder"/> again for the holders in view.</summary>
    public void RefreshHolders()
    {
        foreach (var row in list.Rows)
            SetUpHolder?.Invoke(row.Get<EquipmentHolder>()!);
    }

    public void ScrollToTop() => (list.Velocity, list.Offset) = (default, default);

    protected override void OnWake()
    {
        list.RowClicked += equipment => EquipmentClicked?.Invoke(equipment);
        list.MakeRow = (_, parent) =>
        {
            var holder = World.Layouts.Build<EquipmentHolder>(parent);
            holder.Rect.Size = new(CellSize);
            var cell = holder.Object.Add<Cell>();
            cell.Grid = this;
            return cell;
        };
    }

    sealed class Cell : ListRow<PlayerEquipment>
    {
        public EquipmentGridRenderer Grid { get; set; } = null!;

        protected override void OnShown(PlayerEquipment item)
        {
            var holder = Get<EquipmentHolder>()!;
            holder.SetPlayerEquipment(item);
            Grid.SetUpHolder?.Invoke(holder);
        }
    }
}
