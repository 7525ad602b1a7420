using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Media;

namespace Quenvar.Tests;

/// <summary>There is no sound device here, and every play still ends once.</summary>
public sealed class SoundManagerTests : IDisposable
{
    readonly TestWorld test = new();
    readonly List<int> ended = [];
    readonly SoundManager manager = SoundManager.Instance;

    public SoundManagerTests()
    {
        SoundType Type(SoundTypeID id, int max, MaxClipMode mode) => new() { TypeID = id, MaxClips = max, MaxClipMode = mode };
        manager.Init(new()
        {
            Groups =
            [
                new()
                {
                    GroupID = SoundGroupID.Effect,
                    Types = [Type(SoundTypeID.UIEffect, 2, MaxClipMode.StopOldest), Type(SoundTypeID.Voice, 0, MaxClipMode.DontPlay)],
                },
                new() { GroupID = SoundGroupID.Background, Types = [Type(SoundTypeID.Music, 2, MaxClipMode.StopLatest)] },
            ],
        });
        manager.SoundEnded += ended.Add;
    }

    public void Dispose() => test.Dispose();

    static SoundReference Sound(SoundTypeID type, float seconds = 1) =>
        new() { Clip = new SoundData(1000, 1, new short[(int)(seconds * 1000)]), SoundTypeID = type, VolumeMultiplier = .8f };

    AudioSource Source(int number) => test.World.FindAll<AudioSource>()[number];

    [Fact]
    public void Numbers_count_from_zero_and_each_type_keeps_its_limit_in_its_own_way()
    {
        Assert.Equal([0, 1, 2], Enumerable.Range(0, 3).Select(_ => manager.Play(Sound(SoundTypeID.UIEffect))));
        Assert.Equal([0], ended);
        Assert.Equal([3, 4, 5], Enumerable.Range(0, 3).Select(_ => manager.Play(Sound(SoundTypeID.Music))));
        Assert.Equal([0, 4], ended);
        Assert.Equal([6, SoundManager.NoPlay], Enumerable.Range(0, 2).Select(_ => manager.Play(Sound(SoundTypeID.Voice))));
        Assert.Equal(SoundTypeID.Voice, manager.GetSoundTypeIDByPlayID(6));
        test.Run(1.2f);
        Assert.Equal([0, 1, 2, 3, 4, 5, 6], ended.Order());
        Assert.Null(manager.GetSoundTypeIDByPlayID(6));
        Assert.Empty(test.Reports);
    }

    [Fact]
    public void Sounds_that_are_missing_or_of_no_type_are_reported_and_never_play()
    {
        Assert.Equal(SoundManager.NoPlay, manager.Play(Sound(SoundTypeID.Cutscene)));
        Assert.Equal(SoundManager.NoPlay, manager.Play("nowhere"));
        manager.Stop(0);
        Assert.Equal(["SoundType not included in config: Cutscene", "Stopping sound is not playing, playID: 0"], test.Reports);
        Assert.Empty(ended);
    }

    [Fact]
    public void Volumes_multiply_and_a_fade_out_ends_the_play_once()
    {
        var changes = 0;
        manager.VolumeChanged += () => changes++;
        var playID = manager.Play(Sound(SoundTypeID.Music, 60), true, .5f);
        Assert.Equal(.4f, Source(0).Volume);
        manager.SetVolume(SoundGroupID.Background, .5f);
        manager.SetVolume(SoundGroupID.Background, .5f);
        Assert.Equal((1, .5f, 1f), (changes, Source(0).Bus!.Volume, manager.GetVolume(SoundTypeID.UIEffect)));

        manager.FadeVolume(playID, 1, 1);
        test.Run(.5f);
        Assert.Equal(.7f, Source(0).Volume, .01f);
        manager.Stop(playID, true, 1);
        test.Run(.5f);
        Assert.Equal(.35f, Source(0).Volume, .04f);
        Assert.Empty(ended);
        test.Run(1);
        Assert.Equal([playID], ended);
    }

    [Fact]
    public void A_place_that_goes_takes_its_sounds_with_it()
    {
        var place = test.World.Create("fire").Add<SoundSource>();
        var flame = place.Play(Sound(SoundTypeID.UIEffect), true);
        (place.Is2D, place.StopAllOnDestroy) = (true, true);
        var tune = place.Play(Sound(SoundTypeID.Music), true);
        place.Object.Destroy();
        test.Run(.1f);
        Assert.Equal([flame, tune], ended.Order());
        Assert.Empty(test.Reports);
    }
}
