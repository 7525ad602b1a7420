/*
 * Checks how rectangles get their place from anchors, offsets, groups and parents, and how that
 * reaches the items drawn on the screen. Expected numbers are in canvas units, 1920 by 1080 at the
 * start, with y growing upwards; only the mask test looks at pixels. Most tests read Corners or
 * Size right after a change without running a frame, so layout has to be up to date whenever it is
 * read.
 */
using System.Numerics;
using Quenvar.Engine;

namespace Quenvar.Tests;

public sealed class RectTests : WorldFixture
{
    Panel Box(SceneObject parent, float width, float height)
    {
        var panel = parent.Create("box").Add<Panel>();
        panel.Rect.Size = new(width, height);
        return panel;
    }

    [Fact]
    public void Anchors_and_offsets_decide()
    {
        var rect = Canvas.Create("a").Rect;
        Assert.Equal(new(1920, 1080), rect.Size);
        rect.OffsetMin = new(100, 50);
        rect.OffsetMax = new(-20, -30);
        // Corners run from bottom left to top left, top right and bottom right. The stretched rect
        // spans 100 to 1920 - 20 = 1900 across and 50 to 1080 - 30 = 1050 upwards.
        Assert.Equal([new(100, 50), new(100, 1050), new(1900, 1050), new(1900, 50)], rect.Corners);
        rect.Width = 500;
        Assert.Equal(new(500, 1000), rect.Size);

        var corner = Canvas.Create("b").Rect;
        corner.Shape = new() { AnchorMin = Vector2.One, AnchorMax = Vector2.One, Pivot = Vector2.One, Margin = new(24) };
        corner.Size = new(200, 100);
        // The top right pivot sits 24 inside the canvas corner: 1920 - 24 = 1896 and 1080 - 24 =
        // 1056.
        Assert.Equal(new(1896, 1056), corner.Corners[2]);
        corner.Scale = new(-1, 1);
        // A scale of -1 mirrors about the pivot at x = 1896, so the left edge, 200 to its left,
        // lands at 2096. Corners keep their index and are not sorted again.
        Assert.Equal(new(2096, 1056), corner.Corners[1]);

        World.Screen.Resize(2560, 1080);
        Assert.Equal(new(2560 - 24, 1056), corner.Corners[2]);
    }

    [Fact]
    public void Groups_place_children_until_they_are_switched_off()
    {
        var column = Canvas.Create("column").Add<Column>();
        column.Rect.Shape = new() { AnchorMin = new(0, 1), AnchorMax = new(0, 1), Pivot = new(0, 1) };
        column.Padding = new(10);
        column.Spacing = 5;
        var first = Box(column.Object, 100, 40);
        var second = Box(column.Object, 60, 30);
        // Width is the widest child plus padding, 100 + 20. Height is 40 + 30 + 5 for spacing + 20
        // for padding.
        Assert.Equal(new(120, 95), column.Rect.Size);
        Assert.Equal(new(10, 1080 - 10 - 40 - 5 - 30), second.Rect.Corners[0]);
        second.Object.SetFirst();
        Assert.Equal(new(10, 1080 - 10 - 30 - 5 - 40), first.Rect.Corners[0]);

        var before = first.Rect.Corners;
        // A disabled group leaves its children where they were, even when a sibling is hidden.
        // Once enabled again it places them anew, and the hidden box takes no room.
        column.Enabled = false;
        second.Visible = false;
        Assert.Equal(before, first.Rect.Corners);
        column.Enabled = true;
        Assert.Equal(new(10, 1080 - 10 - 40), first.Rect.Corners[0]);
        first.Object.Destroy();
        // Only the padding is left, and the height shows it at once, before a frame has removed
        // the destroyed child.
        Assert.Equal(20, column.Rect.Height);
    }

    [Fact]
    public void Rows_share_their_room()
    {
        var row = Canvas.Create("row").Add<Row>();
        // The default anchors stretch over the canvas, so the row is 1920 - 920 = 1000 wide;
        // FitWidth would otherwise size it by its children.
        row.Rect.Shape = new() { SizeDelta = new(-920, 0), FitWidth = false };
        var label = row.Object.Create("label").Add<Label>();
        label.Text = new('x', 30);
        var rest = Box(row.Object, 100, 40);
        rest.Rect.Grow = 1;
        Assert.Equal(1000 - label.Rect.Width, rest.Rect.Width, 0.01);
        label.Text = new('x', 300);
        // The long label may take only what the box leaves, 1000 - 100 = 900, and wraps into more
        // height instead of pushing the box out.
        Assert.Equal(900, label.Rect.Width, 0.01);
        Assert.True(label.Rect.Height > 100);
    }

