using Quenvar.Cache;
using Quenvar.Lirra.SettingsManagement;

namespace Quenvar.Lirra.DebugUI;

/// <summary>The root of the tools: version strip, frame counter, log console, and the debug menu with its searchable rows.</summary>
public sealed class DebugUIManager : Component
{
    [Element] SceneObject debugInfo = null!;
    [Element] DebugButton debugButton = null!;
    [Element] SceneObject debugPanel = null!;
    [Element] Button closeMenuButton = null!;
    [Element] TextField searchInput = null!;
    [Element] VirtualList<DebugAction> contentPanel = null!;
    [Element] Label testerStateText = null!;
    [Element] SceneObject qualityPanel = null!;
    [Element] DebugDeviceSpecification devicePanel = null!;
    [Element] DebugInputUI inputUI = null!;

    public bool IsDebugInfoDisable { get => !debugInfo.ActiveSelf; set => debugInfo.SetActive(!value); }

    /// <summary>Shows or hides the menu.</summary>
    public bool IsOpen
    {
        set
        {
            debugPanel.SetActive(value);
            testerStateText.Text = !CurrentPlayer.Exists ? "Not signed in" : CurrentPlayer.Profile.IsTester ? "Tester" : "Not a tester";
            Search(searchInput.Text);
        }
    }

    static OverrideServerSettings Overrides => OverrideServerSettings.Instance;

    IEnumerable<DebugAction> Actions =>
    [
        new("Quality level", () => ShowPage(qualityPanel)),
        new("Device specification", () => ShowPage(devicePanel.Object)),
        new("Show or hide version and FPS", () => IsDebugInfoDisable = !IsDebugInfoDisable),
        new("Try a player name",
            () => inputUI.ActivateAndSetupWithInputNameValidation("Player name", "Only a valid name is taken.", LogName)),
        new("Empty the cache", CacheManager.Instance.RemoveAll),
        new($"Override game server ({Overrides.GameServer ?? "none"})", () => AskForAddress("Game server", Overrides.SetGameServerAddress)),
        new($"Override relay server ({Overrides.RelayServer ?? "none"})",
            () => AskForAddress("Relay server", (host, port) => Overrides.SetRelayServerAddress(host, port, tcp: false))),
        new("Reset server overrides", () =>
        {
            Overrides.Reset();
            IsOpen = true;
        }),
        .. CurrentPlayer.Exists ? DialogActions : [],
    ];

    IEnumerable<DebugAction> DialogActions =>
    [
        Opens<BattleDebugDialog>("Battle tuning"), Opens<CampaignDebugDialog>("Campaign calculator"),
        Opens<SendNotificationDebugDialog>("Send a test notification"), Opens<NotificationDebugDialog>("Notification list"),
        Opens<FakeServerTimeDebugDialog>("Server time"),
    ];

    protected override void OnWake()
    {
        debugButton.Tapped += () => IsOpen = true;
        closeMenuButton.Clicked += () => IsOpen = false;
        searchInput.Changed += Search;
        contentPanel.RowClicked += action => action.Run();
    }

    void Search(string words) =>
        contentPanel.Items = [.. Actions.Where(action => action.Name.Contains(words, StringComparison.OrdinalIgnoreCase))];

    void ShowPage(SceneObject page)
    {
        qualityPanel.SetActive(page == qualityPanel);
        devicePanel.Visible = page == devicePanel.Object;
    }

    DebugAction Opens<T>(string name) where T : LirraDialog => new(name, () =>
    {
        IsOpen = false;
        if (DialogManager.Instance.GetDialogByType<T>() is { } open)
            DialogManager.Instance.MoveToTop(open);
        else
            DialogManager.Show<T>();
    });

    static void LogName(string? name)
    {
        if (name != null)
            EngineLog.Info($"\"{name}\" is a valid name.");
    }

