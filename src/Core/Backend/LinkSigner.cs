using System.Security.Cryptography;
using System.Text;

namespace Quenvar.QVConfig;

/// <summary>The key pair with which the owner of a server signs configuration links. It is stored among the server's secrets.</summary>
public sealed class LinkSigner(string serverFolder)
{
    const string KeyName = "link-key";

    readonly Secrets secrets = new(Path.Combine(serverFolder, "secrets"));

    /// <summary>Base64 of the SubjectPublicKeyInfo. The first call makes the key pair.</summary>
    public string PublicKey
    {
        get
        {
            using var key = OpenKey();
            return Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());
        }
    }

    /// <summary>The link for a configuration.</summary>
    public string Sign(string config)
    {
        using var key = OpenKey();
        var signature = Convert.ToBase64String(key.SignData(Encoding.UTF8.GetBytes(config),
            HashAlgorithmName.SHA1, RSASignaturePadding.Pkcs1));
        return $"qvcorvane://qvconfig?config={Uri.EscapeDataString(config)}&signature={Uri.EscapeDataString(signature)}";
    }

    RSA OpenKey()
    {
        var key = RSA.Create(2048);
        key.ImportFromPem(secrets.Get(KeyName, key.ExportPkcs8PrivateKeyPem));
        return key;
    }
}
