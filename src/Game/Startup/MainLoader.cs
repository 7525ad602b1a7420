using Quenvar.Build;
using Quenvar.Configs;
using Quenvar.DeepLink;
using Quenvar.ErrorTracker;
using Quenvar.GameState;
using Quenvar.Lirra.Backend;
using Quenvar.Lirra.ErrorReports;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Lirra.Texts;
using Quenvar.Notifications;
using Quenvar.QVConfig;
using Quenvar.Social;

namespace Quenvar.Lirra.Startup;

/// <summary>
/// Takes the game from the title to the main menu, at each start and after each restart. A lost connection is left to
/// <see cref="ConnectionWatch"/>, whose restart also ends this component.
/// </summary>
public sealed class MainLoader : Component
{
    const string RecoveryKey = "store_recovery_told";

    /// <summary>Never completes: start-up stops here after a fatal message.</summary>
    static readonly Wait forever = Wait.Until(() => false);

    static BackendService Server => BackendService.Instance;

    TitleDialog title = null!;
    QVConfigHandler? signedConfig;
    CommonModalDialog? maintenanceDialog;

    protected override void OnWake()
    {
        OpenServices();
        title = DialogManager.Show<TitleDialog>();
        // Otherwise an exception would leave the player with a title that does nothing.
        StartRoutine(Load(), failure => ShowSignInFailed(failure.Message));
    }

    protected override void OnDestroy() => signedConfig?.Dispose();

    void OpenServices()
    {
        ErrorTrackerManager.Initialize(
            ConfigsHelper.GetEnvironmentConfig<ErrorTrackerSettings>(GameEnvironment.Region, "ErrorTrackerConfig")!);
        ErrorTrackerManager.UserData.DeviceModel = World.Device.Model;
        ErrorTrackerManager.DeviceInfo = World.Device.Describe();
        ErrorTrackerManager.UserData.GameVersion = BuildInfo.GetBuildNumber();
        var clock = Server.TimeManager;
        ErrorTrackerManager.ServerTime = () => clock.ServerDateTime;
        LirraErrorTrackerHelper.ResetContext();
        SoundLibrary.Instance.Open();
        World.TargetFrameRate = SettingsManager.Instance.MenuFrameRate;
        // A battle that the restart has ended kept the screen on.
        World.Platform.KeepsAwake = false;
        QualitySettingsManager.Instance.Initialize();
        LirraAnalytics.Instance.Initialize();
        // The texts that ship with the game are used until the server has sent its own.
        LocalizationManager.Instance.Init();
        LocalizationManager.Instance.ShowIn(World);
        DialogFrame.Open();
        PlayerManager.Instance.Init();
        LirraDeepLinkHandler.Instance.Init();
        DeepLinkManager.Instance.DeepLinkInvoked += FollowLink;
        GameStates.Register();
        SettingsManager.Instance.ApplyVolume();
        ConnectionWatch.Instance.Begin();
        // The title then stays behind the message.
        ConnectionWatch.Instance.Failed += StopAllRoutines;
        LocalNotificationService.Instance.LocalNotificationOpened += OpenLocation;
    }

    /// <summary>Opens a location: at once in the main menu, otherwise as soon as the player is back there.</summary>
    internal static void OpenLocation(string location)
    {
        GameLocations.Instance.NotificationTargetLocation = location;
        if (GameStateManager.Instance.CurrentStateID == GameStates.MainMenu && !GameSceneManager.Instance.IsLoading)
            MainMenu.MainMenu.OpenPendingLocation();
    }

    /// <summary>"lirra://inbox" leads to that location, "lirra://offer?id=ID" to an offer. Other links have their own listeners.</summary>
    static void FollowLink(DeepLinkData link)
    {
        if (GameLocation.Members!.FirstOrDefault(known => known.Value.Equals(link.Action, StringComparison.OrdinalIgnoreCase))
            is not { } location || location == GameLocation.None)
            return;
        // The platform would report it again whenever the window gets the focus.
        World.Current.Platform.OpenedLink = "";
        OpenLocation(location == GameLocation.Offer ? $"{location.Value}_{link.Parameters.GetValueOrDefault("id")}" : location.Value);
    }

