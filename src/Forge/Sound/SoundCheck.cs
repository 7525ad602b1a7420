/*
 * Renders the effects of a sound folder, measures them against their recipes and returns the
 * deviations as lines of text; an empty list means that nothing was off. `Findings` makes and
 * judges the effects in parallel, then compares them in pairs, and at last lets `JudgeMusic` write
 * out the pieces as notes, without rendering their sound. `Describe` gives the same kind of
 * figures for one finished sound, so that a recipe can be tuned towards what `Judge` expects.
 */
namespace Quenvar.Forge;

/// <summary>Renders every effect and writes the notes of every piece, and reports those that do not measure as their recipes say.</summary>
public static class SoundCheck
{
    /// <summary>
    /// The loudness error is a difference in LU; the other two are factors for `IsOff`.
    /// </summary>
    const float LoudnessError = .7f, LengthError = 1.25f, CentroidError = 1.3f;

    /// <summary>The groups of sounds in menus. They are not compared with those of a fight, because the two never play together.</summary>
    internal static readonly string[] MenuGroups = ["touch", "notice", "reward", "jingle"];

    public static IReadOnlyList<string> Findings(string soundFolder)
    {
        var effects = RecipeFile.Read<EffectBook>(soundFolder, "effects.json");
        var maker = new EffectMaker(effects);
        // `AsOrdered` keeps the findings in the order of the effects, whichever thread finishes
        // first.
        var made = effects.Effects.AsParallel().AsOrdered()
            .Select(effect =>
            {
                var variants = Enumerable.Range(0, effect.Value.Variants).Select(variant => maker.Make(effect.Key, variant)).ToArray();
                // `Judge` is lazy: `ToArray` makes it measure here, within the parallel work.
                var findings = Judge(effects, effect.Key, effect.Value, variants).ToArray();
                // Only the first variant stands for the effect in comparisons, so a recipe needs
                // at least one.
                return (Findings: findings, effect.Key, effect.Value.Group, Heard: new Likeness(variants[0]));
            }).ToArray();
        // Skipping up to and including the effect itself compares a pair once: four effects give
        // at most six pairs.
        var alike = from pair in made.Index()
                    from other in made.Skip(pair.Index + 1)
                    where MenuGroups.Contains(pair.Item.Group) == MenuGroups.Contains(other.Group)
                    let apart = pair.Item.Heard.To(other.Heard)
                    where apart < Likeness.TooAlike
                    select FormattableString.Invariant($"sounds {pair.Item.Key} and {other.Key} are too alike: {apart:0.00}");
        return [.. made.SelectMany(effect => effect.Findings), .. alike, .. JudgeMusic(soundFolder)];
    }

    /// <summary>The measured figures of a sound, for tuning its recipe.</summary>
    public static string Describe(Media.SoundData sound)
    {
        var mix = StereoMix.Unpack(sound);
        var (length, centroid) = (Spectrum.Length(mix), Spectrum.Centroid(mix));
        return FormattableString.Invariant($"{sound.Seconds:0.00} s, heard for {length:0.00} s around {centroid:0} Hz, ")
            + FormattableString.Invariant($"{Loudness.Loudest(mix):0.0} LU at its loudest, true peak {Loudness.TruePeak(mix):0.0} dB");
    }

    static IEnumerable<string> Judge(EffectBook effects, string name, EffectRecipe recipe, StereoMix[] variants)
    {
        // The trim shifts the target of the group: -20 LU with a trim of 2 accepts -18.7 to -17.3.
        var target = effects.Groups[recipe.Group].Loud + recipe.Trim;
        foreach (var (variant, mix) in variants.Index())
        {
            if (Loudness.Loudest(mix) is var loudness && Math.Abs(loudness - target) > LoudnessError)
                yield return $"sound {name}#{variant} has {loudness:0.0} LU, not {target:0.0}";
            if (Loudness.TruePeak(mix) is var peak && peak > -1)
                yield return $"sound {name}#{variant} peaks at {peak:0.0} dB";
            // Hits on cloth may start softly.
            if (name.StartsWith("hit-", StringComparison.Ordinal) && !name.StartsWith("hit-cloth", StringComparison.Ordinal)
                && effects.Measures.ContainsKey(name)
                && Attack(mix) is var attack && attack > .004f)
                yield return $"sound {name}#{variant} takes {attack * 1000:0} ms to strike";
        }
        // Effects without expected measures are judged by loudness and peak alone.
        if (!effects.Measures.TryGetValue(name, out var expected))
            yield break;
        // Length and centroid are averaged, so a single variant may stray if the others make up
        // for it.
        var (length, centroid) = (variants.Average(Spectrum.Length), variants.Average(Spectrum.Centroid));
        if (IsOff(length, expected[0], LengthError))
            yield return $"sound {name} is heard for {length:0.00} s, not {expected[0]}";
        if (IsOff(centroid, expected[1], CentroidError))
            yield return $"sound {name} lies around {centroid:0} Hz, not {expected[1]}";
    }

    /// <summary>
    /// The bounds are ratios: with a factor of 1.25, an expected 1 s allows 0.8 to 1.25 s.
    /// </summary>
    static bool IsOff(float value, float expected, float factor) => value > expected * factor || value < expected / factor;

    /// <summary>Seconds until a sound reaches nine tenths of its peak.</summary>
    static float Attack(StereoMix mix)
    {
        var high = mix.Peak * .9f;
        return (float)Array.FindIndex(mix.Left, value => Math.Abs(value) >= high) / Synth.Rate;
    }

    static IEnumerable<string> JudgeMusic(string soundFolder)
    {
        var music = RecipeFile.Read<MusicBook>(soundFolder, "music.json");
        foreach (var (name, piece) in music.Pieces)
        {
            // Collected here and reported after the `try`, because C# allows no `yield return` in
            // a `try` block with a `catch`. A later problem replaces an earlier one, so a piece
            // gives at most one finding.
            var problem = "";
            try
            {
                // A piece with `Themes` borrows the sections of the piece named there, but keeps
                // its own form, key and meter. `Score` throws when the form names an unknown
                // section or the beats of a tune's bar do not add up to the meter.
                var score = new Score(piece, piece.Themes == null ? piece.Sections : music.Pieces[piece.Themes].Sections);
                var arranger = new Arranger(score, piece.Meter);
                foreach (var (partName, part) in piece.Parts)
                    if (!music.Instruments.ContainsKey(part.Plays ?? partName))
                        problem = $"nobody can play {part.Plays ?? partName}";
                    else if (!arranger.Write(partName, part).Any())
                        problem = $"{partName} never plays";
            }
            catch (Exception error) when (error is FormatException or KeyNotFoundException)
            {
                problem = error.Message;
            }
            if (problem.Length > 0)
                yield return $"music {name}: {problem}";
        }
    }
}
