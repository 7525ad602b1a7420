namespace Quenvar.DeviceManagement;

/// <summary>Raises an event each time the machine becomes short of memory. The listeners are called on a worker thread.</summary>
public static class MemoryWatch
{
    static bool isShort;

    static MemoryWatch() => _ = new Sentinel();

    public static event Action? LowMemory;

    /// <summary>Asks all listeners to release memory.</summary>
    public static void Warn() => SafeInvoke.Invoke(() => LowMemory?.Invoke());

    static void CheckMemory()
    {
        var memory = GC.GetGCMemoryInfo();
        var wasShort = isShort;
        isShort = memory.MemoryLoadBytes >= memory.HighMemoryLoadThresholdBytes;
        if (isShort && !wasShort)
            ThreadPool.QueueUserWorkItem(_ => Warn());
    }

    /// <summary>Unreferenced on purpose: its finalizer runs after each full collection, checks the memory and registers again.</summary>
    sealed class Sentinel
    {
        ~Sentinel()
        {
            CheckMemory();
            GC.ReRegisterForFinalize(this);
        }
    }
}
