using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Showcase;
using Quenvar.Paint;

namespace Quenvar.Lirra.Desktop;

/// <summary>Runs a world without a window, faster than real time, and saves what the mixer plays.</summary>
static class SoundRecording
{
    const int FrameRate = 60, Channels = 2, PartLength = Mixer.DefaultRate / FrameRate * Channels;

    /// <summary>Other threads need real time to load sounds and to read music on.</summary>
    static readonly TimeSpan pause = TimeSpan.FromMilliseconds(4);

    /// <param name="show">Fills the world.</param>
    public static void Save(string file, int frames, Action<World> show)
    {
        using var sandbox = new Sandbox();
        using var session = sandbox.CreateSession();
        // A sound that is still being rendered would be missing.
        using (var bank = new SoundBank(ContentFiles.PathOf("sound"), Path.Combine(session.CacheFolder, "Sounds")))
            bank.Prepare([.. bank.Effects, .. bank.Pieces]).Wait();
        var mixer = new Mixer();
        // For a machine with one processor the game builds the simplest figures.
        using var world = new World(session) { Device = new() { ProcessorCount = 1 }, AudioDevice = mixer };
        world.Screen.Painter = new Painter(ContentFiles.Folder);
        using (world.Enter())
            show(world);

        var samples = new short[frames * PartLength];
        var part = new float[PartLength];
        for (var start = 0; start < samples.Length; start += PartLength)
        {
            world.RunFrame(1f / FrameRate);
            mixer.Render(part);
            for (var i = 0; i < PartLength; i++)
                samples[start + i] = (short)(part[i] * short.MaxValue);
            Thread.Sleep(pause);
        }
        FileWrapper.Save(Path.GetFullPath(file), output => WaveFile.Write(output, new(Mixer.DefaultRate, Channels, samples)));
    }
}
