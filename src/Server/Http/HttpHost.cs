using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Lirra.Server;

/// <summary>
/// What the game fetches over HTTP: the configuration with which it begins, where it is, and pictures. It only reads,
/// so that it needs no more of HTTP than this.
/// </summary>
sealed class HttpHost(LocalServer server, string pictureFolder)
{
    public const string ConfigPath = "config.json";
    public const string ActionPath = "action/";
    const string picturePath = "pictures/";
    const int longestLine = 16384;
    const int mostHeaders = 100;

    readonly string pictures = Path.GetFullPath(pictureFolder) + Path.DirectorySeparatorChar;

    sealed record Request(string Method, Uri Address);

    sealed record Answer(HttpStatusCode Status, byte[] Body, string Type = "text/plain", DateTime? LastModified = null);

    static readonly Answer notFound = new(HttpStatusCode.NotFound, []);

    public async Task Serve(Socket socket, CancellationToken stop)
    {
        using (socket)
            try
            {
                socket.NoDelay = true;
                var input = new LineReader(socket, longestLine);
                while (await Read(input, stop) is { } request)
                    await Send(socket, request.Method, request.Method is "GET" or "HEAD" ? Find(request.Address) : new(HttpStatusCode.MethodNotAllowed, []));
            }
            catch (Exception failure) when (failure is SocketException or OperationCanceledException or InvalidDataException or UriFormatException)
            {
                // Gone, silent, or no browser of this world.
            }
    }

    /// <summary>Null when there is no further request, or none that can be understood.</summary>
    static async Task<Request?> Read(LineReader input, CancellationToken stop)
    {
        if (await input.ReadLine(stop) is not { } first || Encoding.ASCII.GetString(first.Span).Split(' ') is not [var method, ['/', ..] path, _])
            return null;
        var host = "localhost";
        for (var count = 0; count < mostHeaders && await input.ReadLine(stop) is { } line; count++)
            if (line.IsEmpty)
                return new(method, new Uri($"http://{host}{path}"));
            else if (Encoding.ASCII.GetString(line.Span).Split(':', 2) is [var name, var value] && name.Equals("Host", StringComparison.OrdinalIgnoreCase))
                host = value.Trim();
        return null;
    }

    Answer Find(Uri address)
    {
        var path = address.AbsolutePath[1..];
        if (path == ConfigPath)
            return Json(JsonSerializer.SerializeToUtf8Bytes(server.GetConfig(address.Host), JsonText.Options));
        if (path == ActionPath + GetGeoRequest.Action)
            return Json(server.Answer(new(GetGeoRequest.Action, ReadQuery(address.Query)), new(_ => { })));
        return path.StartsWith(picturePath, StringComparison.Ordinal) ? FindPicture(Uri.UnescapeDataString(path[picturePath.Length..])) : notFound;
    }

    static Answer Json(byte[] body) => new(HttpStatusCode.OK, body, "application/json; charset=utf-8");

    static Dictionary<string, string> ReadQuery(string query)
    {
        var parameters = new Dictionary<string, string>();
        foreach (var pair in query.TrimStart('?').Split('&'))
            if (pair.Split('=', 2) is [var name, var value])
                parameters[WebUtility.UrlDecode(name)] = WebUtility.UrlDecode(value);
        return parameters;
    }

    Answer FindPicture(string name)
    {
        // No name may lead out of the folder.
        var file = new FileInfo(Path.GetFullPath(Path.Combine(pictures, name)));
        return file.FullName.StartsWith(pictures, StringComparison.Ordinal) && file.Exists
            ? new(HttpStatusCode.OK, File.ReadAllBytes(file.FullName), file.Extension == ".png" ? "image/png" : "image/jpeg", file.LastWriteTimeUtc)
            : notFound;
    }

    static async Task Send(Socket socket, string method, Answer answer)
    {
        var header = $"HTTP/1.1 {(int)answer.Status} {answer.Status}\r\nContent-Type: {answer.Type}\r\nContent-Length: {answer.Body.Length}\r\n"
            + (answer.LastModified is { } time ? $"Last-Modified: {time:R}\r\n" : "") + "\r\n";
        await LineReader.Write(socket, Encoding.ASCII.GetBytes(header));
        if (method != "HEAD")
            await LineReader.Write(socket, answer.Body);
    }
}
