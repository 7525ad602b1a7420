namespace Quenvar.Tests;

/// <summary>Data folders for servers, deleted together when the tests have ended.</summary>
static class TestFolders
{
    static readonly DirectoryInfo root = Directory.CreateTempSubdirectory("lirra-");

    static TestFolders() => AppDomain.CurrentDomain.ProcessExit += (_, _) => root.Delete(recursive: true);

    public static string Create() => root.CreateSubdirectory(Guid.NewGuid().ToString()).FullName;
}
