/*
 * Keeps one looping theme playing while screens change. Both PlayBGM overloads hand Play a key and
 * a start action, and Play does nothing if that key is already sounding. The fields theme and
 * playingID are set and cleared together, and Interrupt uses the key to restore the theme later.
 */
namespace Quenvar.Lirra.Sound;

/// <summary>The one theme of the menus. It only changes when a screen asks for another one.</summary>
public sealed class MainBGMPlayer : Singleton<MainBGMPlayer>
{
    object? theme;
    int playingID = SoundManager.NoPlay;

    public static bool IsPlaying() => SoundManager.Instance.GetSoundTypeIDByPlayID(Instance.playingID) != null;

    public static void PlayBGM(SoundIDs sound)
    {
        Check.That(sound.Category == SoundCategories.BGM, $"Invalid sound category : {sound}");
        Instance.Play(sound, () => SoundManager.Instance.Play(sound.Path, true));
    }

    public static void PlayBGM(SoundReference soundReference) =>
        Instance.Play(soundReference, () => SoundManager.Instance.Play(soundReference, true));

    public static void StopPlayingBGM(bool isFadeOut)
    {
        if (IsPlaying())
            SoundManager.Instance.Stop(Instance.playingID, isFadeOut, SoundFadeVolume.DefaultConfig.FadingTime);
        Instance.theme = null;
        Instance.playingID = SoundManager.NoPlay;
    }

    /// <summary>Stops the theme; the returned action plays it again.</summary>
    public static Action Interrupt()
    {
        // Read before the stop, which clears theme. If nothing was sounding this is null, and the
        // returned action does nothing.
        var stopped = IsPlaying() ? Instance.theme : null;
        StopPlayingBGM(isFadeOut: true);
        return () =>
        {
            if (stopped is SoundIDs sound)
                PlayBGM(sound);
            else if (stopped is SoundReference reference)
                PlayBGM(reference);
        };
    }

    void Play(object next, Func<int> start)
    {
        if (IsPlaying() && next.Equals(theme))
            return;
        // Must precede the two assignments, since stopping resets both fields.
        StopPlayingBGM(true);
        playingID = start();
        theme = next;
    }
}
