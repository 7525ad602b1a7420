using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;
using Quenvar.Build;

namespace Quenvar.Backend;

/// <summary>Parses the servers' messages. An invalid one becomes a response with the error.</summary>
static class ResponseParser
{
    /// <summary>In bytes. The game data is the longest reply by far.</summary>
    public const int MaxReplyLength = 16 << 20;

    /// <summary>The first line of a connection. A server that names no versions accepts all.</summary>
    public static Response ParseWelcome(ReadOnlyMemory<byte> line) => Guard(line, root =>
    {
        if (!root.TryGetProperty("welcome", out _))
            return root.TryGetProperty("error", out var error) && ReadError(root, error) is { StatusCode: ErrorCode.ServerFull } full
                ? full : throw new FormatException("The server does not begin with a welcome");
        var isSupported = !root.TryGetProperty("supported_clients", out var clients)
            || clients.EnumerateArray().Any(client => client.ValueEquals(BuildInfo.GetBuildNumber()));
        return new Welcome(isSupported, GetStoreURL(root));
    });

    /// <param name="awaited">The request that was sent last, if it is still unanswered.</param>
    public static Response Parse(
        ReadOnlyMemory<byte> line, OutgoingRequest? awaited, Func<string, EventListeners?> findListeners) => Guard(line, root =>
    {
        if (root.TryGetProperty("action", out var action))
            return root.TryGetProperty("event", out var told)
                ? ReadEvent(action.GetString()!, told, findListeners)
                : ReadReply(action.GetString()!, root, awaited);
        if (root.TryGetProperty("status", out var status) && status.ValueKind == JsonValueKind.Object
            && status.TryGetProperty("action", out var end) && end.ValueEquals("disconnect"))
            return new Response { StatusCode = ErrorCode.DisconnectedFromServer };
        if (root.TryGetProperty("event", out var name) && root.TryGetProperty("payload", out var payload))
            return ReadEvent(name.GetString()!, payload, findListeners);
        return awaited?.Request is ChatRequest || root.TryGetProperty("message", out _)
            ? ReadChat(root, awaited, findListeners) : throw new FormatException("Missing action!");
    });

    static Response Guard(ReadOnlyMemory<byte> line, Func<JsonElement, Response> read)
    {
        try
        {
            using var document = JsonDocument.Parse(line);
            return document.RootElement.ValueKind == JsonValueKind.Object
                ? read(document.RootElement)
                : throw new FormatException("Not an object");
        }
        catch (Exception failure)
        {
            return new() { StatusCode = ErrorCode.TcpResponseException, ExceptionMessage = failure.Message };
        }
    }

    static Response ReadReply(string action, JsonElement root, OutgoingRequest? awaited)
    {
        if (!root.TryGetProperty("server_time", out var time) || !time.TryGetInt64(out var serverTime))
            throw new FormatException("Error parsing server_time");
        if (action == KeepAliveRequest.Action)
            return new ServerEvent { ActionName = action, ServerTime = serverTime };
        if (awaited?.Request is not GameRequest request || request.ActionName != action)
            throw new FormatException($"Nobody asked for a reply to [{action}]");
        if (root.TryGetProperty("result", out var result))
            return ReadModel(result, awaited) with { ActionName = action, ServerTime = serverTime };
        return root.TryGetProperty("error", out var error)
            ? ReadError(root, error) with { ActionName = action, ServerTime = serverTime }
            : throw new FormatException("Missing result or error!");
    }

    static Response ReadModel(JsonElement result, OutgoingRequest awaited)
    {
        // A record never is a text by itself, so a text is a compressed one.
        var json = result.ValueKind == JsonValueKind.String && awaited.Request.ModelDataType != typeof(NoData)
            ? Unzip(result.GetString()!) : JsonMarshal.GetRawUtf8Value(result);
        return new() { Raw = Encoding.UTF8.GetString(json), Model = awaited.Request.ReadModel(json) };
    }

    static ReadOnlySpan<byte> Unzip(string text)
    {
        try
        {
            return CompressionUtils.GZipDecompress(text, MaxReplyLength);
        }
        catch (Exception failure) when (failure is FormatException or InvalidDataException)
        {
            throw new FormatException("Unable to unzip response", failure);
        }
    }

    static Response ReadError(JsonElement root, JsonElement error)
    {
        var code = (ErrorCode)error.GetProperty("error_code").GetInt32();
        return new()
        {
            StatusCode = code, Raw = code == ErrorCode.ForceUpdate ? GetStoreURL(root) : error.GetRawText(),
            ExceptionMessage = error.TryGetProperty("message", out var message) ? message.ToString() : "",
        };
    }

    static ServerEvent ReadEvent(string name, JsonElement payload, Func<string, EventListeners?> findListeners) =>
        findListeners(name) is { } listeners
            ? new() { ActionName = name, Model = listeners.ReadModel(JsonMarshal.GetRawUtf8Value(payload)) }
            : new() { ActionName = name, Raw = payload.GetRawText() };

    static Response ReadChat(JsonElement root, OutgoingRequest? awaited, Func<string, EventListeners?> findListeners)
    {
        if (root.TryGetProperty("message", out var message))
        {
            using var told = JsonDocument.Parse(message.ToString());
            return ReadEvent(told.RootElement.GetProperty("action").GetString()!, told.RootElement, findListeners);
        }
        if (awaited == null)
            throw new FormatException("Nobody asked for a reply of the chat");
        if (root.TryGetProperty("error", out var error))
            return ReadError(root, error);
        return root.TryGetProperty("status", out var status) && status.ValueEquals("OK")
            ? new() : throw new FormatException("Invalid chat response");
    }

    /// <summary>The address of a newer client, from a welcome or an error.</summary>
    static string GetStoreURL(JsonElement root)
    {
        if (root.TryGetProperty("error", out var error) && !root.TryGetProperty("update", out _))
            root = error;
        return root.TryGetProperty("update", out var update) && update.TryGetProperty("store_android", out var url) ? url.ToString() : "";
    }
}
