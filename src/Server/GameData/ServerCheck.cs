namespace Quenvar.Lirra.Server;

/// <summary>
/// The server's part of "lirra check": runs the content check of every feature on a temporary server, and finds requests without an action.
/// </summary>
public static class ServerCheck
{
    public static IReadOnlyList<string> Findings(string contentFolder)
    {
        var folder = Directory.CreateTempSubdirectory("lirra-check-");
        try
        {
            var options =
                new ServerOptions { Folder = folder.FullName, ContentFolder = contentFolder, StoppedAt = DateTime.UtcNow, Seed = 1 };
            using var server = LocalServer.Start(options);
            return server.Run<string[]>(_ =>
            [
                .. server.Features.SelectMany(feature => feature.CheckContent()),
                .. server.Requests.Unanswered.Select(request => $"No action answers {request.Name}."),
            ]);
        }
        catch (InvalidDataException unreadableTable)
        {
            return [unreadableTable.Message];
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}
