/*
 * Runs single widgets in a world without a game around them and compares the events they raise.
 * Listeners append words to a shared story; Run advances the world, returns the words told since
 * the last call and clears them. Each assertion therefore sees just the events of its own stretch
 * of time, and the order of the calls matters.
 */
namespace Quenvar.Tests;

/// <summary>Widgets that go on by themselves: what they report in which order, whatever happens in between.</summary>
public sealed class WidgetTests : IDisposable
{
    readonly Session session = new() { DataFolder = Directory.CreateTempSubdirectory("lirra-").FullName };
    readonly Session.Scope scope;
    readonly World world;
    readonly List<string> story = [];

    public WidgetTests()
    {
        world = new(session);
        scope = world.Enter();
    }

    /// <summary>
    /// The folder goes last, after the session that keeps its data there.
    /// </summary>
    public void Dispose()
    {
        world.Dispose();
        session.Dispose();
        scope.Dispose();
        Directory.Delete(session.DataFolder, true);
    }

    string Run(float seconds)
    {
        // The small threshold absorbs rounding errors of the repeated subtraction, which could
        // otherwise add a frame: 0.35 seconds make 7 frames.
        for (var left = seconds; left > 0.001f; left -= 0.05f)
            world.RunFrame(0.05f);
        var told = string.Join(" ", story);
        story.Clear();
        return told;
    }

    [Fact]
    public void Countdown_tells_each_second_once_and_its_end_in_place_of_zero()
    {
        var timer = world.Create("Timer").Add<CountdownTimer>();
        timer.TimeUpdated += left => story.Add($"{left.TotalSeconds}");
        timer.TimerFinished += () => story.Add("end");
        // In the middle of a second.
        Run(0.35f);
        timer.StartCountdown(TimeSpan.FromSeconds(2.3));
        // Seconds are rounded up: 2.3 left is told as 3.
        Assert.Equal("3 2 1 end", Run(4));

        timer.StartCountdown(TimeSpan.FromSeconds(-5));
        // A negative time ends at once, without telling any second.
        Assert.Equal("end", Run(1));

        // A hidden timer goes on without events; a listener of its end may start it again.
        timer.StartCountdown(TimeSpan.FromSeconds(5));
        Assert.Equal("5", Run(0.5f));
        timer.Visible = false;
        Assert.Equal("", Run(2));
        timer.Visible = true;
        timer.TimerFinished += () => timer.StartCountdown(TimeSpan.FromSeconds(1));
        // Of 5 seconds, 2.5 have passed, 2 of them hidden, so it resumes with 3. The end comes
        // after 2.5 more, and the restarted second is told within the remaining half.
        Assert.Equal("3 2 1 end 1", Run(3));
        timer.Stop();
        Assert.Equal("", Run(2));
    }

    [Fact]
    public void A_large_number_is_counted_to_its_last_digit()
    {
        var number = world.Create("Number").Add<SlidingNumber>();
        // Too large for exact single precision: as a float it would become 123,456,792.
        number.SetTargetNumber(123_456_789, 0);
        Run(2);
        Assert.Equal("123,456,789", number.Text);
    }

    [Fact]
    public void Collapsible_bar_finishes_each_slide_before_the_next()
    {
        var root = world.Create("Root");
        root.Add<Canvas>();
        var bar = root.Create("Bar").Add<CollapsibleBar>();
        bar.Rect.Shape = new() { AnchorMin = default, AnchorMax = default, SizeDelta = new(60, 60), FitWidth = false, FitHeight = false };
        var content = bar.Object.Create("content");
        content.Rect.Shape = bar.Rect.Shape with { SizeDelta = new(300, 60) };
        bar.Expanded += () => story.Add($"expanded {bar.Rect.Position.X}");
        bar.Collapsed += () => story.Add($"collapsed {bar.Rect.Position.X}");
        Run(0.1f);
        Assert.False(content.ActiveSelf);

        bar.Click();
        Assert.True(content.ActiveSelf);
        Run(0.1f);
        bar.Click();
        // Hidden during the animation, it goes on from there when it is shown again.
        bar.Visible = false;
        Assert.Equal("", Run(1));
        bar.Visible = true;
        // The second click came during the slide and is dropped. The bar has moved by the
        // content's width of 300.
        Assert.Equal("expanded 300", Run(1));

        bar.Click();
        Run(0.1f);
        // The content stays active until the bar has slid back completely.
        Assert.True(content.ActiveSelf);
        Assert.Equal("collapsed 0", Run(1));
        Assert.False(content.ActiveSelf);
    }
}
