using Quenvar.Json;

namespace Quenvar.Analytics;

/// <summary>A back end that is a local file with one JSON line for each record. A full file replaces the previous ".old" one.</summary>
public sealed class LocalAnalytics
{
    const int MaxBytes = 1 << 20;

    readonly string path;
    List<object> pending = [];
    bool isHeld;

    /// <param name="example">
    /// A record like those that will follow. The serializer prepares itself with it on another thread, which would otherwise hold up the
    /// frame of the first record.
    /// </param>
    public LocalAnalytics(string fileName, object example)
    {
        path = DirectoryWrapper.GetAbsolutePath(fileName);
        Task.Run(() => JsonText.Write(example));
    }

    /// <summary>Unless records are held, the file is written and closed at once, so that a killed game has lost nothing.</summary>
    public void Record(object record)
    {
        pending.Add(record);
        if (!isHeld)
            Flush();
    }

    /// <summary>Keeps the records in memory until <see cref="Flush"/>.</summary>
    public void Hold() => isHeld = true;

    public void Flush()
    {
        var records = pending;
        pending = [];
        isHeld = false;
        if (records.Count == 0)
            return;
        try
        {
            if (new FileInfo(path) is { Exists: true, Length: > MaxBytes })
                File.Move(path, path + ".old", overwrite: true);
            File.AppendAllLines(path, records.Select(JsonText.Write));
        }
        catch (Exception failure) when (FileWrapper.IsDiskFault(failure))
        {
            EngineLog.Warning($"{records.Count} records are lost: {failure.Message}");
        }
    }
}