    IEnumerator Load()
    {
        yield return FetchRemoteConfig();
        Server.Connect(ConnectionType.GameServer);
        yield return Wait.Until(() => Server.IsConnected(ConnectionType.GameServer));
        if (!PlayerFile.Exists)
        {
            yield return LanguageChangeDialog.AskIfSystemLanguageIsMissing();
            yield return MovedServer.FindPlayer();
        }
        yield return DownloadTexts();
        yield return TellOfRecovery(BaseRemoteConfigService<RemoteConfig>.Instance.Config!.StoreRecovery);
        if (!PlayerFile.Exists)
        {
            yield return TermsOfUseDialog.Agree();
            // A new player sees it next.
            CutscenesPlayer.Prepare(CutsceneIDs.CorvaneIntro);
            yield return title.WaitForLogin();
        }
        yield return SignIn();
        yield return MovedServer.TellOfJoined();
        yield return OpenPlayerServices();
        GameStateManager.Instance.GoToState(GameStates.MainMenu);
    }

    /// <summary>Fetches the remote configuration, and again after each message, until the player may connect.</summary>
    IEnumerator FetchRemoteConfig()
    {
        var service = BaseRemoteConfigService<RemoteConfig>.Instance;
        var settings = ConfigsHelper.GetEnvironmentConfig<RemoteConfigSettings>(GameEnvironment.Region, "RemoteConfigSettings")!;
        while (true)
        {
            bool? isFetched = null;
            service.FetchRemoteConfig(settings.GetAllURLs(), (isSuccess, _, _) => isFetched = isSuccess);
            yield return Wait.Until(() => isFetched != null);
            var isValid = isFetched == true && service.Config!.IsValid();
            // Before any message, which needs one of these languages.
            if (service.Config is { } read && (read.DefaultLanguageCode != "" || read.SupportedLanguages.Length > 0))
                LocalizationManager.Instance.Init(
                    GameEnvironment.DefaultLanguageCodeFromDirective is { Length: > 0 } built ? built : read.DefaultLanguageCode,
                    read.SupportedLanguages);
            if (isValid && (service.Config!.Maintenance is not { IsMaintenance: true } || MaySkipMaintenance(service.Config)))
                break;
            if (isFetched == true && !isValid)
                EngineLog.Error("Invalid remote config file content");
            maintenanceDialog = isValid
                ? LirraDialogHelper.ShowMessage(service.Config!.Maintenance!.GetTitle(), service.Config.Maintenance!.GetMessage())
                : LirraDialogHelper.ShowMessage("common/no-internet-title".Get(), ConnectionWatch.NoAnswerMessage);
            yield return new WaitDialogClosed(maintenanceDialog);
            maintenanceDialog = null;
        }
        Use(service.Config!);
    }

    /// <summary>Whether a signed link lets the player in. Also listens for later links. A build without a key uses the server's.</summary>
    bool MaySkipMaintenance(RemoteConfig config)
    {
        var builtIn = ConfigsHelper.GetEnvironmentConfig<SignedConfigSettings>(GameEnvironment.Region, "QVConfig")!.PublicKey;
        signedConfig?.Dispose();
        // The handler examines the last link at once, also one that came before it.
        signedConfig = new(builtIn != "" ? builtIn : config.LinkKey);
        signedConfig.ConfigsUpdated += _ => maintenanceDialog?.Close();
        return signedConfig.Configs.SkipMaintenance;
    }

    /// <summary>Says once that the server's store was damaged, unless the player is new here.</summary>
    static IEnumerator TellOfRecovery(StoreRecovery? recovery)
    {
        if (recovery == null || Preferences.GetString(RecoveryKey) == $"{recovery.Time:O}")
            yield break;
        if (PlayerFile.Exists)
            yield return new WaitDialogClosed(LirraDialogHelper.ShowMessage("title/recovery/title".Get(), recovery switch
            {
                { IsPartial: true } => "title/recovery/partly".Get(),
                { CopyTime: { } time } =>
                    "title/recovery/restored".Format(time.ToLocalTime().ToString(GameEnvironment.DateFormat + " HH:mm")),
                _ => "title/recovery/lost".Get(),
            }));
        Preferences.SetString(RecoveryKey, $"{recovery.Time:O}");
        Preferences.Save();
    }

