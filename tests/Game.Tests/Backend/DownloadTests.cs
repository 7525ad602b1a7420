using System.IO.Compression;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Quenvar.AssetBundle;
using Quenvar.DeepLink;
using Quenvar.Json;
using Quenvar.Lirra.Server;
using Quenvar.QVConfig;

namespace Quenvar.Tests;

public sealed class DownloadTests
{
    static LocalServer StartWith(string name, string text) => StartWith((name, Encoding.UTF8.GetBytes(text)));

    /// <summary>A server with these pictures.</summary>
    static LocalServer StartWith(params (string Name, byte[] Data)[] files)
    {
        var content = TestFolders.CopyContent();
        foreach (var (name, data) in files)
            File.WriteAllBytes(Path.Combine(content, "pictures", name), data);
        File.WriteAllText(Path.Combine(content, "secret.png"), "secret");
        return LocalServer.Start(new ServerOptions { Folder = content, ContentFolder = content });
    }

    static string AddressOf(LocalServer server, string path) => new Uri(new Uri(server.RemoteConfigURL), path).ToString();

    [Fact]
    public void A_file_is_fetched_once_for_all_and_only_when_it_is_newer()
    {
        Faults.Expect("code: 404");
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
        using var pixel = new SkiaSharp.SKBitmap(1, 1);
        using var server = StartWith(("banner.png", pixel.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100).ToArray()));
        using var game = new TestGame(server);
        const string Url = "pictures/banner.png";
        List<(bool, Picture?)> answers = [];
        void Answer(bool success, Picture? picture, string _) => answers.Add((success, picture));

