using System.Security.Cryptography;
using System.Text;

namespace Quenvar.Utilities;

/// <summary>Ciphers, checksums and the signature of game-server requests.</summary>
public static class Encryption
{
    public static byte[] EncryptStringToBytes(string stringToEncrypt, byte[] key, byte[] iv)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        return aes.EncryptCbc(Encoding.UTF8.GetBytes(stringToEncrypt), iv);
    }

    public static string DecryptStringFromBytes(byte[] encryptedText, byte[] key, byte[] iv)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        return Encoding.UTF8.GetString(aes.DecryptCbc(encryptedText, iv));
    }

    /// <summary>A fresh random key of 256 bits with its starting vector.</summary>
    public static byte[] GenerateEncryptKey(out byte[] iv)
    {
        iv = RandomNumberGenerator.GetBytes(16);
        return RandomNumberGenerator.GetBytes(32);
    }

    /// <summary>MD5 in lower-case hexadecimal: tells versions of content apart, protects nothing.</summary>
    public static string CheckSum(string utf8String) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(utf8String)));

    public static string CheckSum(Stream stream) => Convert.ToHexStringLower(MD5.HashData(stream));

    /// <summary>Signs a request: the values of its parameters, in the ordinal order of their names, under the shared password.</summary>
    public static string GenerateRequestHash(IEnumerable<KeyValuePair<string, string?>> parameters, string password)
    {
        Check.That(!string.IsNullOrEmpty(password), "Missing Network Password");
        var values = string.Concat(parameters.OrderBy(parameter => parameter.Key, StringComparer.Ordinal)
            .Select(parameter => parameter.Value));
        return Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(password), Encoding.UTF8.GetBytes(values)));
    }

    public static string ToBase64(byte[] bytes) => Convert.ToBase64String(bytes);
    public static string ToBase64(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));
    public static byte[] FromBase64ToByte(string base64) => Convert.FromBase64String(base64);
    public static string FromBase64(string base64) => Encoding.UTF8.GetString(Convert.FromBase64String(base64));
}
