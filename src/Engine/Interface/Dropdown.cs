namespace Quenvar.Engine;

/// <summary>Shows the chosen one of some options, and all of them while it is open.</summary>
public sealed class Dropdown : Button
{
    SceneObject? open;

    /// <summary>Raised with the index of the newly chosen option.</summary>
    public event Action<int>? Changed;

    public IReadOnlyList<string> Options { get; set { field = value; ShowChosen(); } } = [];

    public int Index
    {
        get;
        set
        {
            if (value == field)
                return;
            field = value;
            ShowChosen();
            Changed?.Invoke(value);
        }
    }

    public bool IsOpen => open is { IsAlive: true };

    void ShowChosen() => Text = Index >= 0 && Index < Options.Count ? Options[Index] : "";

    protected override void Operate()
    {
        base.Operate();
        if (IsOpen)
            Close();
        else
            Open();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Close();
    }

    void Close()
    {
        open?.Destroy();
        open = null;
    }

    /// <summary>The list lies over everything else of its canvas; a press beside it closes it.</summary>
    void Open()
    {
        var canvas = Object.GetInParents<Canvas>()?.Object ?? Object;
        open = canvas.Create("Options");
        open.Add<PointerTarget>().PointerPressed += _ => Close();
        var list = open.Create("List").Add<Panel>();
        list.Style = "sheetRaised";
        var column = list.Object.Add<Column>();
        (column.Padding, column.Stretch) = (new(8), true);
        for (var i = 0; i < Options.Count; i++)
        {
            var index = i;
            var option = list.Object.Create("Option").Add<Button>();
            (option.Style, option.Text) = ("menuItem", Options[i]);
            option.Clicked += () =>
            {
                Close();
                Index = index;
            };
        }
        list.Rect.Shape = new() { AnchorMax = default, Pivot = new(0, 1), SizeDelta = new(Rect.Width, 0), FitWidth = false };
        // Below the button, or above it where there is no room.
        var corners = Rect.Corners;
        var opensUp = corners[0].Y < list.Rect.Height;
        list.Rect.Pivot = new(0, opensUp ? 0 : 1);
        list.Rect.MoveTo(opensUp ? corners[1] : corners[0]);
    }
}
