using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Figures;

namespace Quenvar.Lirra.Fighters;

/// <summary>
/// Makes the fighters, arenas and rendered pictures of a session from the game's content, with a cache on disk.
/// </summary>
public sealed class FighterStudio : Singleton<FighterStudio>
{
    const int MaxCached = 12;

    static readonly string look = ContentFiles.PathOf("look");

    readonly World world = World.Current;
    readonly Lazy<FigureBuilder> figures;
    readonly Lazy<MotionBook> motion = new(() => FighterMotion.Load(ContentFiles.Folder));
    readonly Lazy<Move[]> moves = new(() => Move.ReadAll());
    readonly Lazy<Wardrobe> wardrobe = new(() => new(look));
    readonly Lazy<EffectBook> effects = new(() => new(look));
    readonly Lazy<BoxBuilder> boxes = new(() => new(look));
    readonly Lazy<ArenaBuilder> arenas;
    readonly List<(Look Look, Quality Quality, Task<Figure> Figure)> cached = [];
    (string Name, QualityLevel Quality, Task<FightStage> Stage)? arena;

    public FighterStudio()
    {
        var cache = Path.Combine(Session.Current.CacheFolder, "Figures");
        figures = new(() => new(look, Path.Combine(cache, "bodies")));
        arenas = new(() => new(look, Figures, Motion, Path.Combine(cache, "arenas")));
        Pictures = new(world, figures, motion, BuildPlace, cache);
    }

    // All of these are safe on other threads, where their first use does not hold up a frame.
    public FigureBuilder Figures => figures.Value;
    public MotionBook Motion => motion.Value;
    public Move[] Moves => moves.Value;
    public Wardrobe Wardrobe => wardrobe.Value;
    public ArenaBuilder Arenas => arenas.Value;
    public BoxBuilder Boxes => boxes.Value;
    public EffectBook Effects => effects.Value;

    public FigurePictures Pictures { get; }
    public Quality Quality => world.Quality == QualityLevel.Low ? Quality.Low : Quality.High;

    /// <summary>Makes a fighter on another thread. The task is complete at once if the look was used recently.</summary>
    /// <param name="isCloseUp">Asks for the fine figure at every quality.</param>
    public Task<FighterModel> Make(Look look, bool isCloseUp = false)
    {
        var quality = isCloseUp ? Quality.High : Quality;
        var index = cached.FindIndex(one => one.Look == look && one.Quality == quality && !one.Figure.IsFaulted);
        var entry = index >= 0 ? cached[index] : (Look: look, Quality: quality, Figure: Build(look, quality));
        if (index >= 0)
            cached.RemoveAt(index);
        cached.Insert(0, entry);
        if (cached.Count > MaxCached)
            cached.RemoveAt(MaxCached);
        var figure = entry.Figure;
        return figure.IsCompletedSuccessfully ? Task.FromResult(Model(figure.Result))
            : figure.ContinueWith(made => Model(made.Result), TaskContinuationOptions.ExecuteSynchronously);

        FighterModel Model(Figure made) => new(made, Motion, look.Weapon == null ? "sword" : Figures.HoldOf(look.Weapon));
    }

    /// <summary>
    /// Makes the arena behind title and menus on another thread. The last one is cached: the menu takes it over from the title,
    /// and uses it again after a battle.
    /// </summary>
    public Task<FightStage> MakeArena(string name)
    {
        if (arena is not { } made || made.Name != name || made.Quality != world.Quality || made.Stage.IsFaulted)
            arena = made = (name, world.Quality, BuildArena(name));
        return made.Stage;
    }

    /// <summary>
    /// Builds an arena on another thread, for the caller alone. If it is the same as the menu's, both share their scenery.
    /// </summary>
    /// <param name="seed">Chooses the angle of a fight in it.</param>
    public Task<FightStage> BuildArena(string name, int seed = 0)
    {
        var (detail, quality) = (Quality, world.Quality);
        var scenery = arena is { Stage.IsCompletedSuccessfully: true } made && made.Name == name && made.Quality == quality
            ? made.Stage.Result.Arena : null;
        return world.Expect(Task.Run(() => new FightStage(scenery ?? Arenas.Build(name, detail), Effects, quality) { Seed = seed }));
    }

    /// <summary>An arena for a picture: from further away than in a fight, and with burning fires.</summary>
    /// <param name="person">Somebody who looks into the arena; null for nobody.</param>
    Stage BuildPlace(string scene, Look? person)
    {
        var arena = new FightStage(Arenas.Build(scene, Quality), Effects, QualityLevel.High);
        for (var i = 0; i < 90; i++)
            arena.Advance(1 / 30f);
        var camera = arena.Stage.Camera;
        camera.Position = new(0, 1.9f, 10.5f);
        camera.Target = new(0, 1.85f, 0);
        camera.FieldOfView = 37;
        arena.Stage.HasSharpScenery = person == null;
        if (person != null)
            arena.Stage.Models.Add(Stand(person));
        return arena.Stage;
    }

    /// <summary>A dark figure at the side of a place's picture.</summary>
    Model Stand(Look person)
    {
        var figure = new FigureModel(Figures.Build(person, Quality.High));
        var set = person.Weapon == null ? "sword" : Figures.HoldOf(person.Weapon);
        var body = new Body();
        Motion.Find(set, "IdleUI_m")!.Sample(0, out var pose);
        new Poser(figure.Figure.Skeleton).Solve(pose, Motion.Set(set), body);
        figure.Take(body);
        figure.Model.Place = Matrix4x4.CreateRotationY(1.2f) * Matrix4x4.CreateTranslation(-1.1f, 0, 5.6f);
        figure.Model.Brightness = .5f;
        return figure.Model;
    }

    /// <summary>Builds the fighter of <see cref="FighterCast"/> for a weapon set, optionally in other armour.</summary>
    public FighterModel Fighter(string set, Quality quality, Garment? armour = null)
    {
        var look = FighterCast.Find(set);
        if (armour != null)
            look = look.Wearing(armour) with { Weapon = look.Weapon! with { Rarity = armour.Rarity } };
        return new(Figures.Build(look, quality), Motion, set);
    }

    Task<Figure> Build(Look look, Quality quality) => world.Expect(Task.Run(() =>
    {
        // Loads the motion on this thread too, since the figure is animated next.
        _ = Motion;
        return Figures.Build(look, quality);
    }));
}
