namespace Quenvar.Lirra.Sound;

/// <summary>Passes on the sounds that dialogs and widgets request by name.</summary>
public sealed class InterfaceSounds : Singleton<InterfaceSounds>
{
    public event Action<string>? Requested;

    /// <summary>Raised when a sound that loops or is long must stop.</summary>
    public event Action<string>? Ended;

    public static void Play(string sound)
    {
        if (sound.Length > 0)
            Instance.Requested?.Invoke(sound);
    }

    /// <summary>Plays a sound while a routine waits. It ends with the wait, also when the routine is stopped.</summary>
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
