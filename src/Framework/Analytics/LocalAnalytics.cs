using Quenvar.Json;

namespace Quenvar.Analytics;

/// <summary>A back end that is a file of this machine, a line for each record; nothing leaves it. The file before the last is let go.</summary>
public sealed class LocalAnalytics(string fileName)
{
    const int MostBytes = 1 << 20;

    /// <summary>The file is closed again at once, so that a game that is killed has lost nothing.</summary>
    public void Record<T>(T record)
    {
        var path = DirectoryWrapper.GetAbsolutePath(fileName);
        if (new FileInfo(path) is { Exists: true, Length: > MostBytes })
            File.Move(path, path + ".old", overwrite: true);
        File.AppendAllLines(path, [JsonText.Write(record)]);
    }
}
