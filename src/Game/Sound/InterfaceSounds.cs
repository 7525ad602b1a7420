namespace Quenvar.Lirra.Sound;

/// <summary>The sounds that dialogs and widgets ask for by name; whoever can play them listens.</summary>
public sealed class InterfaceSounds : Singleton<InterfaceSounds>
{
    public event Action<string>? Requested;

    /// <summary>A sound that goes on by itself is no longer wanted.</summary>
    public event Action<string>? Ended;

    public static void Play(string sound)
    {
        if (sound.Length > 0)
            Instance.Requested?.Invoke(sound);
    }

    /// <summary>Plays a sound while a routine waits. It ends with the wait, also when whoever waits is gone.</summary>
    public static IEnumerator During(string sound, object wait)
    {
        Play(sound);
        try
        {
            yield return wait;
        }
        finally
        {
            Stop(sound);
        }
    }

    public static void Stop(string sound)
    {
        if (sound.Length > 0)
            Instance.Ended?.Invoke(sound);
    }
}
