namespace Quenvar.Lirra.Widgets;

/// <summary>A row of choices, one for each item. Two buttons move it by whole choices when there are more than fit.</summary>
public sealed class HorizontalToggleList<T> : Component
{
    const float ButtonRoom = 84;

    readonly List<Toggle> toggles = [];
    Row row = null!;
    ScrollView scroll = null!;
    Button leftButton = null!, rightButton = null!;
    int scrolledPast;

    /// <summary>The player has chosen an item.</summary>
    public event Action<T>? DataChanged;

    public T? CurrentData { get; private set; }
    public string ToggleStyle { get; set; } = "choice";
    public Vector2 ToggleSize { get; set; } = new(92, 76);

    /// <summary>Sets the look of an item's toggle.</summary>
    public Action<Toggle, T>? SetUpToggle { get; set; }

    protected override void OnWake()
    {
        scroll = Object.Create("Scroll").Add<ScrollView>();
        scroll.Horizontal = true;
        scroll.Vertical = false;
        scroll.Scrolls = false;
        scroll.Rect.Margin = new(ButtonRoom, 0);
        row = scroll.Content.Add<Row>();
        row.Spacing = 10;
        row.Align = new(0, 0.5f);
        scroll.Content.Add<ToggleGroup>();
        leftButton = AddButton("back", -1, 0);
        rightButton = AddButton("forward", 1, 1);
    }

    Button AddButton(string style, int step, float side)
    {
        var button = Object.Create(style).Add<Button>();
        button.Style = style;
        button.Symbol = step < 0 ? "back" : "fwd";
        button.AllowRepeats = true;
        button.Rect.Shape = new()
        {
            AnchorMin = new(side, 0.5f), AnchorMax = new(side, 0.5f), Pivot = new(side, 0.5f), SizeDelta = new(76, 60),
            FitWidth = false, FitHeight = false,
        };
        button.Clicked += () => MoveItem(step);
        return button;
    }

    public Toggle AddElement(T data)
    {
        var toggle = row.Object.Create($"{data}").Add<Toggle>();
        toggle.Style = ToggleStyle;
        toggle.Rect.Size = ToggleSize;
        SetUpToggle?.Invoke(toggle, data);
        toggle.Changed += isOn =>
        {
            if (!isOn)
                return;
            CurrentData = data;
            DataChanged?.Invoke(data);
        };
        toggles.Add(toggle);
        return toggle;
    }

    /// <summary>Moves by a number of choices; positive to the right.</summary>
    public void MoveItem(int moveBy)
    {
        scrolledPast = Math.Clamp(scrolledPast + moveBy, 0, MaxScroll);
        scroll.Offset = new(Math.Max(0, scrolledPast * Step - row.Spacing), 0);
    }

    float Step => ToggleSize.X + row.Spacing;

    /// <summary>The owner may hide some of the choices, which then take no room.</summary>
    int MaxScroll =>
        Math.Max(0, (int)MathF.Ceiling((toggles.Count(toggle => toggle.Visible) * Step - row.Spacing - scroll.Rect.Width) / Step));

    protected override void OnLateFrame()
    {
        var last = MaxScroll;
        if (scrolledPast > last)
            MoveItem(0);
        leftButton.Visible = rightButton.Visible = last > 0;
        leftButton.Interactable = scrolledPast > 0;
        rightButton.Interactable = scrolledPast < last;
    }
}
