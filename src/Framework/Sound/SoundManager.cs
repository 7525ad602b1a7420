using System.Collections;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>
/// Plays the game's sounds and knows each of them by a number until it has ended. It keeps every type within its limit.
/// </summary>
public sealed class SoundManager : Singleton<SoundManager>
{
    /// <summary>The number of a play that never began. 0 is that of the first one.</summary>
    public const int NoPlay = int.MinValue;

    readonly Dictionary<SoundGroupID, AudioBus> buses = [];
    readonly Dictionary<SoundGroupID, SoundGroup> groups = [];
    readonly Dictionary<SoundTypeID, (SoundType Type, SoundGroup Group)> types = [];

    // The oldest first.
    readonly List<Sound> playing = [];
    AudioSourcePool? flat;
    int nextPlayID;

    /// <summary>Raised once for every play, however it ended.</summary>
    public event Action<int>? SoundEnded;
    public event Action? VolumeChanged;

    public void Init(SoundConfig config)
    {
        groups.Clear();
        types.Clear();
        buses.Clear();
        foreach (var group in config.Groups)
        {
            groups[group.GroupID] = group;
            foreach (var type in group.Types)
                types[type.TypeID] = (type, group);
        }
    }

    /// <summary>Plays a sound without a position; returns its number, or <see cref="NoPlay"/>.</summary>
    public int Play(SoundReference sound, bool isLoop = false, float volumeMultiplier = 1) =>
        Start(() => sound, isLoop, null, volumeMultiplier);

    public int Play(string soundPath, bool isLoop = false, float volumeMultiplier = 1) =>
        Start(() => World.Current.Assets.TryLoad<SoundReference>(soundPath), isLoop, null, volumeMultiplier);

    /// <summary>Plays a sound at the position of a source.</summary>
    public int PlayAt(SoundReference sound, bool isLoop, SoundSource source, float volumeMultiplier = 1) =>
        Start(() => sound, isLoop, source, volumeMultiplier);

    int Start(Func<SoundReference?> find, bool isLoop, SoundSource? source, float volumeMultiplier) => SafeInvoke.InvokeWithResult(() =>
    {
        if (find() is not { } sound || GetSoundType(sound.SoundTypeID) is not { } type || !MakeRoom(type))
            return NoPlay;
        var pool = source?.Pool ?? (flat ??= CreatePool());
        var play = new Sound(nextPlayID++, type.TypeID, pool.Take(End), pool);
        playing.Add(play);
        var audio = play.Audio;
        audio.Sound = sound.Clip;
        audio.Loop = isLoop;
        audio.Bus = BusOf(types[type.TypeID].Group.GroupID);
        audio.Volume = sound.VolumeMultiplier * volumeMultiplier;
        audio.Pitch = sound.Pitch * type.GetRandomPitch();
        audio.Intensity = 0;
        audio.SpatialBlend = source == null ? 0 : 1;
        audio.MinDistance = source == null ? 1 : source.Distance;
        audio.Play();
        return play.ID;
    }, NoPlay);

    bool MakeRoom(SoundType type)
    {
        var others = playing.FindAll(play => play.Type == type.TypeID);
        if (others.Count < type.MaxClips)
            return true;
        if (type.MaxClipMode == MaxClipMode.DontPlay)
            return false;
        (type.MaxClipMode == MaxClipMode.StopLatest ? others[^1] : others[0]).Audio.Stop();
        return true;
    }

    public void Stop(int playID, bool isFadeOut = false, float fadingTime = 0)
    {
        if (Find(playID) is not { } play)
            Check.That(false, $"Stopping sound is not playing, playID: {playID}");
        else if (isFadeOut)
            FadeVolume(playID, 0, fadingTime, play.Audio.Stop);
        else
            play.Audio.Stop();
    }

    public void Stop(SoundTypeID typeID, bool isFadeOut = false, float fadingTime = 0)
    {
        foreach (var play in playing.FindAll(play => play.Type == typeID))
            Stop(play.ID, isFadeOut, fadingTime);
    }

