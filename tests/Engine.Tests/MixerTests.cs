using System.Runtime.InteropServices;
using Quenvar.Engine;
using Quenvar.Media;

public class MixerTests
{
    readonly Mixer mixer = new();
    readonly float[] heard = new float[2 * Mixer.DefaultRate / 10];

    /// <summary>A sine of some seconds.</summary>
    static SoundData Tone(float volume, double seconds, int channels = 1) =>
        new(Mixer.DefaultRate, channels, [.. Enumerable.Range(0, (int)(Mixer.DefaultRate * seconds) * channels)
            .Select(i => (short)(volume * 32767 * Math.Sin(2 * Math.PI * 480 * (i / channels) / Mixer.DefaultRate)))]);

    /// <summary>The peak of the next tenth of a second.</summary>
    float Listen()
    {
        mixer.Render(heard);
        return heard.Max(Math.Abs);
    }

    [Fact]
    public void Together_sounds_stay_under_the_ceiling_and_nothing_is_allocated()
    {
        for (var i = 0; i < 6; i++)
            mixer.Start(Tone(.9f, 1), new(1, 1 + i * .01f, 0, true));
        Listen();
        var before = GC.GetAllocatedBytesForCurrentThread();
        mixer.Render(heard);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.InRange(heard.Max(Math.Abs), .7f, .8915f);
    }

    [Fact]
    public void A_blow_presses_the_music_down_and_lets_it_come_back()
    {
        mixer.Start(Tone(.5f, 1), new(1, 1, 0, true) { Role = MixRole.Yields });
        Listen();
        Assert.Equal(.5f, Listen(), .01f);
        var blow = mixer.Start(Tone(0, 5), new(1, 1, 0, false) { Role = MixRole.Presses })!;
        Listen();
        Assert.Equal(.315f, Listen(), .01f);
        blow.Stop();
        for (var i = 0; i < 5; i++)
            Listen();
        Assert.Equal(.5f, Listen(), .01f);
    }

    [Fact]
    public void A_stopped_voice_fades_instead_of_clicking_and_the_fierce_side_is_heard_when_asked_for()
    {
        var voice = mixer.Start(Tone(.4f, 1, 4), new(1, 1, 0, true))!;
        Listen();
        Assert.Equal(.4f, Listen(), .01f);
        voice.Change(new(1, 1, 0, true) { Intensity = 1 });
        Listen();
        Assert.Equal(.8f, Listen(), .01f);
        voice.Stop();
        Listen();
        var steps = heard.Where((_, i) => i % 2 == 0).ToArray();
        Assert.True(steps.Zip(steps.Skip(1), (a, b) => Math.Abs(a - b)).Max() < .06f);
        Assert.Equal(0, Listen());
    }

    [Fact]
    public async Task A_sound_from_a_file_sounds_as_one_in_memory_and_ends_with_it()
    {
        const int Rate = 1000, Seconds = 4;
        var samples = new short[2 * Rate * Seconds];
        Random.Shared.NextBytes(MemoryMarshal.AsBytes(samples.AsSpan()));
        var path = Path.GetTempFileName();
        File.WriteAllBytes(path, [.. new byte[44], .. MemoryMarshal.AsBytes(samples.AsSpan())]);
        var file = new SoundFile(path, 44, Rate, 2, Rate * Seconds);
        foreach (var loops in (bool[])[true, false])
        {
            Mixer memory = new(Rate), disk = new(Rate);
            memory.Start(new SoundData(Rate, 2, samples), new(.5f, 1, 0, loops));
            disk.Start(file, new(.5f, 1, 0, loops));
            for (var second = 0; second < Seconds + 2; second++)
            {
                float[] expected = new float[2 * Rate], heard = new float[2 * Rate];
                memory.Render(expected);
                disk.Render(heard);
                Assert.Equal(expected, heard);
                // Here the time passes faster than for a listener, and the file is read on only four times a second.
                await Task.Delay(300, TestContext.Current.CancellationToken);
            }
            disk.Silence();
        }
        // A silenced mixer closes the file a moment later. Windows would refuse to delete an open one.
        await Task.Delay(300, TestContext.Current.CancellationToken);
        File.Delete(path);
    }
}
