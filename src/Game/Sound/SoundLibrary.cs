using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Framework;
using Quenvar.Json;
using Quenvar.Lirra.Common;

namespace Quenvar.Lirra.Sound;

/// <summary>Holds the game's sounds ready: what the catalogue names becomes something to play.</summary>
public sealed class SoundLibrary : Singleton<SoundLibrary>
{
    readonly SoundBank bank = new(ContentFiles.PathOf("sound"), Path.Combine(Session.Current.DataFolder, "Sounds"));
    readonly Dictionary<string, SoundClip> clips = [];
    readonly Dictionary<(SoundIDs, string), SoundReference> references = [];
    readonly Dictionary<string, int> requested = [];
    readonly Dictionary<string, SoundIDs> byPath = SoundIDs.Members!.ToDictionary(sound => sound.Path);

    internal SoundSettings Settings { get; } = JsonText.Read<SoundSettings>(ContentFiles.ReadText("sound/settings.json"))!;

    /// <summary>Every effect and piece by the name of its recipe.</summary>
    public IEnumerable<string> Clips => bank.Effects.Concat(bank.Pieces);

    /// <summary>The group of an effect, or that of all music.</summary>
    public string GroupOf(string clip) => bank.Find(clip)?.Group ?? "music";

    /// <summary>What a sound stands for.</summary>
    public string Describe(string clip) => bank.Describe(clip);
    public bool IsLoop(string clip) => bank.IsLoop(clip);

    /// <summary>Makes the world of this session sound. At the first start all sounds are made meanwhile, those of the menus first.</summary>
    public void Open()
    {
        World.Current.Assets.Register(path => byPath.GetValueOrDefault(path) is { } sound ? Get(sound, sound.Clip) : null,
            _ => new SoundReference { SoundTypeID = SoundTypeID.UIEffect });
        SoundManager.Instance.Init(Settings.Config);
        InterfaceSounds.Instance.Requested += PlayRequested;
        InterfaceSounds.Instance.Ended += StopRequested;
        var menu = SoundIDs.Members!.Where(sound => sound.Category == SoundCategories.UI).Select(sound => sound.Clip).Where(bank.Has);
        _ = bank.Prepare(menu.Prepend(SoundIDs.MainTheme.Clip));
    }

    void PlayRequested(string value)
    {
        if (SoundIDs.FromString(value) is { } sound)
            requested[value] = SoundManager.Instance.Play(sound.Path, IsLoop(sound.Clip));
    }

    void StopRequested(string value)
    {
        if (requested.Remove(value, out var playID) && SoundManager.Instance.GetSoundTypeIDByPlayID(playID) != null)
            SoundManager.Instance.Stop(playID);
    }

    /// <summary>Takes all effects into memory, 23 MB of them, so that none is late in a fight.</summary>
    public void Preload() => _ = bank.LoadEffects();

    /// <summary>A sound of the catalogue with the clip that its gaps lead to; the empty one is silence.</summary>
    internal SoundReference Get(SoundIDs sound, string clip)
    {
        if (references.TryGetValue((sound, clip), out var known))
            return known;
        var recipe = bank.Find(clip);
        var types = Settings.Types;
        var type = types.GetValueOrDefault(sound.Category.ToString()) ?? types.GetValueOrDefault(sound.Clip) ?? types.GetValueOrDefault(recipe?.Group ?? "") ?? SoundTypeID.BattleEffect;
        return references[(sound, clip)] = new()
        {
            Clip = clip.Length == 0 ? null : GetClip(clip),
            SoundTypeID = type,
            Is3D = type != SoundTypeID.UIEffect && type != SoundTypeID.Music && type != SoundTypeID.Ambience,
            VolumeMultiplier = sound.VolumeMultiplier,
            Rise = recipe?.Rise ?? 0,
        };
    }

    /// <summary>One clip for each recipe, whoever plays it: so its variants take turns.</summary>
    public SoundClip GetClip(string name)
    {
        if (clips.TryGetValue(name, out var known))
            return known;
        Check.That(bank.Has(name), $"There is no sound \"{name}\"");
        var recipe = bank.Find(name);
        var group = recipe == null ? null : bank.GroupOf(recipe);
        return clips[name] = new(recipe?.Variants ?? 1, variant => bank.Get(name, variant))
        {
            PitchSpread = group?.Pitch ?? 0,
            Role = group is { Presses: true } ? MixRole.Presses : bank.IsLoop(name) && recipe == null ? MixRole.Yields : MixRole.Plain,
        };
    }

    public override void Clear()
    {
        bank.Dispose();
        base.Clear();
    }
}
