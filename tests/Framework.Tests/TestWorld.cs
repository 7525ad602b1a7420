using Quenvar.Engine;

namespace Quenvar.Tests;

/// <summary>A world of its own on this thread, with an empty data folder; collects what is reported meanwhile.</summary>
sealed class TestWorld : IDisposable
{
    public string Folder { get; } = Directory.CreateTempSubdirectory("lirra-").FullName;
    readonly Session session;
    readonly Session.Scope scope;

    public TestWorld()
    {
        session = new() { DataFolder = Folder };
        scope = session.Enter();
        World = new(session);
    }

    public World World { get; }
    public ThreadReports Reports { get; } = new();

    /// <summary>Frames of a tenth of a second.</summary>
    public void Run(float seconds)
    {
        for (var i = 0; i < MathF.Round(seconds * 10); i++)
            World.RunFrame(0.1f);
    }

    public void Dispose()
    {
        Reports.Dispose();
        World.Dispose();
        session.Dispose();
        scope.Dispose();
        Directory.Delete(Folder, true);
    }
}
