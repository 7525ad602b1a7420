/*
 * Talks to the game server over one TCP connection in lines of text, one request at a time.
 * Connect reads the configuration over HTTP, opens the socket and consumes the server's first
 * line. Register then stores the identity that the server hands out. Send writes a request and
 * returns the next reply line, which Ask parses; nothing matches a reply to its request, so calls
 * on one client must not overlap.
 */
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Quenvar.Backend;
using Quenvar.Json;
using Quenvar.Lirra.Data;

namespace Quenvar.Bench;

/// <summary>A connection to the game server without an engine: it writes a request as a line and reads the line of the reply.</summary>
sealed class PlainClient : IDisposable
{
    static readonly HttpClient http = new();

    readonly TcpClient client;
    readonly Connection settings;
    readonly StreamReader replies;

    PlainClient(Connection settings)
    {
        this.settings = settings;
        client = new(settings.Host, settings.Port) { NoDelay = true };
        replies = new(client.GetStream());
    }

    public string PlayerID { get; private set; } = "";
    public string Secret { get; private set; } = "";

    public static async Task<PlainClient> Connect(string configURL)
    {
        var config = JsonText.Read<RemoteConfig>(await http.GetStringAsync(configURL))!;
        var client = new PlainClient(config.GameServer!);
        // The server speaks first, so the client is handed out only after that line has arrived.
        await client.replies.ReadLineAsync();
        return client;
    }

    public async Task Register()
    {
        var player = await Ask(new RegisterUserRequest("DE", "bench"));
        (PlayerID, Secret) = (player.User.PlayerId, player.Utils.Secret!);
    }

    /// <summary>Returns the reply's line, and skips pushed events.</summary>
    public async Task<string> Send(GameRequest request)
    {
        await client.GetStream().WriteAsync(Encoding.UTF8.GetBytes(request.Serialize(settings) + "\r\n"));
        // A null line means that the stream has ended, which leads to the exception below.
        while (await replies.ReadLineAsync() is { } line)
            if (line.StartsWith("{\"action\"", StringComparison.Ordinal))
                return line;
        throw new IOException("The server closed the connection");
    }

    public async Task<T> Ask<T>(GameRequest<T> request) where T : class
    {
        var line = await Send(request);
        // A reply without a result throws, with the whole line as the message.
        using var reply = JsonDocument.Parse(line);
        return reply.RootElement.TryGetProperty("result", out var result)
            ? JsonText.Read<T>(result.GetRawText())! : throw new InvalidOperationException(line);
    }

    public void Dispose() => client.Dispose();
}