        Assert.Null(RemoteSpriteService.Instance.DownloadSprite(Url, Answer));
        game.Until(() => answers.Count == 1);
        RemoteSpriteService.Instance.Clear();
        Assert.NotNull(RemoteSpriteService.Instance.DownloadSprite(Url, Answer));
        game.Until(() => answers.Count == 2);
        Assert.All(answers, answer => Assert.True(answer is (true, not null)));
    }

    [Fact]
    public void A_painted_picture_is_fetched_ahead_and_not_again_while_it_stays_the_same()
    {
        using var game = new TestGame().Connect();
        const string Url = "pictures/menu-ember-box.png";
        RemoteSpriteService.Instance.Fetch(Url);
        game.Until(() => RemoteSpriteService.Instance.HasCopy(Url));
        RESTResponse? answer = null;
        FileDownloadService.Instance.Download(ServerAddress.Resolve(Url), (_, response) => answer = response, DateTime.UtcNow);
        game.Until(() => answer != null);
        Assert.Equal((true, false), (answer!.IsSuccess, answer.IsDownloaded));
    }

    [Fact]
    public void A_configuration_of_several_parts_is_merged_and_one_missing_part_fails_it()
    {
        Faults.Expect("code: 404");
        // The parts arrive in any order, so the checked members are each in only one of them.
        using var server = StartWith("live.json",
            """{"game_server":{"baseFileStorageURL":"http://x"},"maintenance":{"titles":{"en":"Soon"}}}""");
        using var game = new TestGame(server);
        var service = BaseRemoteConfigService<RemoteConfig>.Instance;
        List<bool> results = [];

        service.FetchRemoteConfig([server.RemoteConfigURL, "", "pictures/{environment}.json"],
            (success, _, _) => results.Add(success));
        game.Until(() => results.Count == 1);
        Assert.Equal((true, "Soon", "127.0.0.1"), (results[0], service.Config!.Maintenance!.Titles["en"], service.Config.GameServer!.Host));

        service.FetchRemoteConfig([server.RemoteConfigURL, AddressOf(server, "nothing")], (success, _, _) => results.Add(success));
        game.Until(() => results.Count == 2);
        Assert.False(results[1]);
    }

    [Fact]
    public void Whoever_has_the_link_sees_what_a_player_shared_and_nothing_else()
    {
        Faults.Expect("code: 404");
        using var game = new TestGame().Connect();
        var key = game.Register().Utils.Crypt.Key;
        var page = Encoding.UTF8.GetBytes("<title>\r\n--A blow</title>");
        var (link, answers) = ((Uri?)null, 0);
        SharedFiles.Upload(page, AWSWebFormBuilder.ContentType.HTML, key, uri =>
        {
            link = uri;
            answers++;
        });
        game.Until(() => answers == 1);
        Assert.Equal((200, Encoding.UTF8.GetString(page)), Fetch(link!.ToString()));

        // Too many files of one player replace only his own oldest, and the server's password is no signing key.
        var owner = game.Backend.PlayerID;
        var otherKey = game.Register().Utils.Crypt.Key;
        Uri?[] links = [.. Enumerable.Range(0, SharedFolder.FilesPerPlayer + 1).Select(_ => Upload(otherKey))];
        Assert.Equal([200, 404, 200], new[] { link, links[0], links[1] }.Select(shared => Fetch($"{shared}").Item1));
        game.Backend.PlayerID = owner;
        Assert.Null(Upload(game.Config.GameServer!.Password));

        Uri? Upload(string signingKey)
        {
            List<Uri?> answer = [];
            SharedFiles.Upload(page, AWSWebFormBuilder.ContentType.HTML, signingKey, answer.Add);
            game.Until(() => answer.Count == 1);
            return answer[0];
        }

        // A strange name, a forged signature, a page that is too long.
        var storage = game.Config.GameServer!.BaseFileStorageURL + "shared";
        Assert.Equal(404, Fetch(storage + "/..%2Flirra.db").Item1);
        using var forged = new MultipartFormDataContent
        {
            { new StringContent(new string('a', 32) + ".jpg"), "key" }, { new ByteArrayContent(page), "file" },
        };
        using var client = new HttpClient();
        using var upload = new HttpRequestMessage(HttpMethod.Post, storage) { Content = forged };
        Assert.Equal(HttpStatusCode.Forbidden, client.Send(upload, TestContext.Current.CancellationToken).StatusCode);
        SharedFiles.Upload(new byte[3 << 20], AWSWebFormBuilder.ContentType.IMAGE, key, uri =>
        {
            link = uri;
            answers++;
        });
        game.Until(() => answers == 2);
        Assert.Null(link);

        (int, string) Fetch(string url)
        {
            RESTResponse? answer = null;
            FileDownloadService.Instance.Download(url, (_, response) => answer = response);
            game.Until(() => answer != null);
            return (answer!.StatusCode, answer.Raw);
        }
    }

    [Fact]
    public void Bundles_of_assets_are_fetched_once_and_a_missing_or_damaged_one_is_given_up()
    {
        Faults.Expect("code: 404");
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create, leaveOpen: true))
        using (var writer = new StreamWriter(zip.CreateEntry("Icons/Flag.txt").Open()))
            writer.Write("red");
        var ui = archive.ToArray();
        var noise = "no archive"u8.ToArray();
        using var server = StartWith(("ui", ui), ("noise", noise),
            ("table", Table("ui", ui)), ("longer", Table("lost", ui)), ("damaged", Table("noise", noise)));
        using var game = new TestGame(server);
        game.Backend.AddConnection(new() { BaseFileStorageURL = AddressOf(server, "pictures/") });

        var bundles = Start("table");
        Assert.Equal(ui.Length, bundles.TotalAssetBundleSize);
        bundles.StartDownloadAssetBundle();
        game.Until(() => bundles.AreAllAssetBundlesReady);
        Assert.Equal("red", Encoding.UTF8.GetString(bundles.LoadAsset("icons/FLAG")!));
        Assert.Equal("red", game.World.Assets.TryLoad<string>("icons/flag.txt"));
        bundles.UnloadAsset("icons/flag");
        Assert.True(bundles.HasReference("icons/flag"));
        game.World.Assets.UnloadAll();
        Assert.False(bundles.HasReference("icons/flag"));
        bundles.Destroy();
        Assert.Equal(0, Start("table").TotalAssetBundleSize);

        foreach (var (manifest, expectedRetries) in new[] { ("longer", 10), ("damaged", 0) })
        {
            bundles = Start(manifest);
            var (retries, problem) = (0, "");
            bundles.DownloadRetrying += _ => retries++;
            bundles.DownloadFailed += told => problem = told;
            bundles.StartDownloadAssetBundle();
            game.Until(() => problem != "", 30);
            Assert.Equal((expectedRetries, false), (retries, bundles.IsDownloadingBundle));
        }

        static byte[] Table(string name, byte[] bundle) => Encoding.UTF8.GetBytes(JsonText.Write(new AssetBundleSizeModel
        {
            AssetInfoDict = new Dictionary<string, AssetBundleSizeInfo>
            {
                [name] = new() { AssetHash = Convert.ToHexStringLower(MD5.HashData(bundle)), AssetSize = bundle.Length },
            },
        }));

        QVAssetBundleManager Start(string manifest)
        {
            var (manager, isKnown) = (QVAssetBundleManager.Instance, false);
            manager.BundlesSizeDataReady += () => isKnown = true;
            manager.Init(manifest, "{base_url}{bundle_name}");
            game.Until(() => isKnown);
            return manager;
        }
    }

    [Fact]
    public void Newer_films_are_fetched_once()
    {
        using var game = new TestGame().Connect();
        var films = Fetch();
        Assert.True(films.TotalDownloadSize > 0);
        var isDone = false;
        films.DownloadSuccess += () => isDone = true;
        films.Download();
        game.Until(() => isDone);
        Assert.Equal(ContentFiles.ReadText("films/IntroRivuvovu.json"),
            File.ReadAllText(films.GetDownloadedFilePath(CutsceneIDs.IntroRivuvovu)!["file://".Length..]));
        Assert.Equal(0, Fetch().TotalDownloadSize);

        CutsceneVideosManager Fetch()
        {
            var manager = new CutsceneVideosManager();
            manager.FetchPendingDownloads();
            game.Until(() => manager.IsPendingDownloadsFetched);
            return manager;
        }
    }

    [Fact]
    public void Only_links_that_the_studio_signed_change_settings()
    {
        Faults.Expect("Invalid signature");
        using var server = StartWith("a", "");
        using var game = new TestGame(server);
        using var studio = RSA.Create(2048);
        const string Config = """{"skip_maintenance":true}""";
        var signature = Convert.ToBase64String(
            studio.SignData(Encoding.UTF8.GetBytes(Config), HashAlgorithmName.SHA1, RSASignaturePadding.Pkcs1));
        string Link(string config) =>
            $"qvcorvane://qvconfig/?config={Uri.EscapeDataString(config)}&signature={Uri.EscapeDataString(signature)}";

        DeepLinkManager.Instance.SetDeepLink(Link(Config));
        using var handler = new QVConfigHandler(Convert.ToBase64String(studio.ExportSubjectPublicKeyInfo()));
        Assert.True(handler.Configs.SkipMaintenance);
        using var keyless = new QVConfigHandler("");
        Assert.False(keyless.Configs.SkipMaintenance);

        var updates = 0;
        handler.ConfigsUpdated += _ => updates++;
        DeepLinkManager.Instance.SetDeepLink(Link(Config + " "));
        DeepLinkManager.Instance.SetDeepLink("lirra://reward?id=5");
        Assert.Equal(0, updates);
    }
}
