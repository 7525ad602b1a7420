namespace Quenvar.Numerics;

/// <summary>The seeded generator behind every draw of a fight: 32 bits at a time, period 2^19937 - 1.</summary>
public sealed class MersenneTwister
{
    const int Size = 624;
    const int Middle = 397;

    readonly uint[] state = new uint[Size];
    int next = Size;

    public MersenneTwister(int seed)
    {
        state[0] = (uint)seed;
        for (var i = 1; i < Size; i++)
            state[i] = unchecked(1812433253u * (state[i - 1] ^ (state[i - 1] >> 30)) + (uint)i);
    }

    /// <summary>How many numbers were drawn; part of a fight's state.</summary>
    public long Drawn { get; private set; }

    public uint Next()
    {
        if (next == Size)
            Renew();
        Drawn++;
        var value = state[next++];
        value ^= value >> 11;
        value ^= (value << 7) & 0x9D2C5680u;
        value ^= (value << 15) & 0xEFC60000u;
        return value ^ (value >> 18);
    }

    void Renew()
    {
        for (var i = 0; i < Size; i++)
        {
            var mixed = (state[i] & 0x80000000u) | (state[(i + 1) % Size] & 0x7FFFFFFFu);
            state[i] = state[(i + Middle) % Size] ^ (mixed >> 1) ^ ((mixed & 1) == 0 ? 0 : 0x9908B0DFu);
        }
        next = 0;
    }
}
