using System.Collections.Concurrent;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>
/// All sounds of the game. They are rendered from their recipes when they are first needed, and then loaded from disk. Short ones stay
/// in memory; long ones, such as music, are read from disk while they play. Thread-safe.
/// </summary>
public sealed class SoundBank : IDisposable
{
    /// <summary>The prefix of the names of music.</summary>
    public const string Music = "music:";

    /// <summary>How long music that the disk refused stays silent before another request renders it again.</summary>
    static readonly TimeSpan retryDelay = TimeSpan.FromMinutes(1);

    /// <summary>Longer sounds are read from the disk while they play.</summary>
    const double MaxSecondsInMemory = 3;

    static readonly SoundData silence = new(Synth.Rate, 1, []);

    readonly EffectBook effects;
    readonly MusicBook music;
    readonly EffectMaker effectMaker;
    readonly MusicMaker musicMaker;
    readonly string? folder;
    readonly CancellationTokenSource closing = new();
    readonly Lock writing = new();
    readonly SemaphoreSlim turn = new(1);
    readonly ConcurrentDictionary<(string Name, int Variant), Lazy<Task<ISound>>> sounds = [];

    /// <param name="cacheFolder">The disk cache for finished sounds. Without it there is no music, and effects are rendered again.</param>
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
        IsMusic(name) ? music.Pieces.GetValueOrDefault(name[Music.Length..]) : null;
    public EffectGroup GroupOf(EffectRecipe recipe) => effects.Groups[recipe.Group];

    /// <summary>Loads or renders a sound. Does not wait for sounds that are being prepared.</summary>
    public Task<ISound> Get(string name, int variant = 0)
    {
        var key = (Name: effects.Aliases.GetValueOrDefault(name, name), Variant: variant);
        return sounds.GetOrAdd(key, _ => new(() => Start(key.Name, key.Variant))).Value;
    }

    /// <summary>Starts a thread of its own, because rendering would block the thread pool for long.</summary>
    Task<ISound> Start(string name, int variant) =>
        Task.Factory.StartNew(() => LoadOrMake(name, variant), closing.Token, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    /// <summary>Renders those of the sounds that are not on disk yet. They do not stay in memory.</summary>
    public Task Prepare(IEnumerable<string> names) =>
        GetAll(names.SelectMany(WithVariants).Where(sound => !IsKept(sound.Name, sound.Variant)), staysInMemory: false);

    /// <summary>Loads the sounds of fighters into memory. Those of menus and arenas may start a moment late.</summary>
    public Task LoadFighters() =>
        GetAll(Effects.Where(name => !SoundCheck.MenuGroups.Append("around").Contains(Find(name)!.Group)).SelectMany(WithVariants),
            staysInMemory: true);

    IEnumerable<(string Name, int Variant)> WithVariants(string name) =>
        Enumerable.Range(0, Find(name)?.Variants ?? 1).Select(variant => (name, variant));

    /// <summary>Gets one sound after the other, also when several callers wait, because the game is running meanwhile.</summary>
    async Task GetAll(IEnumerable<(string Name, int Variant)> order, bool staysInMemory)
    {
        try
        {
            foreach (var sound in order)
            {
                await turn.WaitAsync(closing.Token).ConfigureAwait(false);
                try
                {
                    await Get(sound.Name, sound.Variant).ConfigureAwait(false);
                }
                finally
                {
                    turn.Release();
                }
                if (!staysInMemory && IsKept(sound.Name, sound.Variant))
                    sounds.TryRemove(sound, out _);
            }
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

    ISound LoadOrMake(string name, int variant)
    {
        if (Load(name, variant) is { } kept)
            return kept;
        if (IsMusic(name))
        {
            TryKeep(() => MakeMusic(name));
            if (Load(name, variant) is { } rendered)
                return rendered;
            _ = Task.Delay(retryDelay).ContinueWith(_ => sounds.TryRemove((name, variant), out var _), TaskScheduler.Default);
            return silence;
        }
        var made = effectMaker.Make(name, variant).Pack();
        TryKeep(() => Save(name, variant, file => WaveFile.Write(file, made)));
        return made;
    }

    /// <summary>Renders one piece at a time, because each uses several processors.</summary>
    void MakeMusic(string name)
    {
        lock (musicMaker)
        {
            using var piece = CreatePiece(name);
            musicMaker.Render(name[Music.Length..], piece);
            Save(name, 0, piece.Write);
        }
    }

    RenderedPiece CreatePiece(string name)
    {
        lock (writing)
        {
            closing.Token.ThrowIfCancellationRequested();
            Directory.CreateDirectory(folder!);
            return new($"{PathOf(name, 0)}.{Guid.NewGuid():N}.tmp", FindPiece(name)!.Loud);
        }
    }

    static bool IsMusic(string name) => name.StartsWith(Music, StringComparison.Ordinal);

    bool IsKept(string name, int variant) => folder != null && File.Exists(PathOf(name, variant));

    string PathOf(string name, int variant) => Path.Combine(folder!, $"{name.Replace(':', '-')}-{variant}.wav");

    ISound? Load(string name, int variant)
    {
        try
        {
            if (!IsKept(name, variant))
                return null;
            var path = PathOf(name, variant);
            return WaveFile.Find(path) is { Seconds: > MaxSecondsInMemory } file ? file : WaveFile.Read(path);
        }
        catch (Exception error) when (FileWrapper.IsDiskFault(error))
        {
            return null;
        }
    }

    void TryKeep(Action save)
    {
        if (folder == null)
            return;
        try
        {
            save();
        }
        catch (Exception error) when (FileWrapper.IsDiskFault(error))
        {
            EngineLog.Warning($"A sound could not be kept: {error.Message}");
        }
    }

    void Save(string name, int variant, Action<Stream> write)
    {
        lock (writing)
            if (!closing.IsCancellationRequested)
                FileWrapper.Save(PathOf(name, variant), write);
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
