using System.Security.Cryptography;
using System.Text;

namespace Quenvar.Lirra.Data;

/// <summary>Secrets are random and long, so that one round of hashing is enough to keep them from whoever reads the store.</summary>
public static class AccountSecret
{
    public static string Make() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
    public static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
