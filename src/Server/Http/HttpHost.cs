using System.Buffers;
using System.Globalization;
using System.Net;
using System.Text;
using System.Text.Json;

namespace Quenvar.Lirra.Server;

/// <param name="Body">Rented from the array pool, because many large ones would keep the garbage collector busy.</param>
/// <param name="Languages">Those that the browser asks for, the best first: "de-AT,de;q=0.9,en;q=0.8".</param>
sealed record HttpRequest(string Method, Uri Address, string ContentType, string Languages, ArraySegment<byte> Body);

sealed record HttpAnswer(HttpStatusCode Status, byte[] Body, string Type = "text/plain", DateTime? LastModified = null)
{
    public static HttpAnswer NotFound { get; } = new(HttpStatusCode.NotFound, []);

    public static HttpAnswer Json(byte[] body) => new(HttpStatusCode.OK, body, "application/json; charset=utf-8");
    public static HttpAnswer Json(object? value) =>
        value == null ? NotFound : Json(JsonSerializer.SerializeToUtf8Bytes(value, JsonText.Options));

    public static HttpAnswer FromFile(FileInfo file)
    {
        try
        {
            return file.Exists
                ? new(HttpStatusCode.OK, File.ReadAllBytes(file.FullName), GetContentType(file.Extension), file.LastWriteTimeUtc)
                : NotFound;
        }
        catch (FileNotFoundException)
        {
            // It has just been deleted, to make room for another one.
            return NotFound;
        }
    }

    static string GetContentType(string extension) => extension switch
    {
        ".png" => "image/png",
        ".jpg" => "image/jpeg",
        ".mp4" => "video/mp4",
        ".html" => "text/html; charset=utf-8",
        _ => "application/octet-stream",
    };
}

/// <summary>
/// Serves the remote configuration, the player's location, pictures, pages, films and friends over HTTP, and takes the files that players
/// share. Supports only as much of HTTP as this needs.
/// </summary>
sealed class HttpHost(LocalServer server, string contentFolder, SharedFolder shared, Func<string, byte[]?>? makePicture)
{
    public const int Places = 2048;
    public const string ConfigPath = "config.json";
    public const string ActionPath = "action/";

    /// <summary>The path of <see cref="Connection.BaseFileStorageURL"/>.</summary>
    public const string StoragePath = "files/";
    const string SharedPath = StoragePath + "shared";
    const string BundlePath = StoragePath + "bundles/";
    const string FilmPath = StoragePath + "films/";
    const string PicturePath = "pictures/";
    const string PagePath = "pages/";
    const string GraphPath = "graph/";
    const int MaxLineLength = 16384;
    const int MaxBodyLength = 2 << 20;
    const int MaxHeaders = 100;

    /// <summary>For a whole request, from the end of the last answer.</summary>
    static readonly TimeSpan requestTimeout = TimeSpan.FromSeconds(15);

    readonly SocialGraph graph = new(server);
    readonly BundleShelf bundles = new(contentFolder);
    readonly WebPages pages = new(contentFolder);

    /// <summary>The pictures that recipes make change only with the program and its content.</summary>
    readonly Lazy<DateTime> paintedTime = new(() => Directory.GetFiles(AppContext.BaseDirectory)
        .Concat(Directory.GetFiles(contentFolder, "*", SearchOption.AllDirectories)).Max(File.GetLastWriteTimeUtc));

    public static byte[] Full { get; } =
        [.. "HTTP/1.1 503 Service Unavailable\r\nRetry-After: 10\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"u8];

    public async Task Serve(Stream stream, IPAddress from, CancellationToken stop)
    {
        try
        {
            var input = new LineReader(stream, MaxLineLength);
            while (await Read(input, stop) is { } request)
            {
                await Send(stream, request.Method, await AnswerAsync(request, from));
                ArrayPool<byte>.Shared.Return(request.Body.Array!);
            }
        }
        catch (Exception failure) when (failure is InvalidDataException or UriFormatException)
        {
            // The client does not speak HTTP.
        }
    }

    /// <summary>Null when there is no further request, or none that can be understood.</summary>
    static async Task<HttpRequest?> Read(LineReader input, CancellationToken stop)
    {
        using var deadline = LineReader.CreateDeadline(requestTimeout, stop);
        if (await input.ReadLine(deadline.Token) is not { } first
            || Encoding.ASCII.GetString(first.Span).Split(' ') is not [var method, ['/', ..] path, _])
            return null;
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        for (var count = 0; await input.ReadLine(deadline.Token) is { IsEmpty: false } line; count++)
            if (count < MaxHeaders && Encoding.ASCII.GetString(line.Span).Split(':', 2) is [var name, var value])
                headers[name] = value.Trim();
            else
                return null;
        var contentLength = headers.GetValueOrDefault("Content-Length", "0");
        if (!int.TryParse(contentLength, NumberStyles.None, CultureInfo.InvariantCulture, out var length) || length > MaxBodyLength)
            return null;
        var address = new Uri($"http://{headers.GetValueOrDefault("Host", "localhost")}{path}");
        var body = new ArraySegment<byte>(ArrayPool<byte>.Shared.Rent(length), 0, length);
        await input.ReadBytes(body, deadline.Token);
        return new(method, address, headers.GetValueOrDefault("Content-Type", ""), headers.GetValueOrDefault("Accept-Language", ""), body);
    }

