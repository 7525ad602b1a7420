using System.Reflection;
using System.Runtime.CompilerServices;
using Quenvar.Tests;
using Xunit.v3;

[assembly: FailOnFaults]

namespace Quenvar.Tests;

/// <summary>
/// The errors and failed assertions that game and server log during a test; each of them fails it. Threads inherit the test's context, so
/// tests that run side by side see only their own.
/// </summary>
static class Faults
{
    static readonly ConditionalWeakTable<object, TestLog> logs = [];

    static TestLog? Current => TestContext.Current.Test is { } test ? logs.GetOrCreateValue(test) : null;

    /// <summary>This test provokes errors whose messages contain the text.</summary>
    public static void Expect(string text)
    {
        lock (logs)
            Current!.Expected.Add(text);
    }

    /// <summary>Fails with the faults that were logged since the last call.</summary>
    public static void AssertNone()
    {
        lock (logs)
        {
            if (Current is not { Faults.Count: > 0 } log)
                return;
            var report = string.Join("\n\n", log.Faults.Take(3));
            log.Faults.Clear();
            Assert.Fail($"The log has a fault. If the test provokes it, call Faults.Expect first.\n{report}");
        }
    }

    [ModuleInitializer]
    internal static void Listen() => EngineLog.MessageReceived += (message, stackTrace, type) =>
    {
        lock (logs)
            if (FaultLog.IsFault(type) && Current is { } log && !log.Expected.Exists(message.Contains))
                log.Faults.Add($"{type}: {message}\n{stackTrace}");
    };

    sealed class TestLog
    {
        public List<string> Expected { get; } = [];
        public List<string> Faults { get; } = [];
    }
}

/// <summary>Checks the log after every test of this assembly.</summary>
sealed class FailOnFaultsAttribute : BeforeAfterTestAttribute
{
    public override void After(MethodInfo methodUnderTest, IXunitTest test) => Faults.AssertNone();
}
