using System.Collections.Concurrent;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>
/// All sounds of the game. They are rendered from their recipes at the first start, and then loaded from disk. Effects stay in
/// memory; music is kept only by those who play it. Thread-safe.
/// </summary>
public sealed class SoundBank : IDisposable
{
    /// <summary>The prefix of the names of music.</summary>
    public const string Music = "music:";

    readonly EffectBook effects;
    readonly MusicBook music;
    readonly EffectMaker effectMaker;
    readonly MusicMaker musicMaker;
    readonly string? folder;
    readonly CancellationTokenSource closing = new();
    readonly Lock writing = new();
    readonly ConcurrentDictionary<(string Name, int Variant), Lazy<Task<SoundData>>> sounds = [];

    /// <param name="cacheFolder">The disk cache for finished sounds; null renders each of them again.</param>
    public SoundBank(string soundFolder, string? cacheFolder = null)
    {
        effects = RecipeFile.Read<EffectBook>(soundFolder, "effects.json");
        music = RecipeFile.Read<MusicBook>(soundFolder, "music.json");
        effectMaker = new(effects);
        musicMaker = new(music);
        if (cacheFolder == null)
            return;
        folder = Path.Combine(cacheFolder, FigureCache.VersionOf(soundFolder)[..16]);
        RemoveOthers(cacheFolder);
    }

    public IEnumerable<string> Effects => effects.Effects.Keys;
    public IEnumerable<string> Pieces => music.Pieces.Keys.Select(piece => Music + piece);

    public bool Has(string name) => Find(name) != null || FindPiece(name) != null;

    /// <summary>The description of a sound from its recipe.</summary>
    public string Describe(string name) => Find(name)?.Is ?? FindPiece(name)?.Is ?? "";
    public bool IsLoop(string name) => Find(name) is { Loop: > 0 } || FindPiece(name) is { Loop: true };

    /// <summary>The recipe of an effect or its alias; null if there is none.</summary>
    public EffectRecipe? Find(string effect) => effects.Effects.GetValueOrDefault(effects.Aliases.GetValueOrDefault(effect, effect));
    MusicPiece? FindPiece(string name) =>
        name.StartsWith(Music, StringComparison.Ordinal) ? music.Pieces.GetValueOrDefault(name[Music.Length..]) : null;
    public EffectGroup GroupOf(EffectRecipe recipe) => effects.Groups[recipe.Group];

    /// <summary>Loads or renders a sound. Does not wait for sounds that are being prepared.</summary>
    public Task<SoundData> Get(string name, int variant = 0)
    {
        var key = (Name: effects.Aliases.GetValueOrDefault(name, name), Variant: variant);
        return sounds.GetOrAdd(key, _ => new(() => Start(key.Name, key.Variant))).Value;
    }

    /// <summary>Starts a thread of its own, because rendering would block the thread pool for long.</summary>
    Task<SoundData> Start(string name, int variant) =>
        Task.Factory.StartNew(() => LoadOrMake(name, variant), closing.Token, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    /// <summary>
    /// Renders all sounds that are not on disk yet, in order. One after the other, because the game is running meanwhile, and a piece
    /// of music takes a hundred megabytes while it is rendered.
    /// </summary>
    /// <param name="withRest">Continues with all other effects and pieces, but not with variations of a piece, which are large.</param>
    public Task Prepare(IEnumerable<string> first, bool withRest = true)
    {
        var rest = withRest ? Effects.Concat(Pieces.Where(piece => FindPiece(piece)!.Varies == null)) : [];
        var order = first.Concat(rest).Distinct()
            .SelectMany(name => Enumerable.Range(0, Find(name)?.Variants ?? 1).Select(variant => (name, variant)));
        return GetAll(order.Where(sound => !IsKept(sound.name, sound.variant)));
    }

    /// <summary>Loads all effects into memory.</summary>
    public Task LoadEffects() =>
        GetAll(Effects.SelectMany(name => Enumerable.Range(0, Find(name)!.Variants).Select(variant => (name, variant))));

    async Task GetAll(IEnumerable<(string Name, int Variant)> order)
    {
        try
        {
            foreach (var (name, variant) in order)
                await Get(name, variant).ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            // The game ends; the rest is rendered next time.
        }
    }

    /// <summary>Stops further work. Nothing is written to disk after this returns.</summary>
    public void Dispose()
    {
        lock (writing)
            closing.Cancel();
    }

    SoundData LoadOrMake(string name, int variant)
    {
        var isMusic = name.StartsWith(Music, StringComparison.Ordinal);
        try
        {
            if (Load(name, variant) is { } kept)
                return kept;
            var made = isMusic ? MakeMusic(name[Music.Length..]) : StereoMix.Pack(effectMaker.Make(name, variant));
            Save(name, variant, made);
            return made;
        }
        finally
        {
            if (isMusic)
                sounds.TryRemove((name, variant), out _);
        }
    }

    /// <summary>Renders one piece at a time, because each takes a hundred megabytes.</summary>
    SoundData MakeMusic(string piece)
    {
        lock (musicMaker)
            return musicMaker.Make(piece);
    }

    bool IsKept(string name, int variant) => folder != null && File.Exists(PathOf(name, variant));

    string PathOf(string name, int variant) => Path.Combine(folder!, $"{name.Replace(':', '-')}-{variant}.wav");

    SoundData? Load(string name, int variant)
    {
        try
        {
            return IsKept(name, variant) ? WaveFile.Read(PathOf(name, variant)) : null;
        }
        catch (Exception error) when (FileWrapper.IsDiskFault(error))
        {
            return null;
        }
    }

    void Save(string name, int variant, SoundData sound)
    {
        if (folder == null)
            return;
        try
        {
            lock (writing)
                if (!closing.IsCancellationRequested)
                    FileWrapper.Save(PathOf(name, variant), WaveFile.Write(sound));
        }
        catch (Exception error) when (FileWrapper.IsDiskFault(error))
        {
            EngineLog.Warning($"A sound could not be kept: {error.Message}");
        }
    }

    /// <summary>Removes sounds of older recipes, unless another build that shares the cache has just rendered them.</summary>
    void RemoveOthers(string cacheFolder)
    {
        if (!Directory.Exists(cacheFolder))
            return;
        var recent = DateTime.UtcNow.AddHours(-1);
        foreach (var other in Directory.GetDirectories(cacheFolder)
            .Where(other => other != folder && Directory.GetLastWriteTimeUtc(other) < recent))
            try
            {
                Directory.Delete(other, true);
            }
            catch (Exception error) when (FileWrapper.IsDiskFault(error))
            {
                EngineLog.Warning($"Old sounds could not be removed: {error.Message}");
            }
    }
}
