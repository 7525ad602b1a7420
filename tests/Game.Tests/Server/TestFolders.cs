namespace Quenvar.Tests;

/// <summary>Data folders for servers, deleted together when the tests have ended.</summary>
static class TestFolders
{
    static readonly DirectoryInfo root = Directory.CreateTempSubdirectory("lirra-");

    static TestFolders() => AppDomain.CurrentDomain.ProcessExit += (_, _) => root.Delete(recursive: true);

    public static string Create() => root.CreateSubdirectory(Guid.NewGuid().ToString()).FullName;

    /// <summary>A copy of the game's content, for tests that add files to it. Windows lets only administrators make links.</summary>
    public static string CopyContent()
    {
        var copy = Create();
        foreach (var file in Directory.EnumerateFiles(ContentFiles.Folder, "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(copy, Path.GetRelativePath(ContentFiles.Folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
        return copy;
    }
}
