/*
 * Builds the form post that uploads a file directly to an S3 bucket, and the link under which it
 * can then be reached. BuildPostUploadRequest fills the placeholders of the configured policy,
 * encodes it as Base64, signs that text and returns a request with the file; sending it is up to
 * the caller. The policy and the form fields repeat the same values, which have to agree for the
 * storage to accept the upload.
 */
using System.Globalization;

namespace Quenvar.Backend;

/// <summary>The object storage for shared files, and the keys that sign uploads to it.</summary>
public sealed record S3Config
{
    public string UploadUrl { get; init; } = "";

    /// <summary>JSON with the placeholders {expiration}, {bucket}, {acl}, {credential} and {date}.</summary>
    public string Policy { get; init; } = "";
    public string BucketName { get; init; } = "";
    public string Acl { get; init; } = "";
    public string Region { get; init; } = "";

    /// <summary>The address of an uploaded object: {0} region, {1} bucket, {2} file.</summary>
    public string ShareLinkPattern { get; init; } = "";
    /// <summary>
    /// The keys come from functions, which are called anew for each request.
    /// </summary>
    public Func<string> GetAccessKeyID { get; init; } = () => "";
    public Func<string> GetSecretAccessKey { get; init; } = () => "";
}

/// <summary>Makes the signed form with which a file goes straight into a bucket of an object storage.</summary>
public sealed class AWSWebFormBuilder(S3Config config)
{
    public enum ContentType { HTML, IMAGE }

    const int RequestValidForSeconds = 60;

    /// <summary>
    /// A given utcNow must really be UTC, since a "Z" is appended without conversion.
    /// </summary>
    public RESTRequest BuildPostUploadRequest(string fileName, byte[] fileData, ContentType type, DateTime? utcNow = null)
    {
        // One instant serves the date stamp, the date and the expiration; reading the clock again
        // could straddle midnight and make them disagree.
        var now = utcNow ?? DateTime.UtcNow;
        var dateStamp = now.ToString("yyyyMMdd", CultureInfo.InvariantCulture);
        // The form's date has the shape yyyyMMddTHHmmssZ, while the expiration in the policy keeps
        // its dashes and colons.
        var date = GetISO8601StringFormat(now).Replace("-", "").Replace(":", "");
        var credential = FormSignature.GetCredential(config.GetAccessKeyID(), dateStamp, config.Region);
        // The signature covers this Base64 text, so the very same string must go into the "policy"
        // field.
        var policy = Encryption.ToBase64(config.Policy.Replace("/n", "")
            .Replace("{expiration}", GetISO8601StringFormat(now.AddSeconds(RequestValidForSeconds)))
            .Replace("{bucket}", config.BucketName).Replace("{acl}", config.Acl).Replace("{credential}", credential)
            .Replace("{date}", date));
        return new(config.UploadUrl)
        {
            Method = HttpMethod.Post,
            Params =
            [
                new("key", fileName), new("acl", config.Acl), new("x-amz-credential", credential),
                new("x-amz-algorithm", FormSignature.Algorithm),
                new("x-amz-date", date), new("policy", policy),
                new("x-amz-signature", FormSignature.Sign(policy, config.GetSecretAccessKey(), dateStamp, config.Region)),
                new("Content-Type", GetContentType(type)),
            ],
            FileData = new(fileName, GetContentType(type), fileData),
        };
    }

    /// <summary>
    /// Only composes the address, without asking whether the file has been uploaded.
    /// </summary>
    public Uri GetShareLink(string fileName) => new(string.Format(config.ShareLinkPattern, config.Region, config.BucketName, fileName));

    static string GetContentType(ContentType type) => type == ContentType.HTML ? "text/html" : "image/jpeg";

    static string GetISO8601StringFormat(DateTime time) => time.ToString("s", CultureInfo.InvariantCulture) + "Z";
}