    public void Stop(SoundGroupID groupID, bool isFadeOut = false, float fadingTime = 0)
    {
        foreach (var type in GetSoundGroup(groupID)?.Types ?? [])
            Stop(type.TypeID, isFadeOut, fadingTime);
    }

    public void StopAll()
    {
        foreach (var play in playing.ToArray())
            play.Audio.Stop();
    }

    /// <summary>Moves the volume of one play to a target; a running fade ends where it is.</summary>
    public void FadeVolume(int playID, float volumeMultiplier, float time, Action? callback = null)
    {
        if (!Check.That(Find(playID) != null, "Trying to set volume for playID which is not playing should not happen."))
            return;
        var play = Find(playID)!;
        play.Fade?.Stop();
        var first = play.Audio.Volume;
        play.Fade = play.Audio.StartRoutine(Fade(time, part => play.Audio.Volume = float.Lerp(first, volumeMultiplier, part), callback));
    }

    /// <summary>Fades the further channels of a sound in or out, such as the intense layer of music.</summary>
    public void FadeIntensity(int playID, float intensity, float time)
    {
        if (Find(playID) is not { } play)
            return;
        play.IntensityFade?.Stop();
        var first = play.Audio.Intensity;
        play.IntensityFade = play.Audio.StartRoutine(Fade(time, part => play.Audio.Intensity = float.Lerp(first, intensity, part)));
    }

    static IEnumerator Fade(float time, Action<float> change, Action? callback = null)
    {
        for (var elapsed = 0f; elapsed < time; elapsed += World.Current.Clock.Delta)
        {
            change(elapsed / time);
            yield return null;
        }
        change(1);
        yield return null;
        callback?.Invoke();
    }

    public void SetVolume(SoundGroupID groupID, float volume)
    {
        if (GetVolume(groupID) == volume)
            return;
        BusOf(groupID).Volume = volume;
        VolumeChanged?.Invoke();
    }

    public float GetVolume(SoundGroupID groupID) => BusOf(groupID).Volume;
    public float GetVolume(SoundTypeID typeID) => GetSoundGroupID(typeID) is { } groupID ? GetVolume(groupID) : 1;

    /// <summary>The audio bus of a group. Films use it too.</summary>
    public AudioBus BusOf(SoundGroupID groupID) =>
        buses.TryGetValue(groupID, out var bus) ? bus : buses[groupID] = new();

    public SoundGroup? GetSoundGroup(SoundGroupID groupID) =>
        Check.That(groups.TryGetValue(groupID, out var group), $"SoundGroup not included in config: {groupID.Value}") ? group : null;

    public SoundGroup? GetSoundGroup(SoundTypeID typeID) => Find(typeID)?.Group;
    public SoundType? GetSoundType(SoundTypeID typeID) => Find(typeID)?.Type;
    public SoundGroupID? GetSoundGroupID(SoundTypeID typeID) => GetSoundGroup(typeID)?.GroupID;

    /// <summary>The type of a play that has not ended; none for any other number.</summary>
    public SoundTypeID? GetSoundTypeIDByPlayID(int playID) => Find(playID)?.Type;

    public override void Clear()
    {
        StopAll();
        flat?.Owner.Destroy();
        base.Clear();
    }

    (SoundType Type, SoundGroup Group)? Find(SoundTypeID typeID) =>
        Check.That(types.TryGetValue(typeID, out var found), $"SoundType not included in config: {typeID.Value}") ? found : null;

    Sound? Find(int playID) => playing.Find(play => play.ID == playID);

    static AudioSourcePool CreatePool()
    {
        var owner = World.Current.Create(nameof(SoundManager));
        owner.KeepOnLoad();
        return new(owner);
    }

    void End(AudioSource audio)
    {
        var play = playing.Find(play => play.Audio == audio)!;
        playing.Remove(play);
        play.Fade?.Stop();
        play.IntensityFade?.Stop();
        play.Pool.Return(audio);
        SoundEnded?.Invoke(play.ID);
    }

    sealed record Sound(int ID, SoundTypeID Type, AudioSource Audio, AudioSourcePool Pool)
    {
        public Routine? Fade { get; set; }
        public Routine? IntensityFade { get; set; }
    }
}
