using System.Numerics;
using Quenvar.Engine;

namespace Quenvar.Tests;

public sealed class ControlTests : WorldFixture
{
    readonly List<string> story = [];

    T Add<T>(SceneObject parent, Vector2 position, Vector2 size) where T : Component, new()
    {
        var made = parent.Create(typeof(T).Name).Add<T>();
        made.Rect.Shape = new()
        {
            AnchorMin = default, AnchorMax = default, Pivot = default, Position = position, SizeDelta = size, FitWidth = false,
            FitHeight = false,
        };
        return made;
    }

    [Fact]
    public void Only_the_topmost_control_is_clicked()
    {
        var below = Add<Button>(Canvas, default, new(400, 400));
        var above = Add<Button>(Canvas, new(100, 100), new(100, 100));
        below.Clicked += () => story.Add("below");
        above.Clicked += () => story.Add("above");
        Tap(above);
        Tap(new Vector2(50, 50));
        above.Interactable = false;
        Tap(above);
        World.Input.IsBlocked = true;
        Tap(new Vector2(50, 50));
        World.Input.IsBlocked = false;
        World.Input.Press(World.Screen.ToPixels(new(50, 50)));
        Frames();
        Assert.True(below.State.HasFlag(ControlState.Pressed));
        World.Input.Release(World.Screen.ToPixels(new(900, 50)));
        Frames();
        Assert.Equal(["above", "below"], story);
        Assert.Equal(ControlState.Normal, below.State);
    }

    [Fact]
    public void The_second_half_of_a_double_click_presses_nothing_new()
    {
        var field = Add<TextField>(Canvas, new(0, 200), new(400, 64));
        var below = Add<Button>(Canvas, default, new(100, 100));
        var above = Add<Button>(Canvas, default, new(100, 100));
        below.Clicked += () => story.Add("below");
        above.Clicked += () =>
        {
            above.Visible = false;
            field.Focus();
        };
        Tap(below);
        Tap(below);
        Assert.Empty(story);
        Assert.Equal(field, World.Input.Focused);
        Frames(30);
        Tap(below);
        Assert.Equal(["below"], story);
        (above.Visible, above.AllowRepeats, below.AllowRepeats) = (true, true, true);
        Frames(30);
        Tap(below);
        Tap(below);
        Assert.Equal(["below", "below"], story);
    }

    [Fact]
    public void Tabs_report_taps_and_changes_once()
    {
        var group = Canvas.Add<ToggleGroup>();
        var first = Add<Toggle>(Canvas, default, new(100, 100));
        var second = Add<Toggle>(Canvas, new(200, 0), new(100, 100));
        first.SetWithoutReport(true);
        first.Changed += on => story.Add($"1{on}");
        second.Changed += on => story.Add($"2{on}");
        first.IsOn = true;
        first.IsOn = false;
        Assert.Empty(story);
        Tap(first);
        Assert.Equal(["1True"], story);
        Tap(second);
        Assert.Equal(["1True", "1False", "2True"], story);
        group.AllowNone = true;
        Tap(second);
        Assert.Null(group.Current);
    }

    [Fact]
    public void Lists_keep_only_what_is_seen_and_scroll()
    {
        var list = Add<VirtualList<int>>(Canvas, default, new(400, 500));
        list.MakeRow = (_, parent) => parent.Create("row").Add<NumberRow>();
        list.Items = [.. Enumerable.Range(0, 1000)];
        list.RowClicked += item => story.Add($"{item}");
        Frames();
        Assert.Equal(5, list.Rows.Count());
        Tap(new Vector2(200, 450));
        Drag(new(200, 100), new(200, 460));
        Assert.Equal(["0"], story);
        Assert.True(list.Offset.Y > 340 && list.Velocity.Y > 0);
        list.ScrollTo(999);
        Assert.Equal(0, list.NormalizedPosition.Y);
        Tap(new Vector2(200, 10));
        Assert.Equal(["0", "999"], story);
        World.Input.Scroll(new(0, 2));
        Frames();
        Assert.InRange(list.NormalizedPosition.Y, 1e-5, 1);
        Frames(30);
        Assert.Equal(1000 * 108 - 8 - 500 - 240, list.Offset.Y);
        list.Items = [1, 2];
        Frames();
        Assert.Equal([0, 1], list.Rows.Select(row => row.Index).Order());
        Assert.Equal(default, list.Offset);
    }

    sealed class NumberRow : ListRow<int>
    {
        protected override void OnShown(int item) => Rect.Height = 100;
    }

    [Fact]
    public void Text_is_edited_by_characters_as_people_see_them()
    {
        var field = Add<TextField>(Canvas, default, new(400, 64));
        var button = Add<Button>(Canvas, new(0, 200), new(100, 100));
        field.Limit = 6;
        field.EditEnded += text => story.Add($"ended {text}");
        button.Clicked += () => story.Add("clicked");
        Tap(field);
        World.Input.Type("ab👩‍🚀éfgh");
        Frames();
        Assert.Equal("ab👩‍🚀éfg", field.Text);
        Press(Key.Left, Key.Left, Key.Left, Key.Backspace);
        Assert.Equal("abéfg", field.Text);
        Press(Key.Home);
        World.Input.KeyDown(Key.Right, KeyModifiers.Shift);
        World.Input.KeyDown(Key.X, KeyModifiers.Control);
        Press(Key.End);
        World.Input.KeyDown(Key.V, KeyModifiers.Control);
        Frames();
        Assert.Equal("béfga", field.Text);
        Tap(button);
        Assert.Equal(["ended béfga", "clicked"], story);
    }

