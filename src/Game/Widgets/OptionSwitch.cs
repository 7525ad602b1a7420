namespace Quenvar.Lirra.Widgets;

/// <summary>One of several values, with a button to the one before and one to the next.</summary>
public sealed class OptionSwitch : Component
{
    [Element] Label label = null!;
    [Element] Button buttonSwitchLeft = null!;
    [Element] Button buttonSwitchRight = null!;

    /// <summary>The player has chosen the value at this place.</summary>
    public event Action<int>? Changed;

    /// <summary>Raised with -1 or 1 for every press, for values that are counted instead of listed.</summary>
    public event Action<int>? Stepped;

    /// <summary>The values as they are written.</summary>
    public IReadOnlyList<string> Options { get; set { field = value; Index = 0; } } = [];

    /// <summary>Setting it raises no event.</summary>
    public int Index
    {
        get;
        set
        {
            field = value;
            label.Text = Options.ElementAtOrDefault(value) ?? "";
        }
    }

    protected override void OnWake()
    {
        buttonSwitchLeft.Clicked += () => Move(-1);
        buttonSwitchRight.Clicked += () => Move(1);
    }

    void Move(int step)
    {
        if (Options.Count == 0)
            return;
        Index = (Index + step + Options.Count) % Options.Count;
        Changed?.Invoke(Index);
        Stepped?.Invoke(step);
    }
}
