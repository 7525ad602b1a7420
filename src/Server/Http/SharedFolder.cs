using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using System.Text.Unicode;

namespace Quenvar.Lirra.Server;

/// <summary>What one player has shared.</summary>
[Stored("shared_files")]
sealed class SharedFileList
{
    /// <summary>The players by how much of their share they use, in thousandths. A list that was never counted is taken for full.</summary>
    public static readonly DocumentIndex<SharedFileList, NoData> ByUse = new(list => list.Names.Count == 0 ? []
        : [new(new()) { Score = list.Bytes == 0 ? 1000 : list.Bytes * 1000 / list.MaxBytes }]);

    /// <summary>The names of the files, the oldest first.</summary>
    [JsonPropertyName("names")] public List<string> Names { get; init; } = [];
    [JsonPropertyName("bytes")] public long Bytes { get; set; }

    /// <summary>The player's share of the disk when the last file came.</summary>
    [JsonPropertyName("max_bytes")] public long MaxBytes { get; set; } = 1;
}

/// <summary>
/// The pictures that players share, and the pages around them, by names that nobody can guess. An upload must be signed by a player. A name
/// can be used only once. Old files make room for newer ones of their owner, or of all if he uses the most.
/// </summary>
sealed partial class SharedFolder(string folder, LocalServer server)
{
    public const int FilesPerPlayer = 20;

    /// <summary>A picture of the game has about 300 KB, its page 1 KB.</summary>
    const int MaxPictureBytes = 1 << 20, MaxPageBytes = 8 << 10;

    /// <summary>An account gets the share of each day of its age, up to the files of <see cref="FilesPerPlayer"/>.</summary>
    const long BytesPerDay = 2 << 20, MaxBytesPerPlayer = FilesPerPlayer << 20;

    const long MaxBytes = 4L << 30;

    /// <summary>The keys of those who may share, and when their accounts were made. No form makes the server read an account.</summary>
    static readonly DocumentIndex<Account, string> keys = new(account => account is { IsResident: false, Data.User.IsBan: false }
        ? [new(account.Data.Utils.Crypt.Key) { Score = account.Data.User.CreatedDate?.Ticks ?? 0 }] : []);

    long? usedBytes;

    [GeneratedRegex(@"^[A-Za-z0-9_-]{32,100}\.(jpg|html)\z")] private static partial Regex SafeName { get; }

    public HttpAnswer Find(string name) =>
        SafeName.IsMatch(name) ? HttpAnswer.FromFile(FileOf(name)) : HttpAnswer.NotFound;

    /// <summary>Stores an upload. Call it within <see cref="Turns"/>, which takes one at a time.</summary>
    public HttpAnswer Take(HttpRequest request)
    {
        var form = FormReader.Read(request.ContentType, request.Body);
        if (!form.TryGetValue("key", out var key) || !form.TryGetValue("file", out var content) || FindSigner(form) is not { } playerID)
            return new(HttpStatusCode.Forbidden, []);
        var name = Encoding.UTF8.GetString(key.Span);
        if (!SafeName.IsMatch(name) || !(name.EndsWith(".jpg", StringComparison.Ordinal) ? IsPicture(content.Span) : IsPage(content.Span)))
            return new(HttpStatusCode.BadRequest, []);
        var file = FileOf(name);
        if (file.Exists)
            return new(HttpStatusCode.Conflict, []);
        usedBytes ??= Directory.CreateDirectory(folder).EnumerateFiles().Sum(other => other.Length);
        // The others would wait for the disk, too.
        FileWrapper.Save(file.FullName, content.Span, flushToDisk: false);
        usedBytes += content.Length;
        server.Run(() => Add(server.Documents, playerID, name));
        return new(HttpStatusCode.NoContent, []);
    }

    static bool IsPicture(ReadOnlySpan<byte> content) =>
        content.Length <= MaxPictureBytes && content is [0xFF, 0xD8, 0xFF, .., 0xFF, 0xD9];

    static bool IsPage(ReadOnlySpan<byte> content) => content.Length <= MaxPageBytes && Utf8.IsValid(content);

    FileInfo FileOf(string name) => new(Path.Combine(folder, name));

    /// <summary>Adds a file to its owner's list, and deletes those that must make room.</summary>
    void Add(Documents documents, string playerID, string name)
    {
        var own = documents.FindOrAdd<SharedFileList>(playerID);
        var age = server.Clock.Now - new DateTime(documents.Query(keys).Find(playerID)!.Score);
        own.MaxBytes = Math.Clamp((age.Days + 1) * BytesPerDay, BytesPerDay, MaxBytesPerPlayer);
        own.Names.Add(name);
        Count(own);
        while (own.Names.Count > FilesPerPlayer || own.Bytes > own.MaxBytes)
            RemoveOldest(own);
        while (usedBytes > MaxBytes && documents.Query(SharedFileList.ByUse).Top(1) is [var fullest])
            RemoveOldest(documents.Find<SharedFileList>(fullest.ID)!);

        void RemoveOldest(SharedFileList list)
        {
            var oldest = FileOf(list.Names[0]);
            usedBytes -= oldest.Exists ? oldest.Length : 0;
            oldest.Delete();
            Count(list);
        }

        void Count(SharedFileList list)
        {
            list.Names.RemoveAll(one => !FileOf(one).Exists);
            list.Bytes = list.Names.Sum(one => FileOf(one).Length);
        }
    }

    /// <summary>The id of the player whose key has signed the form; null for a forged form, or one that is too old.</summary>
    string? FindSigner(IReadOnlyDictionary<string, ReadOnlyMemory<byte>> form)
    {
        var policy = Text("policy");
        var signature = form.GetValueOrDefault("x-amz-signature");
        if (Text("x-amz-credential").Split('/') is not [var playerID, var date, var region, ..]
            || server.Run(documents => documents.Query(keys).Find(playerID)) is not { Row: var key })
            return null;
        var expected = Encoding.UTF8.GetBytes(FormSignature.Sign(policy, key, date, region));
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
