using System.Security.Cryptography;

namespace Quenvar.Backend;

/// <summary>Uploads pictures and pages to the storage of the game server, where others can open them.</summary>
public static class SharedFiles
{
    const string Policy =
        """{"expiration":"{expiration}","conditions":[{"bucket":"{bucket}"},{"acl":"{acl}"},{"x-amz-credential":"{credential}"},{"x-amz-date":"{date}"}]}""";

    /// <summary>
    /// Calls back with the link that opens the file, or with null when it was not taken. Nobody finds the file without the link.
    /// </summary>
    /// <param name="playerKey">The key that the signed-in player got from the server; it signs the form.</param>
    public static void Upload(byte[] data, AWSWebFormBuilder.ContentType type, string playerKey, Action<Uri?> answered)
    {
        var backend = BackendService.Instance;
        var builder = new AWSWebFormBuilder(
            GetStorage(backend.GetConnection(ConnectionType.GameServer), backend.PlayerID ?? "", playerKey));
        var name = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16))
            + (type == AWSWebFormBuilder.ContentType.HTML ? ".html" : ".jpg");
        backend.REST.SendImmediately(builder.BuildPostUploadRequest(name, data, type, backend.ServerDateTime),
            response => answered(response.IsSuccess ? builder.GetShareLink(name) : null));
    }

    static S3Config GetStorage(Connection server, string playerID, string playerKey)
    {
        var bucket = server.BaseFileStorageURL.TrimEnd('/') + "/shared";
        return new()
        {
            UploadUrl = bucket, ShareLinkPattern = bucket + "/{2}", BucketName = "shared", Acl = "public-read",
            Region = "home", Policy = Policy,
            GetAccessKeyID = () => playerID, GetSecretAccessKey = () => playerKey,
        };
    }
}
