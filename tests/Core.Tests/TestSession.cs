namespace Quenvar.Tests;

/// <summary>A session of its own with an empty data folder, current on the test's thread; collects what this thread reports.</summary>
sealed class TestSession : IDisposable
{
    readonly Session session;
    readonly Session.Scope scope;

    public TestSession()
    {
        session = new() { DataFolder = Folder };
        scope = session.Enter();
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("lirra-").FullName;
    public ThreadReports Reports { get; } = new();

    public void Dispose()
    {
        Reports.Dispose();
        session.Dispose();
        scope.Dispose();
        Directory.Delete(Folder, true);
    }
}