    void Press(params Key[] keys)
    {
        foreach (var key in keys)
            World.Input.KeyDown(key);
        Frames();
    }

    [Fact]
    public void The_keyboard_reaches_every_control()
    {
        var first = Add<Button>(Canvas, default, new(100, 100));
        var second = Add<Button>(Canvas, new(200, 0), new(100, 100));
        second.Clicked += () => story.Add("second");
        World.Input.BackPressed += () => story.Add("back");
        Frames();
        Press(Key.Tab);
        Assert.True(first.State.HasFlag(ControlState.Focused));
        Press(Key.Tab, Key.Enter, Key.Escape);
        Assert.Equal(["second", "back"], story);
    }

    [Fact]
    public void Arrow_and_page_keys_lead_through_lists()
    {
        var list = Add<VirtualList<int>>(Canvas, default, new(400, 500));
        list.MakeRow = (_, parent) => parent.Create("row").Add<Button>().Object.Add<NumberRow>();
        list.Items = [.. Enumerable.Range(0, 100)];
        list.RowClicked += item => story.Add($"{item}");
        Frames();
        Press(Key.Tab);
        for (var i = 0; i < 10; i++)
            Press(Key.Down);
        Press(Key.Enter);
        Press(Key.PageDown);
        Frames(30);
        Assert.True(list.Offset.Y > 1000);
        Assert.Equal(["10"], story);
    }

    [Fact]
    public void The_focus_leads_through_a_list_that_changes()
    {
        var list = Add<VirtualList<int>>(Canvas, default, new(400, 500));
        list.MakeRow = (_, parent) => parent.Create("row").Add<Button>().Object.Add<NumberRow>();
        list.Items = [.. Enumerable.Range(0, 100)];
        list.RowClicked += item =>
        {
            story.Add($"{item}");
            if (item < 4)
                list.Refresh();
        };
        Add<Button>(Canvas, new(500, 0), new(100, 100));
        Frames();
        for (var i = 0; i < 12; i++)
        {
            Press(Key.Tab, Key.Enter);
            Frames(30);
        }
        Assert.Equal(Enumerable.Range(0, 12).Select(item => $"{item}"), story);
    }

    [Fact]
    public void Sliders_follow_the_pointer()
    {
        var slider = Add<Slider>(Canvas, default, new(440, 60));
        (slider.Max, slider.Step) = (10, 1);
        slider.Changed += value => story.Add($"{value}");
        Drag(new(20, 30), new(300, 30));
        Assert.Equal(7, slider.Value);
        Assert.Equal("7", story[^1]);
    }

    [Fact]
    public void Dropdowns_open_over_everything_and_close()
    {
        var dropdown = Add<Dropdown>(Canvas, new(100, 500), new(300, 72));
        Add<Button>(Canvas, new(100, 300), new(300, 190)).Clicked += () => story.Add("below");
        dropdown.Options = ["English", "Deutsch", "ไทย"];
        dropdown.Changed += index => story.Add(dropdown.Text);
        Tap(dropdown);
        Tap(Canvas.GetAllInChildren<Label>().Find(label => label.Text == "Deutsch")!);
        Assert.False(dropdown.IsOpen);
        Tap(dropdown);
        Tap(new Vector2(1500, 900));
        Assert.False(dropdown.IsOpen);
        Assert.Equal(["Deutsch"], story);
    }

    [Fact]
    public void Content_scrolls_under_its_buttons()
    {
        var view = Add<ScrollView>(Canvas, default, new(400, 300));
        var column = view.Content.Create("column").Add<Column>();
        column.Stretch = true;
        for (var i = 0; i < 10; i++)
        {
            var button = column.Object.Create($"{i}").Add<Button>();
            button.Rect.Height = 100;
            button.Clicked += () => story.Add(button.Name);
        }
        Drag(new(200, 50), new(200, 270));
        Frames(5);
        Assert.True(view.Offset.Y > 220);
        Tap(new Vector2(200, 299));
        Assert.Equal([$"{(int)(view.Offset.Y / 100)}"], story);
        Assert.Equal(default, view.Velocity);
        view.Show(column.Object.Children[9].Rect);
        Assert.Equal(0, view.NormalizedPosition.Y);
        view.Show(column.Object.Children[2].Rect);
        Assert.Equal(200, view.Offset.Y, 0.01);
    }

    sealed class Broken : Graphic
    {
        protected override void Draw(DrawPass pass) => throw new InvalidOperationException();
    }

    [Fact]
    public void One_that_cannot_be_drawn_leaves_the_others()
    {
        var broken = Canvas.Create("broken").Add<Broken>();
        Canvas.Create("panel").Add<Panel>();
        Frames();
        Assert.False(broken.Enabled);
        Assert.Equal(1, World.Screen.Items.Length);
    }
}
