using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Fighters;
using Quenvar.Media;

namespace Quenvar.Lirra.Desktop;

/// <summary>Two armoured fighters who trade blows: what a picture of a fight costs, and how it looks.</summary>
[GalleryEntry("duel")]
sealed class DuelGallery : Component
{
    const float Pause = .35f;

    static readonly (string Set, string Move)[] Blows =
    [
        ("sword", "HeavyStrike"), ("swordAndShield", "ShieldBash"), ("sword", "Flurry"), ("swordAndShield", "Reversal"),
        ("sword", "Stab"), ("swordAndShield", "FrontKick"), ("sword", "LeapStrike"), ("swordAndShield", "LightingStrike"),
    ];

    readonly Dictionary<string, FighterModel> fighters = [];
    MotionBook motion = null!;
    Clip clip = null!;
    MoveTimes times = null!;
    FighterModel attacker = null!, other = null!;
    int blow = -1, hits;

    protected override void OnWake()
    {
        motion = FighterMotion.Load(ContentFiles.Folder);
        var builder = new FigureBuilder(Path.Combine(ContentFiles.Folder, "look"));
        var stage = new Stage { Background = new(0x3E, 0x3A, 0x54), HasVignette = true, Light = new() { FogDensity = .08f, FogStart = 7.5f } };
        var quality = World.Quality == QualityLevel.Low ? Quality.Low : Quality.High;
        foreach (var (set, figure) in new[] { "sword", "swordAndShield" }.AsParallel().Select(set => (set, builder.Build(FighterCast.Find(set), quality))))
            stage.Models.Add((fighters[set] = new(figure, motion, set)).Model);
        stage.Models.Add(new(ModelRole.Floor, new ModelPart(LightGallery.Ground())) { Wet = .5f });
        stage.Effects.Add(new Embers(Clock));
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(-.25f, .75f, 4.4f), new(0, 1.05f, 0), 34);
        World.Stage = stage;
        Begin();
    }

    void Begin()
    {
        blow = (blow + 1) % Blows.Length;
        hits = 0;
        var (set, move) = Blows[blow];
        (clip, times) = (motion.Find(set, move)!, motion.Times(set, move)!);
        attacker = fighters[set];
        other = fighters.Values.Single(fighter => fighter != attacker);
        attacker.Animator.Place(0);
        attacker.Animator.Play(move);
        other.Animator.Play("Idle", .2f);
    }

    protected override void OnFrame()
    {
        if (attacker.Animator.Time > clip.Length + Pause)
            Begin();
        var time = attacker.Animator.Time;
        if (hits < times.Hits.Count && time * 1000 >= times.Hits[hits])
            other.Animator.Play(hits++ % 2 == 0 ? "GetHit_Medium_Right" : "GetHit_Medium_Left");
        attacker.Animator.Travel = MotionCheck.Travelled(Math.Min(time, clip.Length), clip, times);
        var isLeft = attacker == fighters["sword"];
        attacker.Place((isLeft ? -1 : 1) * (times.Range / 2 + times.Step - attacker.Animator.Travel), !isLeft);
        other.Place((isLeft ? 1 : -1) * times.Range / 2, isLeft);
        foreach (var fighter in fighters.Values)
            fighter.Animator.Update(Clock.Delta);
    }

    /// <summary>Sparks that drift up through the air.</summary>
    sealed class Embers(Clock clock) : IStageEffect
    {
        readonly ImageData glow = Glow();

        public EffectLayer Layer => EffectLayer.Air;

        public void Draw(EffectBatch batch)
        {
            for (var i = 0; i < 70; i++)
            {
                var way = (float)(i * .618 + clock.Time * (.05 + .1 * (i % 7 / 7.0))) % 1;
                var at = new Vector3(i * 37 % 110 / 10f - 5.5f + .2f * MathF.Sin(i + way * 9), way * 4.2f, i * 53 % 75 / 10f - 5);
                batch.Sprite(glow, at, new(.05f), new(1, .6f, .25f, .9f * MathF.Sin(way * MathF.PI)), EffectBlend.Add);
            }
        }

        static ImageData Glow()
        {
            var image = new ImageData(64, 64);
            for (var i = 0; i < 64 * 64; i++)
            {
                var way = Vector2.Distance(new(i % 64 + .5f, i / 64 + .5f), new(32)) / 32;
                image.Pixels.AsSpan(i * 4, 4).Fill((byte)(255 * MathF.Pow(Math.Max(0, 1 - way), 2.4f)));
            }
            return image;
        }
    }
}
