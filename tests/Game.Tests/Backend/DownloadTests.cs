using System.Security.Cryptography;
using System.Text;
using Quenvar.Backend;
using Quenvar.DeepLink;
using Quenvar.Engine;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Server;
using Quenvar.QVConfig;
using Quenvar.Utilities;

namespace Quenvar.Tests;

public sealed class DownloadTests
{
    static readonly string folder = Directory.CreateTempSubdirectory("lirra-").FullName;

    /// <summary>A server whose only content are pictures.</summary>
    static LocalServer StartWith(string name, string text)
    {
        var content = Path.Combine(folder, Guid.NewGuid().ToString());
        Directory.CreateDirectory(Path.Combine(content, "pictures"));
        File.WriteAllText(Path.Combine(content, "pictures", name), text);
        File.WriteAllText(Path.Combine(content, "secret.png"), "secret");
        Directory.CreateDirectory(Path.Combine(content, "text"));
        File.WriteAllText(Path.Combine(content, "text", "localization.json"), """{"SupportedLanguages":[],"DefaultLanguageCode":"en"}""");
        return LocalServer.Start(new ServerOptions { Folder = content, ContentFolder = content });
    }

    static string AddressOf(LocalServer server, string path) => new Uri(new Uri(server.RemoteConfigURL), path).ToString();

    [Fact]
    public void A_file_is_fetched_once_for_all_and_only_when_it_is_newer()
    {
        using var server = StartWith("a b.png", "pixels");
        using var game = new TestGame(server);
        var url = AddressOf(server, "pictures/a%20b.png");
        List<RESTResponse> answers = [];

        FileDownloadService.Instance.Download(url, (_, response) => answers.Add(response));
        FileDownloadService.Instance.Download(url, (_, response) => answers.Add(response));
        game.Until(() => answers.Count == 2);
        Assert.Same(answers[0], answers[1]);
        Assert.Equal(("pixels", true, 6L), (answers[0].Raw, answers[0].IsDownloaded, answers[0].ContentLength));

        FileDownloadService.Instance.Download(url, (_, response) => answers.Add(response), answers[0].LastModified);
        game.Until(() => answers.Count == 3);
        Assert.Equal((true, false), (answers[2].IsSuccess, answers[2].IsDownloaded));

        // No address leads out of the folder.
        FileDownloadService.Instance.Download(AddressOf(server, "pictures/..%2Fsecret.png"), (_, response) => answers.Add(response));
        game.Until(() => answers.Count == 4);
        Assert.Equal(404, answers[3].StatusCode);
    }

    [Fact]
    public void A_picture_is_at_hand_in_the_next_run()
    {
        using var server = StartWith("banner.png", "pixels");
        using var game = new TestGame(server);
        var url = AddressOf(server, "pictures/banner.png");
        List<(bool, Picture?)> answers = [];
        void Answer(bool success, Picture? picture, string _) => answers.Add((success, picture));

        Assert.Null(RemoteSpriteService.Instance.DownloadSprite(url, Answer));
        game.Until(() => answers.Count == 1);
        RemoteSpriteService.Instance.Clear();
        Assert.NotNull(RemoteSpriteService.Instance.DownloadSprite(url, Answer));
        game.Until(() => answers.Count == 2);
        Assert.All(answers, answer => Assert.True(answer is (true, not null)));
    }

    [Fact]
    public void A_configuration_of_several_parts_is_merged_and_one_missing_part_fails_it()
    {
        using var server = StartWith("part.json", """{"game_server":{"baseFileStorageURL":"http://x"},"sponsor_quests":{"game_name":"lirra"}}""");
        using var game = new TestGame(server);
        var service = BaseRemoteConfigService<RemoteConfig>.Instance;
        List<bool> results = [];

        service.FetchRemoteConfig([server.RemoteConfigURL, "", AddressOf(server, "pictures/part.json")], (success, _, _) => results.Add(success));
        game.Until(() => results.Count == 1);
        Assert.Equal((true, "lirra", "127.0.0.1"), (results[0], service.Config!.RazEzeInfo!.GameName, service.Config.GameServer!.Host));

        service.FetchRemoteConfig([server.RemoteConfigURL, AddressOf(server, "nothing")], (success, _, _) => results.Add(success));
        game.Until(() => results.Count == 2);
        Assert.False(results[1]);
    }

    [Fact]
    public void Only_links_that_the_studio_signed_change_settings()
    {
        using var server = StartWith("a", "");
        using var game = new TestGame(server);
        using var studio = RSA.Create(2048);
        const string config = """{"skip_maintenance":true}""";
        var signature = Convert.ToBase64String(studio.SignData(Encoding.UTF8.GetBytes(config), HashAlgorithmName.SHA1, RSASignaturePadding.Pkcs1));
        string Link(string config) => $"qvcorvane://qvconfig/?config={Uri.EscapeDataString(config)}&signature={Uri.EscapeDataString(signature)}";

        DeepLinkManager.Instance.SetDeepLink(Link(config));
        using var handler = new QVConfigHandler(Convert.ToBase64String(studio.ExportSubjectPublicKeyInfo()));
        Assert.True(handler.Configs.SkipMaintenance);
        using var keyless = new QVConfigHandler("");
        Assert.False(keyless.Configs.SkipMaintenance);

        var updates = 0;
        handler.ConfigsUpdated += _ => updates++;
        DeepLinkManager.Instance.SetDeepLink(Link(config + " "));
        DeepLinkManager.Instance.SetDeepLink("lirra://reward?id=5");
        Assert.Equal(0, updates);
    }
}
