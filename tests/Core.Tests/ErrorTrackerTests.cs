/*
 * Checks how errors travel from the code that fails to the trackers, and how floods of them are
 * held back. The limiter runs on a clock set by hand, so no test time is spent waiting.
 * KeepingTracker stands at the end of the static manager and collects messages, while the crash
 * report tracker sends real HTTP requests to a listener on this machine.
 */
using System.Net;
using Quenvar.ErrorTracker;

namespace Quenvar.Tests;

public class ErrorTrackerTests
{
    [Fact]
    public void The_limiter_holds_back_floods_and_repetitions()
    {
        var time = new SetTime();
        var limiter = new LogLimiter(new() { MessageOverDurationLimit = 3, MessageOverDurationTime = 10, TimeBetweenDuplicate = 5 }, time);
        // All four calls fall in second 0, so the fourth exceeds the limit of 3. At second 11 the
        // span of 10 is over.
        Assert.Equal([true, true, true, false], Enumerable.Range(0, 4).Select(_ => limiter.CheckLimit()));
        time.Seconds = 11;
        Assert.True(limiter.CheckLimit());

        Assert.True(limiter.CheckDuplicate("again"));
        // Refused at seconds 11, 13 and so on to 29, though the first message is soon more than 5
        // seconds old: each refused repetition starts the wait anew. The loop ends at 31, and at
        // 37 the last attempt is 8 seconds back.
        for (; time.Seconds < 30; time.Seconds += 2)
            Assert.False(limiter.CheckDuplicate("again"));
        time.Seconds += 6;
        Assert.True(limiter.CheckDuplicate("again"));
    }

    [Fact]
    public void Errors_of_every_thread_reach_the_trackers_and_warnings_do_not()
    {
        var tracker = new KeepingTracker();
        ErrorTrackerManager.Initialize(new());
        ErrorTrackerManager.AddErrorTracker(tracker);
        // SafeInvoke has to catch each exception, or Parallel.For would raise them itself.
        Parallel.For(0, 100, i => SafeInvoke.Invoke(() => throw new FormatException($"failure {i}")));
        Assert.Equal(7, SafeInvoke.InvokeWithResult(null!, 7));
        EngineLog.Warning("failure? no");

        // The warning also contains the word, so a count of 101 would mean that it got through.
        Assert.Equal(100, tracker.Messages.Count(message => message.Contains("failure")));
    }

    [Fact]
    public async Task What_waits_at_the_end_is_still_sent()
    {
        using var service = Listen();
        List<string> received = [];
        var answering = Task.Run(async () =>
        {
            // Ends after 20 requests, one for each Log call. If one were lost, the await below
            // would not return.
            while (received.Count < 20)
            {
                var request = await service.GetContextAsync();
                received.Add(await new StreamReader(request.Request.InputStream).ReadToEndAsync());
                request.Response.Close();
            }
        }, TestContext.Current.CancellationToken);

        var tracker = new CrashReportErrorTracker(new(service.Prefixes.Single()), new());
        for (var i = 0; i < 20; i++)
            tracker.Log($"failure {i}", "here", EngineLogType.Exception);
        tracker.Flush(TimeSpan.FromSeconds(20));
        await answering;

        // The line break between message and stack trace arrives escaped, as a backslash and an n
        // in the JSON text.
        Assert.Contains("failure 19\\nhere", received[^1]);
        Assert.Contains("\"severity\":\"fatal\"", received[^1]);
        Assert.Contains("User not available", received[^1]);
    }

    /// <summary>A listener cannot ask the system for a free port, so it tries some.</summary>
    static HttpListener Listen()
    {
        // Each attempt takes a new listener and another random port. The twentieth failure no
        // longer matches the filter and reaches the test.
        for (var attempt = 1; ; attempt++)
        {
            var listener = new HttpListener();
            listener.Prefixes.Add($"http://localhost:{Random.Shared.Next(20000, 60000)}/");
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException) when (attempt < 20) { }
        }
    }

    sealed class KeepingTracker : ErrorTrackerBase
    {
        public System.Collections.Concurrent.ConcurrentBag<string> Messages { get; } = [];
        public override void Log(string message, string stackTrace, EngineLogType type) => Messages.Add(message);
    }

    sealed class SetTime : TimeProvider
    {
        public double Seconds { get; set; }
        public override long TimestampFrequency => 1000;
        /// <summary>
        /// At 1000 ticks a second, 11 seconds become 11000.
        /// </summary>
        public override long GetTimestamp() => (long)(Seconds * 1000);
    }
}
