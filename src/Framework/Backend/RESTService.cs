using System.Collections.Concurrent;
using System.Text;

namespace Quenvar.Backend;

/// <summary>
/// Sends HTTP requests on worker threads and hands the replies to the main thread, one each frame. Requests wait for the ones before them,
/// unless they are sent immediately.
/// </summary>
sealed class RESTService
{
    const int MaxBodyLength = 64 << 20;
    const int PartSize = 4096;

    static readonly TimeSpan connectTimeout = TimeSpan.FromSeconds(10);

    /// <summary>The server may have to paint a picture before it answers, and others before that one.</summary>
    static readonly TimeSpan answerTimeout = TimeSpan.FromSeconds(60);

    /// <summary>A body that stalls for this long has failed.</summary>
    static readonly TimeSpan readTimeout = TimeSpan.FromSeconds(20);

    // A proxy cannot reach a server on this machine, and the game's other connections use none either.
    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        ConnectTimeout = connectTimeout, UseProxy = false,
        ConnectCallback = async (context, stop) => await HostConnector.Connect(context.DnsEndPoint.Host, context.DnsEndPoint.Port, stop),
        // The server closes idle connections a little later.
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(10),
        SslOptions = { RemoteCertificateValidationCallback = ServerTrust.ValidateServerCertificate },
    })
    {
        // Ends with the reply's headers.
        Timeout = answerTimeout,
    };

    readonly Queue<Action> waiting = [];
    readonly ConcurrentQueue<Action> answers = [];
    bool isBusy;

    public void SendQueued(RESTRequest request, Action<RESTResponse> callback)
    {
        waiting.Enqueue(() => SendImmediately(request, response =>
        {
            isBusy = false;
            callback(response);
        }));
        SendNext();
    }

    /// <summary>Returns the response, which is filled while it arrives; the callback runs when it is complete.</summary>
    public RESTResponse SendImmediately(RESTRequest request, Action<RESTResponse> callback)
    {
        var response = new RESTResponse();
        Task.Run(async () =>
        {
            await Transfer(request, response);
            answers.Enqueue(() => callback(response));
        });
        return response;
    }

    public void Update()
    {
        if (answers.TryDequeue(out var answer))
            SafeInvoke.Invoke(answer);
        SendNext();
    }

    void SendNext()
    {
        if (isBusy || !waiting.TryDequeue(out var send))
            return;
        isBusy = true;
        send();
    }

    static async Task Transfer(RESTRequest request, RESTResponse response)
    {
        try
        {
            using var message = request.Compose();
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead);
            response.LastModified = (answer.Content.Headers.LastModified ?? DateTimeOffset.UtcNow).UtcDateTime;
            response.ContentLength = answer.Content.Headers.ContentLength ?? -1;
            response.Encoding = request.Encoding ?? FindEncoding(answer.Content.Headers.ContentType?.CharSet);
            response.ExceptionMessage = answer.IsSuccessStatusCode ? "" : answer.ReasonPhrase ?? "";
            response.RawBytes = await ReadBody(answer.Content, response);
            response.IsDownloaded = request.Method != HttpMethod.Head;
            response.StatusCode = (int)answer.StatusCode;
        }
        catch (Exception failure)
        {
            response.StatusCode = (int)ErrorCode.RestResponseException;
            response.ExceptionMessage = failure.Message;
        }
    }

    static async Task<byte[]> ReadBody(HttpContent content, RESTResponse response)
    {
        using var stream = await content.ReadAsStreamAsync();
        var body = new MemoryStream((int)Math.Clamp(response.ContentLength, 0, MaxBodyLength));
        var part = new byte[PartSize];
        while (await stream.ReadAsync(part).AsTask().WaitAsync(readTimeout) is > 0 and var count)
        {
            if (body.Length + count > MaxBodyLength)
                throw new InvalidDataException($"The answer is longer than {MaxBodyLength} bytes");
            body.Write(part, 0, count);
            response.DownloadedBytes = body.Length;
        }
        return body.Length == body.Capacity ? body.GetBuffer() : body.ToArray();
    }

    static Encoding FindEncoding(string? name)
    {
        try
        {
            return name == null ? Encoding.UTF8 : Encoding.GetEncoding(name.Trim('"'));
        }
        catch (ArgumentException)
        {
            return Encoding.UTF8;
        }
    }
}
