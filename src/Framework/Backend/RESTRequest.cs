using System.Net.Http.Headers;
using System.Text;
using Quenvar.Json;

namespace Quenvar.Backend;

/// <summary>A file in a form.</summary>
public sealed record FilePostData(string FileName, string ContentType, byte[] Data);

/// <summary>Something to fetch or send over HTTP.</summary>
public sealed record RESTRequest(string Url)
{
    public HttpMethod Method { get; init; } = HttpMethod.Get;

    /// <summary>The fields of a form, in their order; without a file they go as one JSON object.</summary>
    public IReadOnlyList<KeyValuePair<string, string>>? Params { get; init; }
    public FilePostData? FileData { get; init; }

    /// <summary>The text encoding of the reply; null for the one that the server names.</summary>
    public Encoding? Encoding { get; init; }

    internal HttpRequestMessage Compose() => new(Method, Url)
    {
        Content = FileData != null ? ComposeForm(FileData) : Params != null ? ComposeJson(Params) : null,
    };

    static StringContent ComposeJson(IEnumerable<KeyValuePair<string, string>> parameters) =>
        new(JsonText.Write(parameters.ToDictionary()), Encoding.UTF8, "application/json");

    /// <summary>The file comes last: storage services ignore what follows it.</summary>
    MultipartFormDataContent ComposeForm(FilePostData file)
    {
        var form = new MultipartFormDataContent($"QVBoundary{Guid.NewGuid():N}");
        foreach (var (name, value) in Params ?? [])
            form.Add(new ByteArrayContent(Encoding.UTF8.GetBytes(value)), Quote(name));
        var content = new ByteArrayContent(file.Data);
        content.Headers.ContentType = MediaTypeHeaderValue.Parse(file.ContentType);
        form.Add(content, Quote("file"), Quote(file.FileName));
        return form;
    }

    static string Quote(string text) => $"\"{text.Replace("\"", "%22").Replace("\r", "%0D").Replace("\n", "%0A")}\"";
}

/// <summary>The answer to a <see cref="RESTRequest"/>; it can be watched while it grows.</summary>
public sealed class RESTResponse
{
    long downloadedBytes;

    /// <summary><see cref="ErrorCode.RestResponseException"/> when no server answered.</summary>
    public int StatusCode { get; internal set; }
    public bool IsSuccess => StatusCode is >= 200 and <= 299;
    public string ExceptionMessage { get; internal set; } = "";
    public byte[] RawBytes { get; internal set; } = [];

    /// <summary>The body as text.</summary>
    public string Raw => Encoding.GetString(RawBytes);
    internal Encoding Encoding { get; set; } = Encoding.UTF8;

    /// <summary>In UTC. The present time if the server names none.</summary>
    public DateTime LastModified { get; internal set; }

    /// <summary>-1 when the server does not say.</summary>
    public long ContentLength { get; internal set; } = -1;

    public long DownloadedBytes
    {
        get => Volatile.Read(ref downloadedBytes);
        internal set => Volatile.Write(ref downloadedBytes, value);
    }

    /// <summary>False when the server has nothing newer than what is known.</summary>
    public bool IsDownloaded { get; internal set; }
}
