using Quenvar.Engine;
using Quenvar.Media;

namespace Quenvar.Tests;

public sealed class MotionTests : WorldFixture
{
    readonly List<string> story = [];

    [Fact]
    public void StatesFollowBoolsAndTriggersAndReportTheirEnd()
    {
        var animator = Canvas.Create("box").Add<Animator>();
        animator.ClipEnded += state => story.Add($"end {state}");
        animator.ClipEvent += story.Add;
        animator.Machine = new()
        {
            Start = "Hidden",
            States =
            {
                ["Hidden"] = new() { Alpha = [[0, 0]] },
                ["Shown"] = new() { Seconds = 0.1f, Alpha = [[0, 0], [0.1f, 1]], Position = [[0, 0, -50], [0.1f, 0, 0]], Events = { ["half"] = 0.05f } },
                ["Pulse"] = new() { Seconds = 0.1f, Loop = true, Scale = [[0, 1], [0.05f, 2], [0.1f, 1]], Events = { ["beat"] = 0 } },
            },
            Transitions = { new() { To = "Shown", Bool = "Visible" }, new() { From = "Shown", To = "Pulse", Trigger = "Go" } },
        };
        var group = animator.Get<CanvasGroup>()!;
        Assert.Equal(0, group.Alpha);
        Frames(2);
        animator.SetBool("Visible", true);
        Frames(3, 0.025f);
        Assert.Equal((0.75f, -12.5f), (group.Alpha, animator.Rect.Shift.Y));
        Frames(2, 0.025f);
        Assert.Equal(["end Hidden", "half", "end Shown"], story);
        story.Clear();
        animator.SetBool("Visible", false);
        animator.SetTrigger("Go");
        Frames(9, 0.025f);
        Assert.Equal(["beat", "end Pulse", "beat", "end Pulse", "beat"], story);
        Assert.Equal(1.5f, animator.Rect.Scale.X, 0.001);
    }

    [Fact]
    public void CurvesGiveTheSameBitsEverywhere()
    {
        var curve = new Curve(new CurveKey(0, 1, 0, 3), new CurveKey(0.7f, -2, 0.3f, 1), new CurveKey(2, 5));
        Assert.Equal((1f, 5f, 5f, 2f), (curve.Evaluate(-1), curve.Evaluate(9), curve.LastValue, curve.LastTime));
        var hash = 0u;
        for (var i = 0; i < 1000; i++)
            hash = hash * 31 + BitConverter.SingleToUInt32Bits(curve.Evaluate(i * 0.002f));
        // Two machines that disagree here would show a fight differently.
        Assert.Equal(844385151u, hash);
        Assert.Equal(3, Curve.Linear(0, 2, 4, 4).Evaluate(2));
    }

    [Fact]
    public void EveryPlayEndsOnce()
    {
        var source = Canvas.Create("sound").Add<AudioSource>();
        source.Ended += () => story.Add("ended");
        source.Play();
        Frames(2);
        Assert.Single(story);
        source.Sound = new SoundData(100, 1, new short[10]);
        source.Play();
        World.SetFocus(false);
        Frames(3);
        Assert.True(source.IsPlaying);
        source.Play();
        Assert.Equal(2, story.Count);
        Frames(6);
        Assert.Equal(3, story.Count);
        source.Loop = true;
        source.Play();
        Frames(20);
        Assert.Equal(3, story.Count);
        source.Visible = false;
        source.Play();
        Assert.Equal(5, story.Count);
    }

    [Fact]
    public void FilmsEndOrFail()
    {
        World.Assets.Register(path => path == "film" ? new Storyboard { Shots = { new() { Picture = "a", Seconds = 0.1f }, new() { Picture = "b", Seconds = 0.1f, Fade = 0.05f } } } : null, _ => new());
        var player = Canvas.Create("film").Add<StoryboardPlayer>();
        player.Prepared += () => story.Add("prepared");
        player.Ended += () => story.Add("ended");
        player.Failed += _ => story.Add("failed");
        player.Url = "film";
        player.Play();
        Frames(7);
        Assert.Equal(["a", "b"], World.Screen.Items.ToArray().Select(item => ((SpritePicture)item.Picture!).Path));
        Frames(10);
        player.Url = "nothing";
        player.Play();
        Frames(3);
        Assert.Equal(["prepared", "ended", "failed"], story);
    }
}
