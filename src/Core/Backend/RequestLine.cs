using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Quenvar.Build;
using Quenvar.Json;

namespace Quenvar.Backend;

/// <summary>
/// A game request as it travels: <c>{"action":...,"params":{...}}</c>, every value a text, signed with the server's password.
/// </summary>
public sealed record RequestLine(
    [property: JsonPropertyName("action")] string Action,
    [property: JsonPropertyName("params")] IReadOnlyDictionary<string, string> Parameters)
{
    const string SignatureKey = "passwd", VersionKey = "client_version";

    [JsonIgnore] public bool IsCompressed => Parameters.GetValueOrDefault("zip") == "1";
    [JsonIgnore] public bool IsOfThisBuild => Parameters.GetValueOrDefault(VersionKey) == BuildInfo.GetBuildNumber();

    /// <summary>The request's own parameters with those that every request carries.</summary>
    public static SortedDictionary<string, string> Sign(GameRequest request, Connection connection)
    {
        var parameters = RequestForm.Of(request.GetType()).Write(request);
        parameters[VersionKey] = BuildInfo.GetBuildNumber();
        parameters["apiVersion"] = connection.APIVersion;
        parameters["zip"] = connection.Compression ? "1" : "0";
        parameters[SignatureKey] = Encryption.GenerateRequestHash(parameters!, connection.Password);
        return parameters;
    }

    public static string Write(GameRequest request, Connection connection) =>
        JsonText.Write(new RequestLine(request.ActionName, Sign(request, connection)));

    /// <summary>Fails with a <see cref="JsonException"/> when the line is no request.</summary>
    public static RequestLine Read(ReadOnlyMemory<byte> line) =>
        JsonSerializer.Deserialize<RequestLine>(line.Span, JsonText.Options) is { Action: not null, Parameters: not null } read
            && !read.Parameters.Values.Contains(null)
            ? read : throw new JsonException("Not a request");

    public bool IsSignedWith(string password)
    {
        if (!Parameters.TryGetValue(SignatureKey, out var given))
            return false;
        var expected = Encryption.GenerateRequestHash(Parameters.Where(parameter => parameter.Key != SignatureKey)!, password);
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(given), Encoding.UTF8.GetBytes(expected));
    }
}
