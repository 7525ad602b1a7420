namespace Quenvar.Utilities;

/// <summary>The player's folders. Most methods take the path of a file and mean the folder that holds it.</summary>
public static class DirectoryWrapper
{
    public static string GetAbsolutePath(string path) =>
        Path.IsPathRooted(path) ? path : Path.Combine(Session.Current.DataFolder, path);

    /// <summary>Creates the folder that holds the path, with its parents.</summary>
    public static void CreateDirectory(string path) => Directory.CreateDirectory(HolderOf(path));

    /// <summary>Whether the folder that holds the path exists; for "Cache/" that is the folder itself.</summary>
    public static bool IsExist(string path) => Directory.Exists(HolderOf(path));

    public static void DeleteDirectory(string path, bool recursive)
    {
        if (IsExist(path))
            Directory.Delete(GetAbsolutePath(path), recursive);
    }

    static string HolderOf(string path) => Path.GetDirectoryName(GetAbsolutePath(path)) ?? "/";
}
