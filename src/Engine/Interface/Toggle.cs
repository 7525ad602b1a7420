namespace Quenvar.Engine;

/// <summary>Is on or off: a switch, or one tab of the group above it in the tree.</summary>
public class Toggle : Button
{
    ToggleGroup? group;
    bool isOn;

    public Toggle() => (Style, AllowRepeats) = ("switch", true);

    /// <summary>Raised with the new value; a tab that is already on also reports another tap on it.</summary>
    public event Action<bool>? Changed;

    /// <summary>Setting it reports only real changes.</summary>
    public bool IsOn
    {
        get => isOn;
        set
        {
            if (value == isOn || !value && group is { AllowNone: false } strict && strict.Current == this)
                return;
            Turn(value);
        }
    }

    /// <summary>Pressing it changes nothing.</summary>
    public bool IsChosenTab => isOn && group is { AllowNone: false };

    protected override bool IsSelected => isOn;

    public void SetWithoutReport(bool value)
    {
        isOn = value;
        if (value)
            group?.TurnOffOthers(this, reports: false);
    }

    internal void Turn(bool value)
    {
        isOn = value;
        if (value)
            group?.TurnOffOthers(this, reports: true);
        // A listener of another tab may have changed this one again, and has reported that.
        if (isOn == value)
            Changed?.Invoke(value);
    }

    protected override void Operate()
    {
        if (IsChosenTab)
            Changed?.Invoke(true);
        else
            Turn(!isOn);
        base.Operate();
    }

    protected internal override void OnWake()
    {
        group = Object.GetInParents<ToggleGroup>();
        group?.Toggles.Add(this);
        if (isOn)
            group?.TurnOffOthers(this, reports: false);
    }

    protected internal override void OnDestroy()
    {
        group?.Toggles.Remove(this);
        group = null;
    }
}

/// <summary>The toggles below it in the tree switch each other off.</summary>
public sealed class ToggleGroup : Component
{
    internal List<Toggle> Toggles { get; } = [];

    public bool AllowNone { get; set; }
    public IReadOnlyList<Toggle> All => Toggles;
    public Toggle? Current => Toggles.Find(toggle => toggle.IsOn);

    internal void TurnOffOthers(Toggle chosen, bool reports)
    {
        foreach (var toggle in Toggles.ToArray())
        {
            if (toggle == chosen || !toggle.IsOn)
                continue;
            if (reports)
                toggle.Turn(false);
            else
                toggle.SetWithoutReport(false);
        }
    }
}
