namespace Quenvar.Lirra.SignIn;

/// <summary>
/// The only proof that an account is this machine's: the player's id and the secret behind it. Both lie in one file, so
/// that they always belong together, and in a folder that only its owner may enter.
/// </summary>
public sealed record PlayerFile(string PlayerID, string Secret)
{
    const string path = "LocalGameData/PlayerData";

    public static bool Exists => FileWrapper.IsExist(path);

    /// <summary>Null when there is no file, or an emptied one.</summary>
    public static PlayerFile? Read() =>
        Exists && FileWrapper.LoadAsString(path).Split('\n', StringSplitOptions.TrimEntries) is [{ Length: > 0 } playerID, { Length: > 0 } secret, ..] ? new(playerID, secret) : null;

    /// <summary>The file of another player stays beside it, with ".old" behind its name.</summary>
    public void Write()
    {
        var former = Read();
        if (former == this)
            return;
        MakeFolder();
        if (former != null && former.PlayerID != PlayerID)
            FileWrapper.Save($"{path}.old", former.ToText());
        FileWrapper.Save(path, ToText());
    }

    /// <summary>The server does not know this player: the next sign-in begins a new one.</summary>
    public static void Drop()
    {
        if (Read() is not { } former)
            return;
        FileWrapper.Save($"{path}.old", former.ToText());
        Empty();
    }

    /// <summary>With an empty file the next start signs in without asking how; without a file it asks.</summary>
    public static void Empty() => FileWrapper.Save(path, "");
    public static void Delete() => FileWrapper.Delete(path);

    string ToText() => $"{PlayerID}\n{Secret}";

    static void MakeFolder()
    {
        DirectoryWrapper.CreateDirectory(path);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(Path.GetDirectoryName(DirectoryWrapper.GetAbsolutePath(path))!, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }
}