    /// <summary>
    /// Painting a picture can take seconds, so it gets a thread of its own and leaves the pool to the connections. What reads the store
    /// waits for its machine's turn, like a request of the game.
    /// </summary>
    Task<HttpAnswer> AnswerAsync(HttpRequest request, IPAddress from)
    {
        return Asks(PicturePath)
            ? Task.Factory.StartNew(() => Answer(request), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default)
            : request.Method == "POST" || Asks(GraphPath) || Asks(VoucherBook.Path) ? server.Turns.Run(from, () => Answer(request))
            : Task.FromResult(Answer(request));

        bool Asks(string start) => request.Address.AbsolutePath.AsSpan(1).StartsWith(start, StringComparison.Ordinal);
    }

    HttpAnswer Answer(HttpRequest request)
    {
        var path = request.Address.AbsolutePath[1..];
        return request.Method switch
        {
            "GET" or "HEAD" => Find(path, request),
            "POST" when path == SharedPath => shared.Take(request),
            _ => new(HttpStatusCode.MethodNotAllowed, []),
        };
    }

    HttpAnswer Find(string path, HttpRequest request)
    {
        if (path == ConfigPath)
            return HttpAnswer.Json(server.GetConfig(request.Address.Host));
        var query = ReadQuery(request.Address.Query);
        if (path == ActionPath + GetGeoRequest.Action)
            return HttpAnswer.Json(server.Requests.Answer(new(GetGeoRequest.Action, query), new(_ => { })));
        var language = query.GetValueOrDefault("language")
            ?? request.Languages.Split(',').Select(one => one.Trim().Split('-', ';')[0]).FirstOrDefault(server.Languages.Contains);
        var found = path.Length == 0 ? pages.Find(WebPages.Start, language)
            : After(GraphPath) is { } person ? HttpAnswer.Json(graph.Find(person))
            : After(SharedPath + "/") is { } file ? shared.Find(file)
            : After(PicturePath) is { } picture ? FindPicture(picture)
            : After(PagePath) is { } page ? pages.Find(page, language)
            : After(VoucherBook.Path) is { } book ? VoucherBook.Serve(server, pages, book, language)
            : After(BundlePath) is { } bundle ? bundles.Find(bundle)
            : After(FilmPath) is { } film ? FindContent("films", film)
            : HttpAnswer.NotFound;
        return found.Status == HttpStatusCode.NotFound
            ? pages.Find(WebPages.Missing, language) with { Status = HttpStatusCode.NotFound } : found;

        string? After(string start) =>
            path.StartsWith(start, StringComparison.Ordinal) ? Uri.UnescapeDataString(path[start.Length..]) : null;
    }

    static Dictionary<string, string> ReadQuery(string query)
    {
        var parameters = new Dictionary<string, string>();
        foreach (var pair in query.TrimStart('?').Split('&'))
            if (pair.Split('=', 2) is [var name, var value])
                parameters[WebUtility.UrlDecode(name)] = WebUtility.UrlDecode(value);
        return parameters;
    }

    /// <summary>A file in the content wins over the picture that a recipe makes.</summary>
    HttpAnswer FindPicture(string name) =>
        FindContent("pictures", name) is { Status: HttpStatusCode.OK } file ? file
        : makePicture?.Invoke(name) is { } png ? new(HttpStatusCode.OK, png, "image/png", paintedTime.Value)
        : HttpAnswer.NotFound;

    /// <summary>No name may lead out of its folder.</summary>
    HttpAnswer FindContent(string folder, string name)
    {
        if (name.Contains('\0'))
            return HttpAnswer.NotFound;
        var root = Path.GetFullPath(Path.Combine(contentFolder, folder)) + Path.DirectorySeparatorChar;
        var file = new FileInfo(Path.GetFullPath(Path.Combine(root, name)));
        return file.FullName.StartsWith(root, StringComparison.Ordinal) ? HttpAnswer.FromFile(file) : HttpAnswer.NotFound;
    }

    /// <summary>The headers forbid scripts, because players upload pages.</summary>
    static async Task Send(Stream stream, string method, HttpAnswer answer)
    {
        var header = $"HTTP/1.1 {(int)answer.Status} {answer.Status}\r\nContent-Type: {answer.Type}\r\n"
            + $"Content-Length: {answer.Body.Length}\r\nX-Content-Type-Options: nosniff\r\n"
            + "Content-Security-Policy: default-src 'none'; form-action 'none'; img-src *; style-src 'unsafe-inline'\r\n"
            + (answer.LastModified is { } time ? $"Last-Modified: {time:R}\r\n" : "") + "\r\n";
        await LineReader.Write(stream, Encoding.ASCII.GetBytes(header));
        if (method != "HEAD")
            await LineReader.Write(stream, answer.Body);
    }
}
