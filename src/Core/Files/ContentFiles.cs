namespace Quenvar.Utilities;

/// <summary>Authored files that ship with the program, addressed from the content folder.</summary>
public static class ContentFiles
{
    public static string Folder { get; } = Path.Combine(AppContext.BaseDirectory, "content");

    public static string PathOf(string name) => Path.Combine(Folder, name);
    public static bool IsExist(string name) => File.Exists(PathOf(name));
    public static string ReadText(string name) => File.ReadAllText(PathOf(name));

    /// <summary>The lines of a text file without the empty ones.</summary>
    public static string[] ReadLines(string name) => ReadText(name).ReadLines();
}
