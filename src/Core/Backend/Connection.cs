using System.Text.Json.Serialization;

namespace Quenvar.Backend;

public enum ConnectionType { GameServer, ChatServer, REST, GoBackend }

/// <summary>A server's address and protocol settings, read from the remote configuration.</summary>
public sealed class Connection
{
    /// <summary>Signs requests. Each server generates its own and sends it with this record. Never log it.</summary>
    public string Password { get; set; } = "";
    public ConnectionType Type { get; set; }
    public string Host { get; set; } = "";
    public int Port { get; set; }
    public string APIVersion { get; set; } = "";
    public bool SSL { get; set; }

    /// <summary>The client's certificate, for servers that ask for one.</summary>
    [JsonIgnore] public SSLCertificate? SSLCertificate { get; set; }

    /// <summary>The URL of an HTTP request is prefix, host, postfix and the action's name.</summary>
    public string HTTPPrefix { get; set; } = "";
    public string HTTPPostfix { get; set; } = "";

    /// <summary>Whether the server compresses its replies.</summary>
    public bool Compression { get; set; }

    /// <summary>A request without a reply for this long is reported as slow.</summary>
    public float MaxTCPDelayMS { get; set; } = 5000;
    public float KeepAliveIntervalS { get; set; } = 10;

    /// <summary>If the connection breaks after the game was in the background for longer than this, the session has ended.</summary>
    public float SessionTimeoutS { get; set; } = 60;
    public string BaseFileStorageURL { get; set; } = "";
    public string AssetBundleDir { get; set; } = "";
    public bool IsForceUpdateUnsupportedClient { get; set; } = true;

    /// <summary>The server uses binary frames instead of lines, see <see cref="TCPMessage"/>.</summary>
    public bool IsBackendCoreMethod { get; set; }

    public string GetAssetBundleBaseURL() => new Uri(new Uri(BaseFileStorageURL.TrimEnd('/') + "/"), AssetBundleDir).ToString();
}
