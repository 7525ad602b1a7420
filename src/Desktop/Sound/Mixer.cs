using Quenvar.Engine;
using Quenvar.Media;

namespace Quenvar.Lirra.Desktop;

/// <summary>Adds up everything that sounds, as left and right samples in turn, and keeps the sum below the point where it cracks.</summary>
sealed class Mixer : IAudioDevice
{
    public const int Rate = 48000;
    const float Ceiling = .95f, Recovery = .0002f;

    readonly Lock gate = new();
    readonly List<Voice> voices = [];
    float gain = 1;
    bool isSilent;

    public IVoice? Start(SoundData sound, VoiceState state)
    {
        if (sound.Samples.Length == 0)
            return null;
        lock (gate)
        {
            if (isSilent)
                return null;
            var voice = new Voice(sound, state);
            voices.Add(voice);
            return voice;
        }
    }

    /// <summary>Nobody will listen: there is no device.</summary>
    public void Silence()
    {
        lock (gate)
        {
            isSilent = true;
            voices.Clear();
        }
    }

    public void Mix(Span<float> output)
    {
        output.Clear();
        lock (gate)
        {
            foreach (var voice in voices)
                voice.AddTo(output);
            voices.RemoveAll(voice => voice.HasEnded);
        }
        for (var i = 0; i + 1 < output.Length; i += 2)
        {
            var peak = Math.Max(Math.Abs(output[i]), Math.Abs(output[i + 1]));
            gain = peak * gain > Ceiling ? Ceiling / peak : gain + (1 - gain) * Recovery;
            output[i] *= gain;
            output[i + 1] *= gain;
        }
    }

    sealed class Voice(SoundData sound, VoiceState state) : IVoice
    {
        readonly int frames = sound.Samples.Length / sound.Channels;
        readonly int right = sound.Channels - 1;
        VoiceState state = state;
        double position;
        float leftVolume = -1, rightVolume;
        volatile bool isStopping;

        public bool HasEnded { get; private set; }

        public void Change(VoiceState next) => state = next;
        public void Stop() => isStopping = true;

        public void AddTo(Span<float> output)
        {
            var (volume, pitch, pan, loops) = state;
            if (isStopping)
                volume = 0;
            // Volumes slide over the stretch, so that no change is heard as a click.
            var (left, right) = (volume * Math.Min(1, 1 - pan), volume * Math.Min(1, 1 + pan));
            if (leftVolume < 0)
                (leftVolume, rightVolume) = (left, right);
            var steps = output.Length / 2;
            var (leftStep, rightStep) = ((left - leftVolume) / steps, (right - rightVolume) / steps);
            var speed = (double)sound.Rate / Rate * pitch;
            for (var i = 0; i < steps; i++, position += speed)
            {
                if (position >= frames)
                {
                    if (!loops)
                    {
                        HasEnded = true;
                        return;
                    }
                    position %= frames;
                }
                output[2 * i] += At(0) * (leftVolume += leftStep);
                output[2 * i + 1] += At(this.right) * (rightVolume += rightStep);
            }
            HasEnded = isStopping;
        }

        /// <summary>Between two samples, for other rates and pitches.</summary>
        float At(int channel)
        {
            var frame = (int)position;
            float from = sound.Samples[frame * sound.Channels + channel], to = sound.Samples[(frame + 1) % frames * sound.Channels + channel];
            return (from + (to - from) * (float)(position - frame)) / 32768;
        }
    }
}
