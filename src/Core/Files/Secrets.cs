using System.Security.Cryptography;

namespace Quenvar.Utilities;

/// <summary>
/// Passwords and keys of one installation, a file for each in a folder that only its owner may enter.
/// A missing one is made at random, so none ships with the program; a game and its own server share the folder.
/// </summary>
public sealed class Secrets(string folder)
{
    public bool Has(string name) => File.Exists(Path.Combine(folder, name));

    /// <param name="make">Makes a missing secret that is more than random bytes.</param>
    public string Get(string name, Func<string>? make = null)
    {
        var path = Path.Combine(Path.GetFullPath(folder), name);
        if (!File.Exists(path))
            Create(path, make);
        return File.ReadAllText(path).Trim();
    }

    void Create(string path, Func<string>? make)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(folder);
        else
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        using var turn = AwaitTurn();
        if (!File.Exists(path))
            FileWrapper.Save(path, make?.Invoke() ?? Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32)));
    }

    /// <summary>A game and a server that start together must not make two secrets of one name.</summary>
    FileStream AwaitTurn()
    {
        for (var attempt = 0; ; attempt++)
        {
            try
            {
                return new FileStream(Path.Combine(folder, ".turn"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (attempt < 100)
            {
                Thread.Sleep(20);
            }
        }
    }
}
