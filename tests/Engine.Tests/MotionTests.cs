using Quenvar.Engine;
using Quenvar.Media;

namespace Quenvar.Tests;

public sealed class MotionTests : WorldFixture
{
    readonly List<string> story = [];

    [Fact]
    public void States_play_their_clips_and_lead_to_others()
    {
        var animator = Canvas.Create("box").Add<Animator>();
        animator.ClipEnded += state => story.Add($"end {state}");
        animator.Machine = new()
        {
            Start = "Hidden",
            States =
            {
                ["Hidden"] = new() { Alpha = [[0, 0]] },
                ["Shown"] = new() { Seconds = 0.1f, Alpha = [[0, 0], [0.1f, 1]], Position = [[0, 0, -50], [0.1f, 0, 0]] },
                ["Large"] = new() { Scale = [[0, 2]] },
            },
            Transitions = { new() { From = "Shown", To = "Large" } },
        };
        var group = animator.Get<CanvasGroup>()!;
        Assert.Equal(0, group.Alpha);
        Frames(2);
        animator.Play("Shown");
        Frames(3, 0.025f);
        Assert.Equal((0.75f, -12.5f), (group.Alpha, animator.Rect.Shift.Y));
        Frames(4, 0.025f);
        Assert.Equal(["end Hidden", "end Shown", "end Large"], story);
        Assert.Equal(2, animator.Rect.Scale.X);
    }

    [Fact]
    public void Every_play_ends_once()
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
    public void Films_end_or_fail()
    {
        var film = new Storyboard
        {
            Shots = { new() { Picture = "a", Seconds = 0.1f }, new() { Picture = "b", Seconds = 0.1f, Fade = 0.05f } },
        };
        World.Assets.Register(path => path == "film" ? film : null, _ => new());
        var player = Canvas.Create("film").Add<StoryboardPlayer>();
        player.Ended += () => story.Add("ended");
        player.Failed += _ => story.Add("failed");
        player.Url = "film";
        player.Play();
        Frames(7);
        Assert.Equal(["a", "b"], World.Screen.Items.ToArray().Select(item => ((SpritePicture)item.Picture!).Path));
        // The window is minimised.
        World.SetPaused(true);
        Frames(20);
        Assert.Empty(story);
        World.SetPaused(false);
        Frames(10);
        player.Url = "nothing";
        player.Play();
        Frames(3);
        Assert.Equal(["ended", "failed"], story);
    }
}
