using Quenvar.Forge;

namespace Quenvar.Lirra.Sound;

/// <summary>Provides the sounds of the catalogue as clips that can be played.</summary>
public sealed class SoundLibrary : Singleton<SoundLibrary>
{
    readonly Task<SoundBank> reading;
    readonly Dictionary<string, SoundClip> clips = [];
    readonly Dictionary<(SoundIDs, string), SoundReference> references = [];
    readonly Dictionary<string, int> requested = [];
    readonly Lazy<Dictionary<string, SoundIDs>> byPath = new(() => SoundIDs.Members!.ToDictionary(sound => sound.Path));
    bool isOpen;

    /// <summary>Reads recipes and catalogue on another thread: the first screen is built meanwhile.</summary>
    public SoundLibrary()
    {
        var cache = Path.Combine(Session.Current.CacheFolder, "Sounds");
        reading = Task.Run(() =>
        {
            _ = byPath.Value;
            return new SoundBank(ContentFiles.PathOf("sound"), cache);
        });
    }

    /// <summary>Without an audio device no sound is prepared ahead of its use.</summary>
    static bool HasAudioDevice => World.Current.AudioDevice != null;

    SoundBank Bank => reading.GetAwaiter().GetResult();

    /// <summary>Every effect and piece by the name of its recipe.</summary>
    public IEnumerable<string> Clips => Bank.Effects.Concat(Bank.Pieces);

    /// <summary>The group of an effect, or that of all music.</summary>
    public string GroupOf(string clip) => Bank.Find(clip)?.Group ?? "music";

    /// <summary>What a sound stands for.</summary>
    public string Describe(string clip) => Bank.Describe(clip);
    public bool IsLoop(string clip) => Bank.IsLoop(clip);

    /// <summary>Reads the data that all sessions share on another thread. Call it early, while the window still opens.</summary>
    public static void ReadAhead() => Task.Run(() =>
    {
        _ = SoundSettings.Current;
        _ = SoundIDs.Members;
    });

    /// <summary>
    /// Connects the sounds to the session's world. The first start also renders most of them in the background, menus first. Music of the
    /// story, of bosses and of other arenas is rendered when it is first needed.
    /// </summary>
    public void Open()
    {
        if (isOpen)
            return;
        isOpen = true;
        World.Current.Assets.Register(path => byPath.Value.GetValueOrDefault(path) is { } sound ? Get(sound) : null,
            _ => new SoundReference { SoundTypeID = SoundTypeID.UIEffect });
        SoundManager.Instance.Init(SoundSettings.Current.Config);
        InterfaceSounds.Instance.Requested += PlayRequested;
        InterfaceSounds.Instance.Ended += StopRequested;
        if (HasAudioDevice)
            _ = MakeClips();
    }

    async Task MakeClips()
    {
        var bank = await reading.ConfigureAwait(false);
        var menu = SoundIDs.Members!.Where(sound => sound.Category == SoundCategories.UI).Select(sound => sound.Clip).Where(bank.Has);
        await bank.Prepare([SoundIDs.MainTheme.Clip, .. menu, SoundBank.Music + "battle", .. bank.Effects,
            SoundIDs.Overtime.Clip, SoundIDs.BattleResultVictory.Clip, SoundIDs.BattleResultDefeat.Clip]).ConfigureAwait(false);
    }

    /// <summary>
    /// A loop or a piece of music that still plays continues: two numbers may count at once, and two screens in a row show the outcome of a
    /// battle.
    /// </summary>
    void PlayRequested(string value)
    {
        if (SoundIDs.FromString(value) is not { } sound)
            return;
        var isLoop = IsLoop(sound.Clip);
        if (!((isLoop || IsMusic(sound)) && requested.TryGetValue(value, out var last) && IsPlaying(last)))
            requested[value] = SoundManager.Instance.Play(sound.Path, isLoop);
    }

    void StopRequested(string value)
    {
        if (requested.Remove(value, out var playID) && IsPlaying(playID))
            SoundManager.Instance.Stop(playID, IsMusic(SoundIDs.FromString(value)!), SoundFadeVolume.BattleConfig.FadingTime);
    }

    static bool IsMusic(SoundIDs sound) => sound.Clip.StartsWith(SoundBank.Music, StringComparison.Ordinal);
    static bool IsPlaying(int playID) => SoundManager.Instance.GetSoundTypeIDByPlayID(playID) != null;

    /// <summary>Renders the arena's music if it is not on disk yet, and loads the sounds of fighters into memory, 13 MB of them.</summary>
    public void Preload(string music)
    {
        if (!HasAudioDevice)
            return;
        _ = Bank.Prepare([music]);
        _ = Bank.LoadFighters();
    }

    /// <summary>A sound outside a fight, such as a film's: without a fighter the weapon is a sword.</summary>
    internal SoundReference Get(SoundIDs sound) => Get(sound, sound.Clip.Replace("{weapon}", "sword"));

    /// <summary>A sound of the catalogue with the clip for its filled placeholders; an empty one is silence.</summary>
    internal SoundReference Get(SoundIDs sound, string clip)
    {
        if (references.TryGetValue((sound, clip), out var known))
            return known;
        var recipe = Bank.Find(clip);
        var types = SoundSettings.Current.Types;
        var type = types.GetValueOrDefault(sound.Category.ToString()) ?? types.GetValueOrDefault(sound.Clip)
            ?? types.GetValueOrDefault(recipe?.Group ?? "") ?? SoundTypeID.BattleEffect;
        return references[(sound, clip)] = new()
        {
            Clip = clip.Length == 0 ? null : GetClip(clip),
            SoundTypeID = type,
            Is3D = type != SoundTypeID.UIEffect && type != SoundTypeID.Music && type != SoundTypeID.Ambience,
            VolumeMultiplier = sound.VolumeMultiplier,
            Pitch = sound.Pitch,
        };
    }

    /// <summary>All users of a recipe share one clip, so that its variants take turns.</summary>
    public SoundClip GetClip(string name)
    {
        if (clips.TryGetValue(name, out var known))
            return known;
        Check.That(Bank.Has(name), $"There is no sound \"{name}\"");
        var recipe = Bank.Find(name);
        var group = recipe == null ? null : Bank.GroupOf(recipe);
        return clips[name] = new(recipe?.Variants ?? 1, variant => Bank.Get(name, variant))
        {
            PitchSpread = group?.Pitch ?? 0,
            Role = group is { Presses: true } ? MixRole.Presses : Bank.IsLoop(name) && recipe == null ? MixRole.Yields : MixRole.Plain,
        };
    }

    public override void Clear()
    {
        Bank.Dispose();
        base.Clear();
    }
}
