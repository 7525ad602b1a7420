namespace Quenvar.DeviceManagement;

/// <summary>Tells once whenever the machine runs short of memory. The listeners are called on a worker thread.</summary>
public static class MemoryWatch
{
    static bool isShort;

    static MemoryWatch() => _ = new Sentinel();

    public static event Action? LowMemory;

    /// <summary>Warns everybody who can let go of something.</summary>
    public static void Warn() => SafeInvoke.Invoke(() => LowMemory?.Invoke());

    static void Look()
    {
        var memory = GC.GetGCMemoryInfo();
        var wasShort = isShort;
        isShort = memory.MemoryLoadBytes >= memory.HighMemoryLoadThresholdBytes;
        if (isShort && !wasShort)
            ThreadPool.QueueUserWorkItem(_ => Warn());
    }

    /// <summary>Nobody refers to it, so each full collection finds it, and it looks around and stays.</summary>
    sealed class Sentinel
    {
        ~Sentinel()
        {
            Look();
            GC.ReRegisterForFinalize(this);
        }
    }
}
