using System.Net.Security;
using System.Security.Cryptography.X509Certificates;

namespace Quenvar.Backend;

/// <summary>The certificates of PKCS#12 data, with their private key. A wrong password throws a cryptographic exception.</summary>
public sealed class SSLCertificate
{
    SSLCertificate(X509Certificate2Collection certificates) => Certificates = certificates;

    public X509Certificate2Collection Certificates { get; }

    public static SSLCertificate LoadPFXData(byte[] pfxData, string? password) =>
        new(X509CertificateLoader.LoadPkcs12Collection(pfxData, password));

    public static SSLCertificate LoadPFXFromFileSystem(string fileName, string? password) =>
        LoadPFXData(FileWrapper.LoadAsByteArray(fileName), password);
}

/// <summary>Accepts the TLS certificates that the system trusts, and those added here.</summary>
public static class ServerTrust
{
    static volatile string[] trusted = [];

    /// <summary>Accepts a server that shows exactly this certificate, under whatever name it is reached.</summary>
    public static void Add(X509Certificate certificate) => trusted = [.. trusted, certificate.GetRawCertDataString()];

    public static bool ValidateServerCertificate(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors errors)
    {
        if (errors == SslPolicyErrors.None || certificate != null && trusted.Contains(certificate.GetRawCertDataString()))
            return true;
        EngineLog.Error($"Certificate error: {errors}. A server's own certificate is named with --trust FILE.");
        return false;
    }
}
