using System.Net.Http.Json;
using System.Threading.Channels;
using Quenvar.Json;

namespace Quenvar.ErrorTracker;

/// <summary>Posts reports to the crash-report service, one after the other on a thread of its own.</summary>
public sealed class CrashReportErrorTracker : ErrorTrackerBase
{
    readonly Channel<object> queue = Channel.CreateUnbounded<object>(new() { SingleReader = true });
    readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(10) };
    readonly Uri address;
    readonly ErrorTrackerUser user;
    readonly Task sending;

    public CrashReportErrorTracker(Uri address, ErrorTrackerUser user)
    {
        this.address = address;
        this.user = user;
        sending = Task.Run(SendAll);
    }

    public override void Log(string message, string stackTrace, EngineLogType type) => queue.Writer.TryWrite(new
    {
        text = $"{message}\n{stackTrace}",
        severity = type switch
        {
            EngineLogType.Exception => "fatal",
            EngineLogType.Error => "error",
            EngineLogType.Assert => "warning",
            _ => "info",
        },
        time = DateTime.UtcNow,
        user = new { id = user.UserID ?? "User not available", gameVersion = user.GameVersion },
        build = new { number = user.BuildNumber, commit = user.CommitHash },
        device = new { platform = user.Platform, family = user.DeviceFamily, model = user.DeviceModel, system = user.OperatingSystem },
        extra = user.Extra.ToArray().ToDictionary(),
    });

    /// <summary>Takes no more reports and waits until the last one is sent, at most for the timeout.</summary>
    public void Flush(TimeSpan timeout)
    {
        queue.Writer.TryComplete();
        sending.Wait(timeout);
    }

    async Task SendAll()
    {
        await foreach (var report in queue.Reader.ReadAllAsync())
        {
            try
            {
                using var reply = await client.PostAsJsonAsync(address, report, JsonText.Options);
                reply.EnsureSuccessStatusCode();
            }
            catch (Exception exception)
            {
                // The next report may still succeed. Only a warning, because an error would be reported in turn.
                EngineLog.Warning($"An error report was not sent: {exception.Message}");
            }
        }
    }
}
