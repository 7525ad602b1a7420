namespace Quenvar.Lirra.Battle;

/// <summary>A seeded random generator. It throws when it is used without a seed.</summary>
public sealed class Randomize
{
    MersenneTwister? random;
    int? seed;

    MersenneTwister Random => random ?? throw new InvalidOperationException("Please set seed in RandomizeManager first");

    /// <summary>How many numbers were drawn since the seed was set.</summary>
    public long Drawn => random?.Drawn ?? 0;

    public void SetSeed(int value)
    {
        seed = value;
        random = new(value);
    }

    public int GetSeed()
    {
        Check.That(seed.HasValue, "Seed doesn't have value!");
        return seed!.Value;
    }

    /// <summary>0 to 2^31 - 1.</summary>
    public int Next() => (int)(Random.Next() >> 1);

    /// <summary>The upper bound is never drawn.</summary>
    public int Next(int min, int max)
    {
        if (min > max)
            (min, max) = (max, min);
        return min + Next() % (max - min);
    }

    /// <summary>0 to 1, both included.</summary>
    public FP NextFP() => (FP)Next() / int.MaxValue;

    public FP Next(FP min, FP max) => min + (max - min) * NextFP();
}
