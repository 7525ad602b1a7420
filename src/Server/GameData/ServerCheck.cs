namespace Quenvar.Lirra.Server;

/// <summary>The server's part of "lirra check": runs the content check of every feature, on a temporary server.</summary>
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
            return server.Run<string[]>(_ => [.. server.Features.SelectMany(feature => feature.CheckContent())]);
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
