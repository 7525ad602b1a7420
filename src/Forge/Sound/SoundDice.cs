namespace Quenvar.Forge;

/// <summary>Random numbers for sounds: the same seed gives the same sound on every machine.</summary>
sealed class SoundDice
{
    readonly uint seed;
    uint state;

    public SoundDice(uint seed)
    {
        this.seed = seed;
        state = Mix(seed) is var mixed and not 0 ? mixed : 1;
    }

    public SoundDice(string name) : this((uint)name.GetStableHash()) { }

    /// <summary>A random number from 0 to 1.</summary>
    public float U()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (float)(state / 4294967296.0);
    }

    /// <summary>A random number from -1 to 1.</summary>
    public float N() => 2 * U() - 1;

    public SoundDice Child(int index) => new(Mix(seed + 0x9e3779b9 * (uint)(index + 1)));

    /// <summary>A random number for a name, independent of earlier draws.</summary>
    public float For(string name) => new SoundDice(seed ^ (uint)name.GetStableHash()).U();

    static uint Mix(uint x)
    {
        x ^= x >> 16;
        x *= 0x7feb352d;
        x ^= x >> 15;
        x *= 0x846ca68b;
        return x ^ x >> 16;
    }
}