    void AskForAddress(string title, Action<string, int> set, string message = "HOST:PORT") =>
        inputUI.ActivateAndSetup(title, message, answer =>
        {
            if (answer == null)
                return;
            if (answer.Trim().Split(':') is [var host, var text] && int.TryParse(text, out var port)
                && OverrideServerSettings.Join(host, port) != null)
                set(host, port);
            else
                AskForAddress(title, set, "That is no address. HOST:PORT");
            IsOpen = true;
        });
}

/// <summary>What a row of the debug menu says and does.</summary>
public sealed record DebugAction(string Name, Action Run);

public sealed class DebugItem : ListRow<DebugAction>
{
    [Element] Label actionText = null!;

    protected override void OnShown(DebugAction item) => actionText.Text = item.Name;
}

/// <summary>Restarts the game at one quality level, after a question.</summary>
public sealed class DebugQualitySettingButton : Component
{
    public QualityLevel QualityLevel { get; set; }

    protected override void OnEnable() => Get<Button>()!.Interactable = QualityLevel != World.Quality;

    protected override void OnWake() => Get<Button>()!.Clicked += () =>
    {
        var menu = Object.GetInParents<DebugUIManager>()!;
        menu.IsOpen = false;
        var message = $"This will set quality level to \"{QualityLevel.ToString().ToUpperInvariant()}\" and restart the game";
        LirraDialogHelper.ShowConfirmation("Apply Setting", message, isYes =>
        {
            if (isYes)
                QualitySettingsManager.Instance.ApplySettings(QualityLevel);
            else
                menu.IsOpen = true;
        });
    };
}

/// <summary>The figures from which the quality of a first start is chosen.</summary>
public sealed class DebugDeviceSpecification : Component
{
    [Element] Label values = null!;

    protected override void OnStart()
    {
        var device = World.Device;
        values.Text = string.Join('\n', device.ProcessorCount, Describe(device.ProcessorMHz, "MHz"), Describe(device.MemoryMB, "MB"),
            Describe(device.GraphicsMemoryMB, "MB"), QualitySettingsManager.GetAutoDetectQualityLevel());
    }

    static string Describe(int? figure, string unit) => figure == null ? "unknown" : $"{figure} {unit}";
}

/// <summary>Asks for a line of text. It is no dialog, so it works over any message of the game.</summary>
public sealed class DebugInputUI : Component
{
    [Element] Label header = null!;
    [Element] Label message = null!;
    [Element] TextField inputField = null!;
    [Element] Button yesButton = null!;
    [Element] Button noButton = null!;
    Action<string?>? inputCallback;
    bool isRequiredValidation;

    bool PassedValidation => !isRequiredValidation || CharacterNameConfig.IsValid(inputField.Text);

    /// <param name="callback">Gets the text on yes, and null on no.</param>
    public void ActivateAndSetup(string headerText, string messageText, Action<string?> callback) =>
        Activate(headerText, messageText, callback, false);

    /// <summary>The same for a player's name. The callback does not run while the text is no valid name.</summary>
    public void ActivateAndSetupWithInputNameValidation(string headerText, string messageText, Action<string?> callback) =>
        Activate(headerText, messageText, callback, true);

    void Activate(string headerText, string messageText, Action<string?> callback, bool isName)
    {
        header.Text = headerText;
        message.Text = messageText;
        inputCallback = callback;
        isRequiredValidation = isName;
        Visible = true;
        inputField.Limit = isName ? CharacterNameConfig.MaximumNameLength : 0;
        inputField.Validate = isName ? static (_, _, letter) => char.IsLetterOrDigit(letter) || letter == ' ' ? letter : '\0' : null;
        inputField.Focus();
    }

    protected override void OnWake()
    {
        yesButton.Clicked += () => Answer(true);
        noButton.Clicked += () => Answer(false);
        inputField.EditEnded += _ =>
        {
            if (!PassedValidation)
                inputField.Text = "";
        };
    }

    void Answer(bool isYes)
    {
        var callback = PassedValidation ? inputCallback : null;
        var answer = isYes ? inputField.Text : null;
        inputField.Text = "";
        inputCallback = null;
        Visible = false;
        callback?.Invoke(answer);
    }
}