    static void Use(RemoteConfig config)
    {
        Server.AddConnection(config.GameServer!);
        Server.AddConnection(config.ChatServer!);
        if (!config.RelayServer!.SaveBestRegion)
            RegionalMapping.Forget();
        if (config.ConcurrentDownload > 0)
            FileDownloadService.Instance.SetConcurrentLimit(config.ConcurrentDownload);
        LirraAnalytics.Instance.IsLiveAnalytics = config.IsLiveAnalytics;
        CutscenesPlayer.Instance.SetDisableVideos(config.DisableVideos);
    }

    static IEnumerator DownloadTexts()
    {
        var texts = LocalizationManager.Instance;
        var isParsed = false;
        void OnParsed() => isParsed = true;
        ServerTexts.Use();
        texts.LanguageDataParsed += OnParsed;
        texts.Download();
        yield return Wait.Until(() => isParsed);
        texts.LanguageDataParsed -= OnParsed;
    }

    /// <summary>Ends when a player is signed in who may play.</summary>
    IEnumerator SignIn()
    {
        var authentication = GameAuthentication.Instance;
        authentication.PlayerService.AddCustomSocialPlatform(PlatformManager.Instance.Get(PlatformType.Socialnet)!);
        while (true)
        {
            (bool IsSuccess, string Problem)? result = null;
            authentication.Authenticate((isSuccess, problem) => result = (isSuccess, problem));
            yield return LoadingOverlay.During(Wait.Until(() => result != null));
            if (result!.Value.IsSuccess)
                break;
            if (authentication.PlayerService.LastErrorResponse?.StatusCode != ErrorCode.UnknownPlayer)
            {
                ShowSignInFailed(result.Value.Problem);
                yield return forever;
            }
            // The next attempt registers a new player, so it waits until this one has agreed.
            EngineLog.Error($"The player is unknown to the server: {result.Value.Problem}");
            yield return new WaitDialogClosed(
                LirraDialogHelper.ShowMessage("title/unknown-player/title".Get(), "title/unknown-player/message".Get()));
            yield return title.WaitForLogin();
        }
        ErrorTrackerManager.UserData.UserID = CurrentPlayer.Profile.PlayerId;
        LirraErrorTrackerHelper.SetGameDataVersion(GameData.Current.Version);
        LirraErrorTrackerHelper.SetGameDataHash(authentication.GameDataService.DataHash);
        LirraAnalyticsAccount.Instance.LogAccountLinkedFromTitle();
        if (CurrentPlayer.Profile.IsBan)
            yield return ShowBan();
    }

    static void ShowSignInFailed(string problem) =>
        ConnectionWatch.Instance.ShowErrorDialog("title/authentication-fail-title", "title/authentication-fail-message".Format(problem));

    /// <summary>Never ends: the player can only copy his id, to ask for the reason, and quit.</summary>
    IEnumerator ShowBan()
    {
        var popup = LirraDialogHelper.ShowConfirmation("title/ban-popup/title".Get(), "title/ban-popup/message".Get(), isCopy =>
        {
            if (isCopy)
            {
                World.Platform.Clipboard = CurrentPlayer.Profile.PlayerId;
                ServerAddress.OpenPage(GameData.Current.GetPublisherConfig()?.BanUrl ?? "");
            }
            World.Quit();
        }, "settings/dialog/button/copy-id".Get(), "common/buttons/ok".Get());
        popup.DialogID = "title/ban-popup/title";
        popup.ExitStatus = DialogExitStatus.Completed;
        popup.YesButton.Clicked += () => popup.ExitStatus = DialogExitStatus.Copy;
        popup.BeginVisit();
        yield return forever;
    }

    /// <summary>Starts what needs a player, and fetches what the main menu shows.</summary>
    IEnumerator OpenPlayerServices()
    {
        var language = LocalizationManager.Instance.CurrentLanguageCode;
        if (!language.Equals(CurrentPlayer.Profile.LanguageCode, StringComparison.OrdinalIgnoreCase))
            CurrentPlayer.Send(new ChangeUserLanguageRequest(language));
        var isFinished = false;
        var progress = DialogManager.Show<AssetBundleProgressDialog>();
        progress.AllDownloadFinished += () => isFinished = true;
        progress.Init(title);
        yield return Wait.Until(() => isFinished);
    }
}

/// <summary>The public key for signed settings; without one they are ignored.</summary>
sealed record SignedConfigSettings(string PublicKey);
