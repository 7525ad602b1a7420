using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Lirra.Server;

/// <summary>What the game fetches over HTTP: the configuration with which it begins, where it is, and pictures.</summary>
sealed class HttpHost : IDisposable
{
    public const string ConfigPath = "config.json";
    public const string ActionPath = "action/";
    const string picturePath = "pictures/";

    readonly LocalServer server;
    readonly string pictures;
    readonly HttpListener listener;

    public HttpHost(LocalServer server, ServerOptions options)
    {
        this.server = server;
        pictures = Path.GetFullPath(Path.Combine(options.ContentFolder, "pictures")) + Path.DirectorySeparatorChar;
        (listener, Port) = Listen(options.IsOpen ? "*" : "127.0.0.1", options.Port);
        _ = Serve();
    }

    public int Port { get; }

    static (HttpListener, int) Listen(string host, int port)
    {
        for (var attempt = 1; ; attempt++)
        {
            var wanted = port > 0 ? port : FindFreePort();
            var listener = new HttpListener { Prefixes = { $"http://{host}:{wanted}/" } };
            try
            {
                listener.Start();
                return (listener, wanted);
            }
            catch (HttpListenerException) when (port == 0 && attempt < 10)
            {
                // Somebody else was faster to take it.
            }
        }
    }

    static int FindFreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    async Task Serve()
    {
        while (listener.IsListening)
            try
            {
                var context = await listener.GetContextAsync();
                _ = Task.Run(() => Answer(context));
            }
            catch (Exception failure) when (failure is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                // Stopped, or a client that left while it was taken in.
            }
    }

    void Answer(HttpListenerContext context)
    {
        try
        {
            using var response = context.Response;
            var path = context.Request.Url?.AbsolutePath.TrimStart('/') ?? "";
            if (context.Request.HttpMethod is not ("GET" or "HEAD"))
                response.StatusCode = (int)HttpStatusCode.MethodNotAllowed;
            else if (path == ConfigPath)
                Send(context, JsonSerializer.SerializeToUtf8Bytes(server.GetConfig(context.Request.Url!.Host), JsonText.Options), "application/json; charset=utf-8");
            else if (path == ActionPath + GetGeoRequest.Action)
                Send(context, Run(GetGeoRequest.Action, context.Request), "application/json; charset=utf-8");
            else if (path.StartsWith(picturePath, StringComparison.Ordinal))
                SendPicture(context, Uri.UnescapeDataString(path[picturePath.Length..]));
            else
                response.StatusCode = (int)HttpStatusCode.NotFound;
        }
        catch (Exception failure) when (failure is HttpListenerException or IOException or ObjectDisposedException or InvalidOperationException)
        {
            // The client did not wait for its answer.
        }
        catch (Exception failure)
        {
            EngineLog.Error($"An HTTP request failed: {failure}");
        }
    }

    byte[] Run(string action, HttpListenerRequest request)
    {
        var parameters = new Dictionary<string, string>();
        foreach (var name in request.QueryString.AllKeys)
            if (name != null)
                parameters[name] = request.QueryString[name] ?? "";
        return server.Answer(new(action, parameters), new(_ => { }));
    }

    void SendPicture(HttpListenerContext context, string name)
    {
        var file = new FileInfo(Path.GetFullPath(Path.Combine(pictures, name)));
        if (!file.FullName.StartsWith(pictures, StringComparison.Ordinal) || !file.Exists)
        {
            context.Response.StatusCode = (int)HttpStatusCode.NotFound;
            return;
        }
        context.Response.Headers[HttpResponseHeader.LastModified] = file.LastWriteTimeUtc.ToString("R");
        Send(context, File.ReadAllBytes(file.FullName), file.Extension == ".png" ? "image/png" : "image/jpeg");
    }

    static void Send(HttpListenerContext context, byte[] body, string type)
    {
        context.Response.ContentType = type;
        context.Response.ContentLength64 = body.Length;
        if (context.Request.HttpMethod != "HEAD")
            context.Response.OutputStream.Write(body);
    }

    public void Dispose() => listener.Close();
}
