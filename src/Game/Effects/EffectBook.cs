using Quenvar.Forge;
using Quenvar.Media;

namespace Quenvar.Lirra.Effects;

/// <summary>Every effect by name, with its pictures, from "effects.json" and the folder "fx". Safe to build on any thread.</summary>
public sealed class EffectBook
{
    const int DissolveSteps = 8;

    readonly Dictionary<string, ImageData> pictures;
    readonly Dictionary<string, EffectRecord> effects;

    public EffectBook(string lookFolder)
    {
        var file = RecipeFile.Read<EffectFile>(lookFolder, "effects.json");
        pictures = SoftPictures.Names.AsParallel().ToDictionary(name => name, SoftPictures.Paint);
        Digits = [.. Enumerable.Range(0, 10).AsParallel().AsOrdered().Select(file.Number.Paint)];
        DigitShape = file.Number;
        Trail = file.Trail;
        ContactShadow = file.ContactShadow;
        Air = file.Air;
        FX = file.FX with { Auras = Read<AuraState>("auras"), States = Read<AnimationEffectEvent[]>("moves", "executions") };
        var written = file.Effects.Concat(Read<EffectRecord>("particles")).ToDictionary();
        var dissolving = new Dictionary<string, ImageData[]>();
        effects = written.ToDictionary(effect => effect.Key, effect => Complete(effect.Value));

        Dictionary<string, T> Read<T>(params string[] names) =>
            names.SelectMany(name => RecipeFile.Read<Dictionary<string, T>>(Path.Combine(lookFolder, "fx"), name + ".json")).ToDictionary();

        EffectRecord Complete(EffectRecord effect)
        {
            var particles = ParticlesOf(effect);
            var length = particles.Max(particle => particle.Begin.Y + particle.Life.Y);
            return effect with { Particles = particles, Length = length, TailPicture = Picture("beam") };
        }

        ParticleRecord[] ParticlesOf(EffectRecord effect)
        {
            foreach (var particle in effect.Particles)
            {
                particle.Picture = Picture(particle.Texture);
                if (particle.Dissolves)
                    particle.Dissolving = dissolving[particle.Texture] = dissolving.GetValueOrDefault(particle.Texture)
                        ?? [.. Enumerable.Range(0, DissolveSteps)
                            .Select(step => SoftPictures.Dissolve(particle.Picture, step / (DissolveSteps - 1f)))];
            }
            return effect.Like == null ? effect.Particles : [.. ParticlesOf(written[effect.Like]), .. effect.Particles];
        }
    }

    public IEnumerable<string> Names => effects.Keys;
    public IReadOnlyList<ImageData> Digits { get; }
    public DigitPainter DigitShape { get; }
    public TrailRecord Trail { get; }
    public ContactDisc[] ContactShadow { get; }
    public AirRecord Air { get; }
    public FXData FX { get; }

    public ImageData Picture(string name) => pictures[name];

    /// <summary>Null for an unknown name, which is reported.</summary>
    public EffectRecord? Find(string name) =>
        Check.That(effects.ContainsKey(name), $"There is no effect \"{name}\"") ? effects[name] : null;

    /// <summary>Describes each effect and aura that is named but not defined.</summary>
    public IEnumerable<string> Missing =>
    [
        .. from name in FX.Named where !effects.ContainsKey(name) select $"There is no effect \"{name}\"",
        .. from name in FX.NamedAuras where !FX.Auras.ContainsKey(name) select $"There is no aura \"{name}\"",
        .. from type in StatusEffectType.Members! where FX.FindAura(type) == null select $"The status {type.Value} has no aura",
    ];

    sealed record EffectFile(TrailRecord Trail, ContactDisc[] ContactShadow, AirRecord Air, DigitPainter Number, FXData FX,
        Dictionary<string, EffectRecord> Effects);
}

/// <summary>The trail of a fast blade: bands on top of each other, each with its length in seconds.</summary>
/// <param name="From">Where on the blade it begins, 0 at the root.</param>
/// <param name="Speed">Metres per second at which the trail of the tip appears, and at which it has its full strength.</param>
public sealed record TrailRecord(float From, Vector2 Speed, TrailBand[] Bands);
public sealed record TrailBand(string Texture, float Seconds, Vector3 Color, float Alpha, bool Covers = false);

/// <summary>A dark disc under a joint; it fades as the joint rises.</summary>
public sealed record ContactDisc(Bone Joint, float Radius, float Alpha, float Fade);

/// <summary>Light in the air of an arena.</summary>
public sealed record AirRecord(Vector2 SunSize, float SunAlpha, float ShaftAlpha, int Lights, float LightAlpha);
