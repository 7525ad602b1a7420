namespace Quenvar.Lirra.Showcase;

/// <summary>A button for each entry of the gallery.</summary>
sealed class GalleryIndex : Component
{
    SceneObject list = null!;

    public event Action<string>? Chosen;

    protected override void OnWake()
    {
        Object.Add<Canvas>();
        var sheet = Object.Create("Sheet");
        sheet.Rect.OffsetMin = new(48, 48);
        sheet.Rect.OffsetMax = new(-48, -48);
        sheet.Add<Panel>();
        var scroll = sheet.Create("Scroll");
        scroll.Add<ScrollView>();
        list = scroll.Create("List");
        (list.Rect.AnchorMin, list.Rect.Pivot) = (new(0, 1), new(0, 1));
        var grid = list.Add<Grid>();
        (grid.Cell, grid.Spacing, grid.Padding) = (new(420, 84), 24, new(48, 48));
    }

    public void Show(IEnumerable<string> names)
    {
        foreach (var name in names)
        {
            var button = list.Create(name).Add<Button>();
            button.Text = name;
            button.Clicked += () => Chosen?.Invoke(name);
        }
    }
}
