using Quenvar.Engine;

namespace Quenvar.Tests;

public sealed class SampleDialog : Component
{
    [Element] Button yesButton = null!;
    [Element] VirtualList<int> numbers = null!;
    [Element] SampleBadge badge = null!;

    public bool HideOther { get; set; } = true;
    public string Story { get; private set; } = "";

    protected override void OnWake() => Story = $"{yesButton.Text} {badge.Count} {numbers.Columns} {yesButton.Rect.Width}";
}

public sealed class SampleBadge : Component
{
    public int Count { get; set; }
}

public sealed class LayoutTests : WorldFixture
{
    readonly string folder = Directory.CreateTempSubdirectory("layouts").FullName;
    readonly List<string> problems = [];

    public LayoutTests()
    {
        World.Layouts.Folder = folder;
        World.Layouts.ProblemFound += problems.Add;
        World.Layouts.Texts = key => key == "common/yes" ? "Yes" : null;
        Write("SampleBadge", """<SampleBadge count="2"><Label text="7" anchor="center" /></SampleBadge>""");
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Write(string name, string text)
    {
        Directory.CreateDirectory(Path.Combine(folder, "Common"));
        File.WriteAllText(Path.Combine(folder, "Common", name + ".xml"), text);
        World.Layouts.Folder = folder;
    }

    [Fact]
    public void Elements_reach_their_members_before_the_class_wakes()
    {
        Write("SampleDialog", """
            <SampleDialog hideOther="false">
              <Panel style="modal" anchor="center" size="880 420">
                <Row anchor="wide bottom" spacing="24">
                  <Button name="yesButton" style="primary" text="common/yes" width="200" />
                  <SampleBadge name="badge" count="5" />
                </Row>
                <VirtualList name="numbers" columns="3" />
              </Panel>
            </SampleDialog>
            """);
        var dialog = World.Layouts.Build<SampleDialog>(Canvas);
        Assert.Empty(problems);
        Assert.False(dialog.HideOther);
        Assert.Equal("Yes 5 3 200", dialog.Story);
    }

    [Fact]
    public void Problems_name_file_and_line_and_leave_something_visible()
    {
        Write("SampleDialog", """
            <SampleDialog>
              <Buton name="yesButton" />
              <Label colour="red" align="up" text="common/no" />
              <SampleBadge name="badge" />
            </SampleDialog>
            """);
        Write("Broken", "<Panel><Label></Panel>");
        var dialog = World.Layouts.Build<SampleDialog>(Canvas);
        Assert.Equal("Buton?", dialog.Object.GetInChildren<Label>()!.Text);
        var file = Path.Combine("Common", "SampleDialog.xml");
        Assert.Equal([
            $"{file}(2): there is no element Buton",
            $"{file}(3): Label has no attribute colour=\"red\"",
            $"{file}(3): \"up\" is no value for align of Label",
            $"{file}(3): there is no text common/no",
            $"{file}(1): SampleDialog needs a Button named yesButton",
            $"{file}(1): SampleDialog needs a VirtualList`1 named numbers",
        ], problems);
        Assert.Equal(problems.Count + 1, LayoutCheck.Run(World).Count);
    }

    [Fact]
    public void Layouts_that_contain_each_other_are_named()
    {
        Write("SampleBadge", "<SampleBadge><SampleDialog /></SampleBadge>");
        Write("SampleDialog", "<SampleDialog><SampleBadge /></SampleDialog>");
        World.Layouts.Build("SampleBadge", Canvas);
        Assert.Contains($"{Path.Combine("Common", "SampleBadge.xml")}(1): SampleBadge contains itself", problems);
    }
}
