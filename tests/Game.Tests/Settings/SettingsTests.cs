/*
 * Plays the settings screen as a user would: a TestGame runs the game, Press and Until drive its
 * buttons, and the results are read from game.World and the SettingsManager singleton. The first
 * tests call QualitySettingsManager directly and need their device or saved quality in place
 * before Initialize. The later ones go through dialogs, sign-out, the links to web pages and the
 * choice of language.
 */
using System.Globalization;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Lirra.Shop;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class SettingsTests
{
    static SettingsManager Settings => SettingsManager.Instance;

    /// <summary>
    /// The rows differ from the first by little: an unknown speed or unknown graphics memory (null)
    /// costs one step and gives Medium, while a known 0 MB gives Low. Low goes with 30 frames, the
    /// others with 60.
    /// </summary>
    [Theory]
    [InlineData(8, 3600, 8192, QualityLevel.High, 60)]
    [InlineData(8, 3600, null, QualityLevel.Medium, 60)]
    [InlineData(8, null, 8192, QualityLevel.Medium, 60)]
    [InlineData(4, 1600, null, QualityLevel.Low, 30)]
    [InlineData(8, 3600, 0, QualityLevel.Low, 30)]
    public void A_first_start_suits_the_machine(int cores, int? speed, int? graphicsMemory, QualityLevel quality, int frameRate)
    {
        using var game = new TestGame();
        game.World.Device = new() { ProcessorCount = cores, ProcessorMHz = speed, GraphicsMemoryMB = graphicsMemory, MemoryMB = 8000 };
        QualitySettingsManager.Instance.Initialize();
        Assert.Equal((quality, frameRate), (game.World.Quality, Settings.FrameRate));
    }

    [Fact]
    public void A_saved_quality_without_a_frame_rate_gets_one()
    {
        using var game = new TestGame();
        // Just the quality is set, so Initialize has to keep it and add the frame rate that suits
        // Medium.
        Settings.GraphicQualityLevel = QualityLevel.Medium;
        QualitySettingsManager.Instance.Initialize();
        Assert.Equal(60, Settings.FrameRate);
    }

    [Fact]
    public void Only_a_yes_changes_frame_rate_or_quality_and_the_restart_keeps_the_volumes()
    {
        using var game = new TestGame().Play(Life.PastTutorial).GoHome().Press("SettingsButton");
        game.Press("highRateToggle").Press("NoButton").WaitFor("lowRateToggle");
        // After a No the toggle has to go back to the low rate by itself, so the screen agrees
        // with the setting again.
        game.Until(() => ((Toggle)game.World.FindButton("lowRateToggle")!).IsOn);
        game.Press("lowRateToggle");
        Assert.Equal((30, 30), (Settings.FrameRate, game.World.TargetFrameRate));
        game.Press("highRateToggle").Press("YesButton").Until(() => Settings.FrameRate == 60 && game.World.TargetFrameRate == 60);

        // The question about the quality is left in several ways without a Yes: by going home, by
        // the home button and a No, and by way of the shop. The quality is checked once after them
        // and must still be Low.
        game.Press("mediumQualityToggle").GoHome().Press("SettingsButton");
        game.Press("mediumQualityToggle").Press("HomeButton").Press("NoButton").Press("SettingsButton");
        var gems = game.Press("mediumQualityToggle").Opened<NewSettingDialog>().Object.GetAllInChildren<CurrencyButton>()
            .Single(button => button.Name == "hardCurrencyButton");
        // Click itself is the condition, so it is tried again until it reports that the click was
        // taken.
        game.Until(gems.Object.GetAllInChildren<Button>().Single().Click);
        game.Press("NoButton").Opened<ShopDialog>();
        game.GoHome().Press("SettingsButton");
        Assert.Equal(QualityLevel.Low, game.World.Quality);

        // Several changes are gathered before the one Yes. The quality needs a restart, seen by
        // the Loader scene, and the volume and the blood setting must come through it.
        game.Press("mediumQualityToggle").Press("bloodVFXSettingButton").Press("lowRateToggle");
        game.World.FindAll<Slider>().Single(slider => slider.Name == "backgroundMusicSlider").Value = .25f;
        game.Press("BackButton").Press("YesButton").Until(() => game.World.ActiveScene.Name == GameScenes.Loader);
        Assert.Equal((QualityLevel.Medium, .25f, false), (game.World.Quality, Settings.BackgroundVolume, Settings.ShowBloodVFX));
        game.GoHome();
        Assert.Equal(30, game.World.TargetFrameRate);
    }

    [Fact]
    public void The_music_comes_back_after_the_credits_and_a_fight_takes_the_saved_frame_rate()
    {
        using var game = new TestGame().Play(Life.PastTutorial).GoHome().Press("SettingsButton").Press("creditsButton");
        // Escape must reach the credits, so the tap waits until their dialog is on top and fully
        // open.
        game.Until(() => DialogManager.Instance.GetTopDialog() is CutscenesPlayerDialog { IsOpened: true });
        game.World.Input.Tap(Key.Escape);
        game.WaitFor("creditsButton").Until(MainBGMPlayer.IsPlaying);

        Assert.Equal(60, game.World.TargetFrameRate);
        // The menu runs at 60 whatever the fight uses; the target has to drop to 30 once the
        // battle is entered.
        game.GoHome().Press("BattleButton").Until(() => game.World.TargetFrameRate == 30);
    }

    [Fact]
    public void Whoever_signs_out_meets_the_terms_again_and_finds_his_fighter_by_his_account()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome().Press("SettingsButton");
        // Taken before the account is linked, to be compared after signing out and in again.
        var (id, gold) = (CurrentPlayer.Profile.PlayerId, CurrentPlayer.Profile.SoftCurrency);
        // The blood setting is switched off here so that its return to true after the sign-out
        // shows that the local settings were reset.
        game.Press("bloodVFXSettingButton").Press("loginButton").Press("accountLoginButton");
        game.Until(() => game.World.FindButton("loginButton")?.Text == "Sign out");

        // The same button now signs out, since its text changed to "Sign out" above.
        game.Press("loginButton").Press("YesButton").Press("agreeButton");
        Assert.True(Settings.ShowBloodVFX);
        game.Press("accountLoginButton").Until(() => CurrentPlayer.Exists);
        Assert.Equal((id, gold), (CurrentPlayer.Profile.PlayerId, CurrentPlayer.Profile.SoftCurrency));
    }

    [Fact]
    public void A_due_rating_opens_once_and_every_link_leads_to_a_page()
    {
        using var game = new TestGame();
        var browser = new Browser();
        // The platform is replaced before play starts, so that the store link and the others land
        // in browser.Opened instead of leaving the test.
        game.World.Platform = browser;
        Settings.RateUsState = RateUsPopupState.AutoShow;
        game.Play(Life.PastTutorial).WaitFor("star1");
        // Three stars must not offer the store, four must.
        game.Press("star3");
        Assert.Null(game.World.FindButton("storeButton"));
        game.Press("star4").Press("storeButton").GoHome().Press("SettingsButton").Press("helpButton").Press("termOfUseButton");
        game.Press("termsOfUseButton").Press("policyButton").Press("infoButton");
        ServerAddress.OpenPage(GameData.Current.GetPublisherConfig()!.BanUrl);
        Assert.Equal(RateUsPopupState.AlreadyShow, Settings.RateUsState);

        using var client = new HttpClient();
        // Each address is fetched twice, as opened and with the language switched to German. An
        // address without "language=en" would give the same page twice and lower the count below.
        var pages = browser.Opened.SelectMany(url => new[] { url, url.Replace("language=en", "language=de") })
            .Select(url => new StreamReader(client.Send(new(HttpMethod.Get, url)).EnsureSuccessStatusCode().Content.ReadAsStream())
                .ReadToEnd());
        // Twelve different texts are six pages in two languages. Cutting at the heading keeps
        // differences in the page head from counting, and a page without one makes the slice
        // throw.
        Assert.Equal(12, pages.Select(page => page[page.IndexOf("<h1>", StringComparison.Ordinal)..]).Distinct().Count());
    }

    /// <summary>
    /// Finnish is not offered, so the browser's second choice, de-AT, leads to German. A language
    /// in the address goes before the browser's, and unknown addresses still get a readable page
    /// with their 404.
    /// </summary>
    [Theory]
    [InlineData("", 200, "Über dieses Spiel")]
    [InlineData("pages/help?language=en", 200, "Help")]
    [InlineData("pages/vouchers", 404, "Hier ist nichts")]
    [InlineData("nowhere", 404, "Hier ist nichts")]
    public void Every_address_shows_a_page_in_the_language_of_the_browser(string path, int status, string title)
    {
        using var game = new TestGame().Connect();
        using var browser = new HttpClient { DefaultRequestHeaders = { { "Accept-Language", "fi, de-AT;q=0.9, en;q=0.8" } } };
        var cancellation = TestContext.Current.CancellationToken;
        using var answer = browser.Send(new(HttpMethod.Get, ServerAddress.Resolve("/" + path)), cancellation);
        Assert.Equal(status, (int)answer.StatusCode);
        Assert.Contains($"<h1>{title}</h1>", new StreamReader(answer.Content.ReadAsStream(cancellation)).ReadToEnd());
    }

    [Fact]
    public void A_system_in_a_missing_language_is_asked_before_the_terms()
    {
        // Set before the game is created, because the language is chosen during the start.
        CultureInfo.CurrentUICulture = new("fi-FI");
        using var game = new TestGame().Play().WaitFor("selectButton");
        // Without a cancel button the player has to pick a language before he can go on to the
        // terms.
        Assert.Null(game.World.FindButton("cancelButton"));
        game.Press("de").Press("selectButton").WaitFor("agreeButton");
        Assert.Equal("Einverstanden", game.World.FindButton("agreeButton")!.Text);
    }

    sealed class Browser : Platform
    {
        public List<string> Opened { get; } = [];

        public override void Open(Uri address) => Opened.Add(address.AbsoluteUri);
    }
}
