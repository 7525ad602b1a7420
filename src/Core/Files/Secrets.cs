using System.Security.Cryptography;

namespace Quenvar.Utilities;

/// <summary>
/// Passwords and keys of one installation, a file for each, which only its owner may read.
/// A missing one is made at random, so none ships with the program; a game and its own server share the folder.
/// </summary>
public sealed class Secrets(string folder)
{
    public string Get(string name)
    {
        var path = Path.Combine(folder, name);
        if (!File.Exists(path))
            Create(path);
        return File.ReadAllText(path).Trim();
    }

    void Create(string path)
    {
        Directory.CreateDirectory(folder);
        var unfinished = $"{path}.{Guid.NewGuid():N}.tmp";
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(unfinished, options))
        {
            file.Write(System.Text.Encoding.ASCII.GetBytes(Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32))));
            file.Flush(flushToDisk: true);
        }
        try
        {
            File.Move(unfinished, path, overwrite: false);
        }
        catch (IOException) when (File.Exists(path))
        {
            // Another process was first: its secret counts.
            File.Delete(unfinished);
        }
    }
}
