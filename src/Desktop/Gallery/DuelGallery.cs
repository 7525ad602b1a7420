using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Json;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Figures;
using Quenvar.Media;

namespace Quenvar.Lirra.Desktop;

/// <summary>Two armoured fighters who trade blows: what a picture of a fight costs, and how it looks.</summary>
[GalleryEntry("duel")]
sealed class DuelGallery : Component
{
    static readonly Look Left = Armoured("male", "plate", new()
    {
        Cloth = "B42C2C", Cloth2 = "5E1626", Trousers = "54404A", Accent = "FF7A30", Set = "868EA2",
    });
    static readonly Look Right = Armoured("female", "lacquer", new()
    {
        Cloth = "1F6F86", Cloth2 = "173A5C", Trousers = "3C3A4E", Accent = "18A0A8", Set = "E6DCC8",
    });

    (Model Model, FighterAnimator Animator)[] fighters = [];
    string[] moves = [];

    protected override void OnWake()
    {
        var folder = ContentFiles.PathOf("look");
        var builder = new FigureBuilder(folder);
        var stage = new Stage { Background = new(0x3E, 0x3A, 0x54), HasVignette = true, Light = new() { FogDensity = .08f, FogStart = 7.5f } };
        var motion = FighterMotion.Load(folder, JsonText.Read<Move[]>(ContentFiles.ReadText("data/moves.json"))!);
        var set = motion.Sets.First().Name;
        moves = [.. motion.Clips(set).Select(clip => clip.Name)];
        var quality = World.Quality == QualityLevel.Low ? Quality.Low : Quality.High;
        fighters = [.. new[] { Left, Right }.AsParallel().AsOrdered().Select((look, i) =>
        {
            var figure = builder.Build(look, quality);
            var place = i == 0 ? Matrix4x4.CreateTranslation(-.95f, 0, 0) : Matrix4x4.CreateScale(-1, 1, 1) * Matrix4x4.CreateTranslation(.95f, 0, 0);
            var model = new FigureModel(figure).Model;
            model.Place = place;
            return (model, new FighterAnimator(motion, set, figure.Skeleton));
        })];
        foreach (var (model, animator) in fighters)
        {
            model.Bones = animator.Body.Skin;
            stage.Models.Add(model);
        }
        stage.Models.Add(new(ModelRole.Floor, new ModelPart(LightGallery.Ground())) { Wet = .5f });
        stage.Effects.Add(new Embers(Clock));
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(-.25f, .75f, 4.4f), new(0, 1.05f, 0), 34);
        World.Stage = stage;
    }

    protected override void OnFrame()
    {
        for (var i = 0; i < fighters.Length; i++)
        {
            // They take turns.
            var beat = (int)(Clock.Time / .9 + i * .5);
            var animator = fighters[i].Animator;
            var move = moves[beat * 7 % moves.Length];
            if (animator.State != move)
                animator.Play(move);
            animator.Advance(Clock.Delta);
        }
    }

    static Look Armoured(string figure, string set, Palette colors)
    {
        var garment = new Garment(set, 2) { Colors = colors };
        return new() { Body = figure, Helmet = garment, Arms = garment, Waist = garment, Hips = garment, Feet = garment, Cape = garment, Weapon = new("sword", 2) };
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
