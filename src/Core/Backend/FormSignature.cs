using System.Security.Cryptography;
using System.Text;

namespace Quenvar.Backend;

/// <summary>Signs the policy of an upload form as object storages ask for it (Signature Version 4).</summary>
public static class FormSignature
{
    public const string Algorithm = "AWS4-HMAC-SHA256";
    const string Service = "s3";
    const string RequestType = "aws4_request";

    /// <summary>The key's id and the scope of the signature.</summary>
    public static string GetCredential(string keyID, string date, string region) => $"{keyID}/{date}/{region}/{Service}/{RequestType}";

    /// <param name="secret">Belongs to the key of the credential.</param>
    /// <param name="date">The day as "yyyyMMdd".</param>
    public static string Sign(string policy, string secret, string date, string region)
    {
        var key = new[] { date, region, Service, RequestType }.Aggregate(Encoding.UTF8.GetBytes("AWS4" + secret), Sign);
        return Convert.ToHexStringLower(Sign(key, policy));
    }

    static byte[] Sign(byte[] key, string text) => HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(text));
}
