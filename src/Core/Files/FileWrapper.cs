using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Utilities;

/// <summary>Files of the player. A relative path lies in the data folder of the current session.</summary>
public static class FileWrapper
{
    /// <summary>Writes text as UTF-8, replacing the file as a whole.</summary>
    public static void Save(string path, string contents, bool flushToDisk = true) =>
        Save(path, System.Text.Encoding.UTF8.GetBytes(contents), flushToDisk);

    /// <summary>Writes the bytes beside the file and renames them: a power failure leaves either the old or the new file.</summary>
    /// <param name="flushToDisk">Waits for the disk, which takes as long as a frame. Not needed for what can be downloaded again.</param>
    public static void Save(string path, ReadOnlySpan<byte> rawData, bool flushToDisk = true) =>
        Save(path, rawData, static (file, data) => file.Write(data), flushToDisk);

    /// <summary>Saves what a function writes.</summary>
    public static void Save(string path, Action<Stream> write, bool flushToDisk = true) =>
        Save(path, write, static (file, write) => write(file), flushToDisk);

    static void Save<T>(string path, T data, Action<Stream, T> write, bool flushToDisk) where T : allows ref struct
    {
        path = DirectoryWrapper.GetAbsolutePath(path);
        DirectoryWrapper.CreateDirectory(path);
        var unfinished = $"{path}.{Guid.NewGuid():N}.tmp";
        try
        {
            using (var file = new FileStream(unfinished, FileMode.CreateNew, FileAccess.Write))
            {
                write(file, data);
                file.Flush(flushToDisk);
            }
            Replace(path, unfinished);
        }
        catch
        {
            File.Delete(unfinished);
            throw;
        }
    }

    /// <summary>
    /// Renames the finished file. Windows refuses that while another program, such as a virus scanner, reads one of the two, so it is
    /// tried for a moment.
    /// </summary>
    static void Replace(string path, string finished)
    {
        for (var attempt = 0; ; attempt++)
            try
            {
                File.Move(finished, path, overwrite: true);
                return;
            }
            catch (Exception failure) when (OperatingSystem.IsWindows() && IsDiskFault(failure) && attempt < 20)
            {
                Thread.Sleep(10);
            }
    }

    /// <summary>Saves a file that the game can do without. False, with a warning, after a disk fault.</summary>
    public static bool TrySave(string path, string contents, bool flushToDisk = true)
    {
        try
        {
            Save(path, contents, flushToDisk);
            return true;
        }
        catch (Exception failure) when (IsDiskFault(failure))
        {
            EngineLog.Warning($"{path} cannot be saved: {failure.Message}");
            return false;
        }
    }

    /// <summary>Whether an exception says that the disk is full, read-only or out of order.</summary>
    public static bool IsDiskFault(Exception failure) => failure is IOException or UnauthorizedAccessException;

    /// <summary>Reads a JSON file that the game can do without. Empty if it is missing or, with a warning, if it cannot be read.</summary>
    public static T LoadJson<T>(string path) where T : class, new()
    {
        try
        {
            return IsExist(path) ? JsonText.Read<T>(LoadAsString(path)) ?? new() : new();
        }
        catch (Exception failure) when (failure is JsonException || IsDiskFault(failure))
        {
            EngineLog.Warning($"{path} cannot be read and starts anew: {failure.Message}");
            return new();
        }
    }

    public static string LoadAsString(string path) => File.ReadAllText(DirectoryWrapper.GetAbsolutePath(path));
    public static byte[] LoadAsByteArray(string path) => File.ReadAllBytes(DirectoryWrapper.GetAbsolutePath(path));
    public static bool IsExist(string path) => File.Exists(DirectoryWrapper.GetAbsolutePath(path));

    /// <summary>Deletes the file; a missing one is no error.</summary>
    public static void Delete(string path)
    {
        if (IsExist(path))
            File.Delete(DirectoryWrapper.GetAbsolutePath(path));
    }

    /// <summary>Deletes a file that does no harm if it stays. A disk fault is only a warning.</summary>
    public static void TryDelete(string path)
    {
        try
        {
            Delete(path);
        }
        catch (Exception failure) when (IsDiskFault(failure))
        {
            EngineLog.Warning($"{path} cannot be deleted: {failure.Message}");
        }
    }
}
