using BenchmarkDotNet.Attributes;
using Quenvar.Engine;
using Quenvar.Paint;

namespace Quenvar.Bench;

/// <summary>A screen of 300 elements. A frame should take at most 3 ms, and allocate nothing when nothing changes.</summary>
[MemoryDiagnoser]
public class FrameBenchmark
{
    readonly World world = new(new Session());
    readonly List<Label> labels = [];
    int frame;

    [GlobalSetup]
    public void Build()
    {
        using var scope = world.Enter();
        world.Screen.Painter = new Painter(ContentFiles.Folder);
        var canvas = world.Create("canvas");
        canvas.Add<Canvas>();
        var grid = canvas.Create("grid").Add<Grid>();
        grid.Columns = 10;
        grid.Ratio = 0.5f;
        for (var i = 0; i < 75; i++)
        {
            // Panel, button, its text, and a label: four elements.
            var cell = grid.Object.Create("cell").Add<Panel>();
            var column = cell.Object.Add<Column>();
            column.Spacing = 4;
            var label = cell.Object.Create("label").Add<Label>();
            label.Text = $"Number {i}";
            labels.Add(label);
            cell.Object.Create("button").Add<Button>().Text = "Fight";
        }
        world.Input.Move(new(300, 300));
        world.RunFrame(0.016f);
        if (world.Screen.Items.Length != 300)
            throw new InvalidOperationException($"The screen shows {world.Screen.Items.Length} elements");
    }

    [Benchmark]
    public void QuietFrame() => world.RunFrame(0.016f);

    /// <summary>Ten labels change, so the whole screen is laid out again.</summary>
    [Benchmark]
    public void BusyFrame()
    {
        frame++;
        for (var i = 0; i < 10; i++)
            labels[i].Text = $"Number {frame % 100}";
        world.RunFrame(0.016f);
    }
}
