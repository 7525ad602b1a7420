using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Analytics;

/// <summary>Writes events into a file of this machine, a line for each; nothing leaves it. The file before the last is let go.</summary>
public sealed class LocalAnalytics(Func<DateTime> now) : IAnalytics, IDisposable
{
    const int MostBytes = 1 << 20;

    static string Path => DirectoryWrapper.GetAbsolutePath("analytics.jsonl");

    readonly StreamWriter file = Open();
    string userID = "";

    public void SetUser(string userID) => this.userID = userID;

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object> eventData) =>
        file.WriteLine(JsonSerializer.Serialize(new { time = now(), user = userID, name = eventName, data = eventData }, JsonText.Options));

    public void Dispose() => file.Dispose();

    static StreamWriter Open()
    {
        if (File.Exists(Path) && new FileInfo(Path).Length > MostBytes)
            File.Move(Path, Path + ".old", overwrite: true);
        return new(Path, append: true);
    }
}
