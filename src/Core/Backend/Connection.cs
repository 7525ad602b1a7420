using System.Text.Json.Serialization;

namespace Quenvar.Backend;

public enum ConnectionType { GameServer, ChatServer, REST, GoBackend }

/// <summary>Where a server is and how it wants to be spoken to. The remote configuration brings it.</summary>
public sealed class Connection
{
    /// <summary>Signs requests. Each server makes its own and hands it out with this record; it belongs in no log.</summary>
    public string Password { get; set; } = "";
    public ConnectionType Type { get; set; }
    public string Host { get; set; } = "";
    public int Port { get; set; }
    public string APIVersion { get; set; } = "";
    public bool SSL { get; set; }

    /// <summary>What this client proves itself with on an encrypted connection, if it has to.</summary>
    [JsonIgnore] public SSLCertificate? SSLCertificate { get; set; }

    /// <summary>A request over HTTP goes to prefix, host, postfix and the name of its action.</summary>
    public string HTTPPrefix { get; set; } = "";
    public string HTTPPostfix { get; set; } = "";

    /// <summary>Whether replies come compressed.</summary>
    public bool Compression { get; set; }

    /// <summary>After this time without a reply the player may be told that something is slow.</summary>
    public float MaxTCPDelayMS { get; set; } = 5000;
    public float KeepAliveIntervalS { get; set; } = 10;

    /// <summary>Who was away longer than this before the connection broke has lost his session.</summary>
    public float SessionTimeoutS { get; set; } = 60;
    public string BaseFileStorageURL { get; set; } = "";
    public string AssetBundleDir { get; set; } = "";
    public bool IsForceUpdateUnsupportedClient { get; set; } = true;

    /// <summary>The server speaks in binary frames instead of lines, see <see cref="TCPMessage"/>.</summary>
    public bool IsBackendCoreMethod { get; set; }

    public string GetAssetBundleBaseURL() => new Uri(new Uri(BaseFileStorageURL.TrimEnd('/') + "/"), AssetBundleDir).ToString();
}
