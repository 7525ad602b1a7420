using System.IO.Compression;
using Quenvar.Collections;
using Quenvar.Forge;
using Quenvar.Media;

namespace Quenvar.Lirra.Figures;

/// <summary>
/// Pictures of cards, equipment and fighters, rendered from the models of the fight. Each is made when it is first requested, in
/// that order and at most one per frame, and cached on disk. Only the frame of its world may call it.
/// </summary>
public sealed class FigurePictures
{
    const int CardWidth = 600, CardHeight = 840, MaxSide = 560, PlaceWidth = 1280, PlaceHeight = 720;

    /// <summary>Pictures that stay in memory although nobody shows them.</summary>
    const int MaxRecent = 6;

    /// <summary>More than the game shows, so that only pictures of older versions are deleted.</summary>
    const int MaxFiles = 2000;

    readonly World world;
    readonly Lazy<WorkCache> files;
    readonly Lazy<FigureBuilder> builder;
    readonly Lazy<CardStage> cards;
    readonly Func<string, Look?, Stage> buildPlace;
    readonly Dictionary<string, WeakReference<ImageData>?> pictures = [];
    readonly RingBuffer<ImageData> recent = new(MaxRecent);
    Task last = Task.CompletedTask;

    public FigurePictures(
        World world, Lazy<FigureBuilder> builder, Lazy<MotionBook> motion, Func<string, Look?, Stage> buildPlace, string cacheFolder)
    {
        this.world = world;
        this.builder = builder;
        this.buildPlace = buildPlace;
        files = new(() => new(
            Path.Combine(cacheFolder, "pictures"), builder.Value.Version + typeof(FigurePictures).Module.ModuleVersionId, MaxFiles));
        cards = new(() => new(ContentFiles.PathOf("look"), builder.Value, motion.Value));
    }

    /// <summary>Raised when a requested picture has been made.</summary>
    public event Action? Ready;

    /// <summary>The width and height of pictures of people.</summary>
    int Side => world.Quality == QualityLevel.Low ? MaxSide * 2 / 3 : MaxSide;

    /// <summary>The width and height of pictures of equipment, which is shown smaller and in long lists.</summary>
    int ItemSide => world.Quality == QualityLevel.Low ? MaxSide * 2 / 5 : MaxSide;

    /// <summary>The fighter on a card, in the metal of its rarity; null until it is made.</summary>
    public ImageData? Card(string action, string weaponClass, string kind, string rarity)
    {
        // There are many of them, and "Low" is for small windows and little memory.
        var part = world.Quality == QualityLevel.Low ? 2 : 1;
        return Find($"card {action} {weaponClass} {kind} {rarity}", CardWidth / part, CardHeight / part,
            () => cards.Value.Build(action, weaponClass, kind, rarity));
    }

    /// <summary>A piece of armour for "helmet", "arms", "waist", "hips" or "feet".</summary>
    public ImageData? Armour(string slot, Garment garment) =>
        Find($"{slot} {garment}", ItemSide, ItemSide, () => ItemStage.Build(builder.Value.BuildItem(slot, garment), slot));

    public ImageData? Weapon(WeaponLook weapon) =>
        Find($"{weapon}", ItemSide, ItemSide, () => ItemStage.Build(builder.Value.BuildItem(weapon), builder.Value.HoldOf(weapon)));

    /// <summary>Head and shoulders of a fighter.</summary>
    public ImageData? Portrait(Look look) => Find($"{look}", Side, Side, () => cards.Value.Portrait(look));

    /// <summary>A fighter from head to foot, with his weapon.</summary>
    public ImageData? Whole(Look look) => Find($"whole {look}", Side, Side, () => cards.Value.Whole(look));

    /// <summary>A fighter in the middle of an emote.</summary>
    public ImageData? Moving(Look look, string clip) => Find($"{clip} {look}", Side, Side, () => cards.Value.Moving(look, clip));

    /// <summary>The arena of a battle scene, empty or with somebody who looks into it.</summary>
    public ImageData? Place(string scene, Look? person = null)
    {
        // Taking the picture holds up one frame, longest on the machines that play on "Low".
        var (width, height) = world.Quality == QualityLevel.Low ? (PlaceWidth * 3 / 4, PlaceHeight * 3 / 4) : (PlaceWidth, PlaceHeight);
        return Find($"place {scene} {width} {person}", width, height, () => buildPlace(scene, person));
    }

    ImageData? Find(string name, int width, int height, Func<Stage> build)
    {
        if (pictures.TryGetValue(name, out var kept) && (kept == null || kept.TryGetTarget(out _)))
            return kept != null && kept.TryGetTarget(out var picture) ? picture : null;
        pictures[name] = null;
        // One after the other: what the screen asked for first shows first.
        last = world.Expect(last.ContinueWith(_ => Make(name, width, height, build), TaskScheduler.Default).Unwrap());
        return null;
    }

    async Task Make(string name, int width, int height, Func<Stage> build)
    {
        try
        {
            if (files.Value.Load(name, file => Read(file, width, height)) is { } kept)
            {
                world.Post(() => Take(name, kept));
                return;
            }
            // The scene of each picture takes several megabytes, so only one waits for the window while another is being built.
            while (world.Photos.Count > 0)
                await Task.Delay(10).ConfigureAwait(false);
            var stage = build();
            world.Post(() => world.Photos.Enqueue(new(stage, width, height, image =>
            {
                Take(name, image);
                _ = Task.Run(() => files.Value.Save(name, file => Write(file, image)));
            })));
        }
        catch (Exception error)
        {
            EngineLog.Exception(error);
        }
    }

    void Take(string name, ImageData image)
    {
        pictures[name] = new(image);
        recent.Add(image);
        Ready?.Invoke();
    }

    static void Write(BinaryWriter file, ImageData image)
    {
        using var pixels = new GZipStream(file.BaseStream, CompressionLevel.Optimal, leaveOpen: true);
        pixels.Write(image.Pixels);
    }

    /// <summary>Returns null for a picture of another size, which was made for another quality.</summary>
    static ImageData? Read(BinaryReader file, int width, int height)
    {
        var image = new ImageData(width, height);
        using var pixels = new GZipStream(file.BaseStream, CompressionMode.Decompress);
        return pixels.ReadAtLeast(image.Pixels, image.Pixels.Length, throwOnEndOfStream: false) == image.Pixels.Length
            && pixels.ReadByte() < 0 ? image : null;
    }
}
