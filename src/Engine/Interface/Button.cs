namespace Quenvar.Engine;

/// <summary>Does something when it is clicked. Text and icon stand beside each other in the middle.</summary>
public class Button : Control
{
    /// <summary>A second click within so many real seconds is ignored, as an accidental double click.</summary>
    public const double RepeatSeconds = 0.5;

    Label? label;
    Icon? icon;
    double lastClick = double.NegativeInfinity;

    public Button() => Style = "secondary";

    public event Action? Clicked;

    /// <summary>Accepts clicks in quick succession, such as steps through a list.</summary>
    public bool AllowRepeats { get; set; }

    /// <summary>This button's own <see cref="RepeatSeconds"/>.</summary>
    public double RepeatPause { get; set; } = RepeatSeconds;

    /// <summary>Asked last, when a click would otherwise be accepted.</summary>
    public Func<bool>? Validation { get; set; }

    /// <summary>The name of the sound of a click; empty for none.</summary>
    public string Sound { get; set; } = "GeneralClick";

    [Localized]
    public string Text
    {
        get => label?.Text ?? "";
        set
        {
            if (value.Length > 0 || label != null)
                Label.Text = value;
        }
    }

    /// <summary>The name of an icon before the text.</summary>
    public string Symbol
    {
        get => icon?.Symbol ?? "";
        set
        {
            if (value.Length > 0 || icon != null)
                Icon.Symbol = value;
        }
    }

    public Label Label
    {
        get
        {
            if (label != null)
                return label;
            label = Content().Create("Label").Add<Label>();
            label.Style = Painter.FindMeasures(Style)?.TextStyle ?? "button";
            label.Align = TextAlign.Middle;
            label.Overflow = TextOverflow.Narrow;
            return label;
        }
    }

    public Icon Icon
    {
        get
        {
            if (icon != null)
                return icon;
            icon = Content().Create("Icon").Add<Icon>();
            icon.Object.SetFirst();
            icon.Size = Painter.FindMeasures(Style) is { IconSize: > 0 } measures ? measures.IconSize : 30;
            return icon;
        }
    }

    /// <summary>Whether a click reaches it now.</summary>
    public bool IsReachable => IsInteractable && !World.Input.IsBlocked && base.Accept();

    /// <summary>Clicks the button from code; false if it did not accept the click.</summary>
    public bool Click() => IsInteractable && !World.Input.IsBlocked && TryOperate();

    protected override void Operate() => Clicked?.Invoke();

    protected override bool Accept()
    {
        var now = Clock.UnscaledTime;
        var isAccepted = (AllowRepeats || now - lastClick >= RepeatPause - 1e-6) && base.Accept() && Validation?.Invoke() != false;
        if (isAccepted)
            lastClick = now;
        World.Input.Report(this, isAccepted);
        return isAccepted;
    }

    SceneObject Content()
    {
        if (Get<LayoutGroup>() != null)
            return Object;
        var measures = Painter.FindMeasures(Style) ?? new();
        LayoutGroup row = measures.IsStacked ? Object.Add<Column>() : Object.Add<Row>();
        row.Align = new(measures.FromLeft ? 0 : 0.5f, 0.5f);
        row.Padding = new(measures.PaddingX, measures.PaddingY);
        row.Spacing = measures.Gap;
        return Object;
    }
}
