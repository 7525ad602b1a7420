namespace Quenvar.Lirra.Widgets;

/// <summary>A step of a loop button: a text, an icon or both, and what happens when the player reaches it.</summary>
public sealed record LoopEntry(string Text, Action? Chosen = null, string Symbol = "");

/// <summary>Steps through a list with each click, and from its end to the beginning.</summary>
public class LoopButton : Button
{
    readonly List<LoopEntry> entries = [];

    public LoopButton() => AllowRepeats = true;

    public int Index { get; private set; }
    public LoopEntry CurrentEntry => entries[Index];

    /// <summary>The very first entry shows at once, without a report.</summary>
    public void Add(params IEnumerable<LoopEntry> more)
    {
        var wasEmpty = entries.Count == 0;
        entries.AddRange(more);
        if (wasEmpty && entries.Count > 0)
            MoveTo(0, isReported: false);
    }

    public void MoveTo(int index, bool isReported = true)
    {
        if (index < 0 || index >= entries.Count)
            throw new ArgumentOutOfRangeException(nameof(index), "MoveTo index must not exceed entries count");
        Index = index;
        Text = CurrentEntry.Text;
        Symbol = CurrentEntry.Symbol;
        if (isReported)
            CurrentEntry.Chosen?.Invoke();
    }

    protected override void Operate()
    {
        if (entries.Count > 0)
            MoveTo((Index + 1) % entries.Count);
        base.Operate();
    }
}

public enum SortType { Rarity, Level, Enhanced }

/// <summary>Sorts a collection by rarity or by level.</summary>
public sealed class SortLoopButton : LoopButton
{
    public event Action<SortType>? SortTypeChanged;

    public SortType CurrentSortType { get; private set; } = SortType.Rarity;

    protected override void OnWake()
    {
        Add(new("inventory/common/button-sort/by-rarity".Get(), () => Sort(SortType.Rarity), "sort"),
            new("inventory/common/button-sort/by-level".Get(), () => Sort(SortType.Level), "sort"));
    }

    void Sort(SortType type)
    {
        CurrentSortType = type;
        SortTypeChanged?.Invoke(type);
    }
}
