using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Quenvar.DeepLink;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Ranks;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.QVConfig;

namespace Quenvar.Tests;

/// <summary>Start-ups that do not lead straight to the main menu.</summary>
public sealed class ClosedDoorTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("lirra-").FullName;
    LocalServer? server;

    TestGame Start(Func<ServerOptions, ServerOptions> change) => new(server = LocalServer.Start(change(Sandbox.GetServerOptions(folder))));

    static void AssertMessage(TestGame game, string titleKey) => Assert.Equal(titleKey.Get(), game.WaitFor("YesButton").Read("titleText"));

    [Fact]
    public void During_maintenance_only_the_owners_link_lets_a_game_in()
    {
        Faults.Expect("Invalid signature");
        const string Config = """{"skip_maintenance":true}""";
        using var game = Start(options => options with { Maintenance = new() { IsMaintenance = true } }).Play();
        AssertMessage(game, "common/maintenance-title");
        DeepLinkManager.Instance.SetDeepLink(new LinkSigner(Path.Combine(folder, "stranger")).Sign(Config));
        Assert.False(DialogManager.Instance.GetTopDialog()!.IsClosing);
        Open(new LinkSigner(folder).Sign(Config));
        game.WaitFor("agreeButton");
        Open("lirra://reward?key=none");
        GameRestart.RestartGame();
        game.Until(() => !GameRestart.IsRestarting);
        game.WaitFor("agreeButton");

        void Open(string link) => DeepLinkManager.Instance.SetDeepLink(game.World.Platform.OpenedLink = link);
    }

    [Theory]
    [InlineData(true, 1, "common/force-update-title"), InlineData(false, 0, "title/server-full-title")]
    public void A_game_that_is_turned_away_is_told_why(bool forcesUpdate, int places, string title)
    {
        using var game = Start(options => options with { ForcesUpdate = forcesUpdate, MaxGames = places }).Play();
        AssertMessage(game, title);
    }

    [Fact]
    public void A_banned_player_is_told_and_refused()
    {
        using var game = Start(options => options);
        var player = server!.AddPlayer(Life.PastTutorial);
        player.Write();
        Assert.True(server!.SetBan(player.PlayerID, true));
        AssertMessage(game.Play(), "title/ban-popup/title");
        Assert.False(game.Ask(new MatchHistoryRequest()).IsSuccess);
    }

    [Fact]
    public void A_certificate_counts_only_once_the_game_was_told_to_trust_it()
    {
        Faults.Expect("Certificate error");
        Faults.Expect("File download failed");
        using var key = RSA.Create(2048);
        using var made = new CertificateRequest("CN=lirra", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
            .CreateSelfSigned(DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        var certificate = SSLCertificate.LoadPFXData(made.Export(X509ContentType.Pfx, "word"), "word").Certificates[0];
        using var game = Start(options => options with { Certificate = certificate }).Play();
        AssertMessage(game, "common/no-internet-title");
        ServerTrust.Add(certificate);
        game.Press("YesButton").Press("agreeButton").Press("startGameButton").WaitFor("avatarTrigger");
        Assert.True(game.Backend.GetConnection(ConnectionType.GameServer).SSL);
    }

    [Fact]
    public void The_player_hears_once_that_the_store_was_damaged_and_a_link_waits_for_the_menu()
    {
        Faults.Expect("records cannot be read");
        File.WriteAllText(Path.Combine(folder, StoreOwner.FileName), "");
        using var game = Start(options => options);
        server!.AddPlayer(Life.PastTutorial).Write();
        game.World.Platform.OpenedLink = "lirra://match_history";
        AssertMessage(game.Play(), "title/recovery/title");
        game.Press("YesButton").Opened<MatchHistoryDialog>();
        GameRestart.RestartGame();
        game.Until(() => !CurrentPlayer.Exists);
        game.WaitFor("avatarTrigger");
    }

    [Fact]
    public void A_disk_that_takes_no_file_brings_one_message_at_the_sign_in()
    {
        using var game = Start(options => options);
        foreach (var file in new[] { "preferences.json", "languageData.json", "LocalGameData/PlayerData" })
            Directory.CreateDirectory(Path.Combine(game.Folder, file));
        game.Play().Press("agreeButton").WaitFor("startGameButton");
        AssertMessage(game.Press("startGameButton"), "title/authentication-fail-title");
    }

    [Fact]
    public void A_film_of_a_large_bundle_is_there_after_the_player_has_gone_on()
    {
        var content = TestFolders.CopyContent();
        var bundle = Path.Combine(content, "bundles", "later-films");
        File.WriteAllBytes(Path.Combine(bundle, "noise"), RandomNumberGenerator.GetBytes(2 << 20));
        File.Copy(ContentFiles.PathOf("films/IntroRivuvovu.json"), Path.Combine(bundle, "films", "TalonRank_ref.json"), overwrite: true);
        using var game = Start(options => options with { ContentFolder = content });
        server!.AddPlayer(Life.PastTutorial).Write();
        Assert.Null(CutscenesPlayer.Instance.Play(CutsceneIDs.TalonRank));
        game.Play().Press("continueButton").WaitFor("avatarTrigger");
        var ranks = GameData.Current;
        DialogManager.Show<RankProgressDialog>(dialog => dialog.Init(ranks.GetPVPRankByValue(7)!, ranks.GetPVPRankByValue(8)!));
        game.Press("nextButton");
        game.Until(() => game.World.Find<StoryboardPlayer>() is { IsPlaying: true, Time: > 0 });
    }

    public void Dispose()
    {
        server?.Dispose();
        Directory.Delete(folder, true);
    }
}