    [Fact]
    public void Only_rows_that_follow_the_writing_are_mirrored()
    {
        var rows = new[] { true, false }.Select(follows =>
        {
            var row = Canvas.Create("row").Add<Row>();
            (row.FollowsWriting, row.Rect.Shape) = (follows, new() { SizeDelta = new(-920, 0), FitWidth = false });
            return (First: Box(row.Object, 100, 40), Second: Box(row.Object, 100, 40));
        }).ToArray();
        // Corners are read anew on each call, so a change of direction has to show without a
        // frame.
        bool[] AreMirrored() => [.. rows.Select(row => row.First.Rect.Corners[0].X > row.Second.Rect.Corners[0].X)];

        Assert.Equal([false, false], AreMirrored());
        World.Screen.IsRightToLeft = true;
        Assert.Equal([true, false], AreMirrored());
        World.Screen.IsRightToLeft = false;
        Assert.Equal([false, false], AreMirrored());
    }

    [Fact]
    public void Grids_break_into_rows()
    {
        var grid = Canvas.Create("grid").Add<Grid>();
        grid.Cell = new(140, 200);
        grid.Spacing = 20;
        grid.Rect.Shape = new() { AnchorMin = new(0, 1), AnchorMax = new(0, 1), Pivot = new(0, 1) };
        grid.Rect.Width = 470;
        var cells = Enumerable.Range(0, 4).Select(_ => Box(grid.Object, 1, 1)).ToList();
        // Three cells need 3 * 140 + 2 * 20 = 460 of the 470, so the fourth starts a second row:
        // 200 + 20 + 200 = 420.
        Assert.Equal(420, grid.Rect.Height);
        Assert.Equal(new(0, 660), cells[3].Rect.Corners[0]);
        Assert.Equal(new(140, 200), cells[3].Rect.Size);
        grid.Align = new(0.5f, 1);
        // The last row is centred by its own content, one cell: (470 - 140) / 2 = 165.
        Assert.Equal(new(165, 660), cells[3].Rect.Corners[0]);
    }

    [Fact]
    public void Moving_to_another_parent_keeps_the_place_on_the_screen()
    {
        var parent = Canvas.Create("parent");
        parent.Rect.Shape = new() { SizeDelta = new(-500, -300), Position = new(30, 40), FitWidth = false, FitHeight = false };
        var child = Canvas.Create("child");
        child.Rect.Margin = new(50);
        var before = child.Rect.Corners;
        child.SetParent(parent, keepWorldPlace: true);
        for (var i = 0; i < 4; i++)
            Assert.True(Vector2.Distance(before[i], child.Rect.Corners[i]) < 0.01f);
    }

    [Fact]
    public void Masks_and_groups_reach_the_pictures()
    {
        var group = Canvas.Add<CanvasGroup>();
        group.Alpha = 0.5f;
        var mask = Canvas.Create("mask");
        mask.Rect.Shape = new() { AnchorMax = new(0.5f, 0.5f) };
        mask.Add<Mask>();
        var box = Box(mask, 2000, 10);
        box.Alpha = 0.5f;
        box.Object.Add<CanvasGroup>().Alpha = 0.5f;
        // Lies wholly outside the mask, so it must yield no item; the Single below relies on that.
        Box(mask, 10, 10).Rect.Position = new(5000, 0);
        World.Screen.Resize(960, 540);
        Frames();
        var item = Assert.Single(World.Screen.Items.ToArray());
        // The three alphas multiply: 0.5 * 0.5 * 0.5 * 255 is about 32.
        Assert.Equal(32, item.Tint.A);
        // The mask covers the lower left quarter. Pixels count y from the top, and at half scale
        // that is 0 to 480 across and 270 to 540 down. The item keeps its full size, 2000 * 0.5;
        // only the clip cuts it.
        Assert.Equal(new(0, 270, 480, 540), item.Clip);
        Assert.Equal(new(1000, 5), item.Size);
    }
}
