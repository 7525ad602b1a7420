using Quenvar.Log;
using Quenvar.Utilities;

namespace Quenvar.Tests;

/// <summary>A session of its own with an empty data folder, current on the test's thread; collects what this thread reports.</summary>
sealed class TestSession : IDisposable
{
    readonly Session session;
    readonly Session.Scope scope;
    readonly int thread = Environment.CurrentManagedThreadId;

    public TestSession()
    {
        session = new() { DataFolder = Folder };
        scope = session.Enter();
        EngineLog.MessageReceived += Keep;
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("lirra-").FullName;
    public List<string> Reports { get; } = [];

    void Keep(string message, string stackTrace, EngineLogType type)
    {
        if (type != EngineLogType.Log && Environment.CurrentManagedThreadId == thread)
            Reports.Add(message);
    }

    public void Dispose()
    {
        EngineLog.MessageReceived -= Keep;
        session.Dispose();
        scope.Dispose();
        Directory.Delete(Folder, true);
    }
}
