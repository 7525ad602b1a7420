using Quenvar.Engine;
using Quenvar.Log;
using Quenvar.Utilities;

namespace Quenvar.Tests;

/// <summary>A world of its own on this thread, with an empty data folder; collects what is reported meanwhile.</summary>
sealed class TestWorld : IDisposable
{
    public string Folder { get; } = Directory.CreateTempSubdirectory("lirra-").FullName;
    readonly Session session;
    readonly Session.Scope scope;
    readonly int thread = Environment.CurrentManagedThreadId;

    public TestWorld()
    {
        session = new() { DataFolder = Folder };
        scope = session.Enter();
        World = new(session);
        EngineLog.MessageReceived += Keep;
    }

    public World World { get; }
    public List<string> Reports { get; } = [];

    /// <summary>Frames of a tenth of a second.</summary>
    public void Run(float seconds)
    {
        for (var i = 0; i < MathF.Round(seconds * 10); i++)
            World.RunFrame(0.1f);
    }

    void Keep(string message, string stackTrace, EngineLogType type)
    {
        if (type != EngineLogType.Log && Environment.CurrentManagedThreadId == thread)
            Reports.Add(message);
    }

    public void Dispose()
    {
        EngineLog.MessageReceived -= Keep;
        World.Dispose();
        session.Dispose();
        scope.Dispose();
        Directory.Delete(Folder, true);
    }
}
