using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Serialization;
using Quenvar.DeepLink;
using Quenvar.Engine;
using Quenvar.Json;

namespace Quenvar.QVConfig;

/// <summary>The settings that a signed link can change on this machine.</summary>
public sealed record ConfigsModel
{
    /// <summary>Lets a tester play during maintenance.</summary>
    [JsonPropertyName("skip_maintenance")] public bool SkipMaintenance { get; init; }
}

/// <summary>Takes settings from links that the studio signed, and from no others; without a key it takes none.</summary>
public sealed class QVConfigHandler : IDisposable
{
    const string ConfigKey = "config";
    const string SignatureKey = "signature";

    readonly RSA? key;

    /// <param name="publicKey">Base64 of the studio's SubjectPublicKeyInfo.</param>
    public QVConfigHandler(string publicKey)
    {
        if (publicKey != "")
        {
            key = RSA.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
        }
        // A signed link counts until the program ends, whatever was opened after it.
        foreach (var url in World.Current.Platform.OpenedLinks)
            if (DeepLinkData.Parse(url, DeepLinkManager.Schemes) is { } link)
                Examine(link);
        DeepLinkManager.Instance.DeepLinkInvoked += Examine;
    }

    /// <summary>Each accepted link replaces them all.</summary>
    public ConfigsModel Configs { get; private set; } = new();
    public event Action<ConfigsModel>? ConfigsUpdated;

    void Examine(DeepLinkData link)
    {
        if (!link.Parameters.TryGetValue(ConfigKey, out var config) || !link.Parameters.TryGetValue(SignatureKey, out var signature))
            return;
        if (!IsSigned(config, signature))
        {
            EngineLog.Error("Invalid signature");
            return;
        }
        SafeInvoke.Invoke(() =>
        {
            Configs = JsonText.Read<ConfigsModel>(config)!;
            ConfigsUpdated?.Invoke(Configs);
        });
    }

    bool IsSigned(string config, string signature)
    {
        try
        {
            return key != null && key.VerifyData(Encoding.UTF8.GetBytes(config), Convert.FromBase64String(signature),
                HashAlgorithmName.SHA1, RSASignaturePadding.Pkcs1);
        }
        catch (FormatException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        if (DeepLinkManager.HasInstance)
            DeepLinkManager.Instance.DeepLinkInvoked -= Examine;
        key?.Dispose();
    }
}
