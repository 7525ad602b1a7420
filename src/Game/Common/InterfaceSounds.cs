namespace Quenvar.Lirra.Common;

/// <summary>The sounds that dialogs and widgets ask for by name; whoever can play them listens.</summary>
public sealed class InterfaceSounds : Singleton<InterfaceSounds>
{
    public event Action<string>? Requested;

    public static void Play(string sound)
    {
        if (sound.Length > 0)
            Instance.Requested?.Invoke(sound);
    }
}
