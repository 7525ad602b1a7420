namespace Quenvar.Lirra.SignIn;

/// <summary>
/// The credentials of this machine's player: id and secret. Both are in one file, so that they always belong together, and in
/// a folder that only its owner may enter.
/// </summary>
public sealed record PlayerFile(string PlayerID, string Secret)
{
    const string FilePath = "LocalGameData/PlayerData";
    const string FormerPath = $"{FilePath}.old";

    public static bool Exists => FileWrapper.IsExist(FilePath);

    /// <summary>Null when there is no file, or an emptied one.</summary>
    public static PlayerFile? Read() => Read(FilePath);

    /// <summary>The same for another data folder than the session's.</summary>
    public static PlayerFile? ReadIn(string dataFolder) => Read(Path.Combine(dataFolder, FilePath));

    /// <summary>The player whom another one has replaced on this machine; null if there was none.</summary>
    public static PlayerFile? ReadFormer() => Read(FormerPath);

    static PlayerFile? Read(string path) => FileWrapper.IsExist(path)
        && FileWrapper.LoadAsString(path).Split('\n', StringSplitOptions.TrimEntries) is [{ Length: > 0 } id, { Length: > 0 } secret, ..]
        ? new(id, secret) : null;

    /// <summary>Another player in the file becomes the former one.</summary>
    public void Write()
    {
        var former = Read();
        if (former == this)
            return;
        MakeFolder();
        if (former != null && former.PlayerID != PlayerID)
            former.WriteAsFormer();
        FileWrapper.Save(FilePath, ToText());
    }

    public void WriteAsFormer() => FileWrapper.Save(FormerPath, ToText());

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
