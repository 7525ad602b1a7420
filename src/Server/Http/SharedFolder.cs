using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Quenvar.Json;

namespace Quenvar.Lirra.Server;

/// <summary>
/// The pictures and pages that players share, by names that nobody can guess. Only a signed form brings one; a name is taken once,
/// and the oldest files make room for new ones.
/// </summary>
sealed partial class SharedFolder(string folder, string password, ServerClock clock)
{
    const int mostFiles = 200;

    readonly Lock gate = new();

    [GeneratedRegex(@"^[A-Za-z0-9_-]{32,100}\.(jpg|html)\z")] private static partial Regex SafeName { get; }

    public HttpAnswer Find(string name) => SafeName.IsMatch(name) ? HttpAnswer.FromFile(new(Path.Combine(folder, name))) : HttpAnswer.NotFound;

    public HttpAnswer Take(HttpRequest request)
    {
        var form = FormReader.Read(request.ContentType, request.Body);
        if (!form.TryGetValue("key", out var key) || !form.TryGetValue("file", out var file) || !IsSigned(form))
            return new(HttpStatusCode.Forbidden, []);
        var name = Encoding.UTF8.GetString(key.Span);
        if (!SafeName.IsMatch(name))
            return new(HttpStatusCode.BadRequest, []);
        lock (gate)
        {
            var path = Path.Combine(folder, name);
            if (File.Exists(path))
                return new(HttpStatusCode.Conflict, []);
            FileWrapper.Save(path, file.Span);
            foreach (var old in new DirectoryInfo(folder).GetFiles().OrderByDescending(other => other.LastWriteTimeUtc).Skip(mostFiles))
                old.Delete();
        }
        return new(HttpStatusCode.NoContent, []);
    }

    /// <summary>Whoever was told the server's password may upload, until his form is too old.</summary>
    bool IsSigned(IReadOnlyDictionary<string, ReadOnlyMemory<byte>> form)
    {
        var (policy, signature) = (Text("policy"), Text("x-amz-signature"));
        if (Text("x-amz-credential").Split('/') is not [_, var date, var region, ..] || !CryptographicOperations.FixedTimeEquals(
            Encoding.UTF8.GetBytes(FormSignature.Sign(policy, password, date, region)), Encoding.UTF8.GetBytes(signature)))
            return false;
        try
        {
            return JsonText.Read<Policy>(Convert.FromBase64String(policy))?.Expiration >= clock.Now;
        }
        catch (Exception failure) when (failure is FormatException or JsonException)
        {
            return false;
        }

        string Text(string field) => Encoding.UTF8.GetString(form.GetValueOrDefault(field).Span);
    }

    sealed record Policy([property: JsonPropertyName("expiration")] DateTime Expiration);
}
