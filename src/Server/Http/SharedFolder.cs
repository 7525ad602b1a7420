using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Quenvar.Json;

namespace Quenvar.Lirra.Server;

/// <summary>The names of the files that one player has shared, the oldest first.</summary>
[Stored("shared_files")]
sealed class SharedFileList
{
    [JsonPropertyName("names")] public List<string> Names { get; init; } = [];
}

/// <summary>
/// The pictures and pages that players share, by names that nobody can guess. An upload must be signed by a player. A name can be used only
/// once, and a player's oldest files are deleted to make room for new ones.
/// </summary>
sealed partial class SharedFolder(string folder, LocalServer server)
{
    public const int FilesPerPlayer = 20;

    const long MaxBytes = 4L << 30;

    readonly Lock gate = new();
    long? usedBytes;

    [GeneratedRegex(@"^[A-Za-z0-9_-]{32,100}\.(jpg|html)\z")] private static partial Regex SafeName { get; }

    public HttpAnswer Find(string name) =>
        SafeName.IsMatch(name) ? HttpAnswer.FromFile(new(Path.Combine(folder, name))) : HttpAnswer.NotFound;

    public HttpAnswer Take(HttpRequest request)
    {
        var form = FormReader.Read(request.ContentType, request.Body);
        if (!form.TryGetValue("key", out var key) || !form.TryGetValue("file", out var file) || FindSigner(form) is not { } playerID)
            return new(HttpStatusCode.Forbidden, []);
        var name = Encoding.UTF8.GetString(key.Span);
        if (!SafeName.IsMatch(name))
            return new(HttpStatusCode.BadRequest, []);
        lock (gate)
        {
            var path = Path.Combine(folder, name);
            if (File.Exists(path))
                return new(HttpStatusCode.Conflict, []);
            usedBytes ??= Directory.CreateDirectory(folder).EnumerateFiles().Sum(other => other.Length);
            if (usedBytes > MaxBytes)
                return new(HttpStatusCode.InsufficientStorage, []);
            if (server.Run(documents => Add(documents.FindOrAdd<SharedFileList>(playerID).Names, name)) is { } oldest
                && new FileInfo(Path.Combine(folder, oldest)) is { Exists: true } old)
            {
                usedBytes -= old.Length;
                old.Delete();
            }
            FileWrapper.Save(path, file.Span);
            usedBytes += file.Length;
        }
        return new(HttpStatusCode.NoContent, []);
    }

    /// <summary>Returns the oldest name if it had to make room; its file must be deleted.</summary>
    static string? Add(List<string> names, string name)
    {
        names.Add(name);
        if (names.Count <= FilesPerPlayer)
            return null;
        var oldest = names[0];
        names.RemoveAt(0);
        return oldest;
    }

    /// <summary>The id of the player whose key has signed the form; null for a forged form, or one that is too old.</summary>
    string? FindSigner(IReadOnlyDictionary<string, ReadOnlyMemory<byte>> form)
    {
        var policy = Text("policy");
        var signature = form.GetValueOrDefault("x-amz-signature");
        if (Text("x-amz-credential").Split('/') is not [var playerID, var date, var region, ..]
            || server.Run(documents => documents.Find<Account>(playerID)) is not { IsResident: false, Data.User.IsBan: false } player)
            return null;
        var expected = Encoding.UTF8.GetBytes(FormSignature.Sign(policy, player.Data.Utils.Crypt.Key, date, region));
        try
        {
            return CryptographicOperations.FixedTimeEquals(expected, signature.Span)
                && JsonText.Read<Policy>(Encryption.FromBase64(policy))?.Expiration >= server.Clock.Now ? playerID : null;
        }
        catch (Exception failure) when (failure is FormatException or JsonException)
        {
            return null;
        }

        string Text(string field) => Encoding.UTF8.GetString(form.GetValueOrDefault(field).Span);
    }

    sealed record Policy([property: JsonPropertyName("expiration")] DateTime Expiration);
}
