namespace Quenvar.Lirra.SignIn;

/// <summary>
/// The credentials of this machine's player: id and secret. Both are in one file, so that they always belong together, and in
/// a folder that only its owner may enter.
/// </summary>
public sealed record PlayerFile(string PlayerID, string Secret)
{
    const string FilePath = "LocalGameData/PlayerData";

    public static bool Exists => FileWrapper.IsExist(FilePath);

    /// <summary>Null when there is no file, or an emptied one.</summary>
    public static PlayerFile? Read() => Exists && FileWrapper.LoadAsString(FilePath).Split('\n', StringSplitOptions.TrimEntries)
        is [{ Length: > 0 } playerID, { Length: > 0 } secret, ..] ? new(playerID, secret) : null;

    /// <summary>The file of another player is kept beside it with the extension ".old".</summary>
    public void Write()
    {
        var former = Read();
        if (former == this)
            return;
        MakeFolder();
        if (former != null && former.PlayerID != PlayerID)
            FileWrapper.Save($"{FilePath}.old", former.ToText());
        FileWrapper.Save(FilePath, ToText());
    }

    /// <summary>Sets a player whom the server does not know aside, so that the next sign-in registers a new one.</summary>
    public static void Drop()
    {
        if (Read() is not { } former)
            return;
        FileWrapper.Save($"{FilePath}.old", former.ToText());
        Empty();
    }

    /// <summary>With an empty file the next start signs in without asking how; without a file it asks.</summary>
    public static void Empty() => FileWrapper.Save(FilePath, "");
    public static void Delete() => FileWrapper.Delete(FilePath);

    string ToText() => $"{PlayerID}\n{Secret}";

    static void MakeFolder()
    {
        DirectoryWrapper.CreateDirectory(FilePath);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(Path.GetDirectoryName(DirectoryWrapper.GetAbsolutePath(FilePath))!,
                UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }
}
