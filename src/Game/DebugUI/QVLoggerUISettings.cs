using System.Text.Json;
using System.Text.RegularExpressions;
using Quenvar.Json;

namespace Quenvar.Lirra.DebugUI;

/// <summary>The console's own settings and the switches of <see cref="QVLogger"/>, as they are kept in the preferences.</summary>
public sealed class QVLoggerUISettingsModel
{
    const string PreferenceKey = "QVLoggerSettings";
    const int DefaultMaxLogCharacter = 1500;

    static readonly Regex addressPattern =
        new("^[_a-z0-9-]+(.[a-z0-9-]+)@[a-z0-9-]+(.[a-z0-9-]+)*(.[a-z]{2,4})$", RegexOptions.NonBacktracking);

    public string MailAddress { get; set; } = "engineering@lirra.example";
    public int MaxLogCharacter { get; set => field = value > 0 ? value : DefaultMaxLogCharacter; } = DefaultMaxLogCharacter;
    public int Channel { get; set; } = (int)LogChannel.All;
    public bool IsEnable { get; set; } = true;
    public int Level { get; set; } = (int)LogLevel.Info;
    public int MaximumLogCount { get; set; } = QVLogger.GetMaximumLogCount();

    public static bool IsAddress(string text) => addressPattern.IsMatch(text);

    /// <summary>Reads the saved settings and applies them to the logger.</summary>
    public static QVLoggerUISettingsModel Create()
    {
        var model = Read() ?? new();
        QVLogger.SetEnable(model.IsEnable);
        QVLogger.SetAcceptableLogChannel((LogChannel)model.Channel);
        QVLogger.SetAcceptableLogLevel((LogLevel)model.Level);
        QVLogger.SetMaximumLogCount(model.MaximumLogCount);
        return model;
    }

    static QVLoggerUISettingsModel? Read()
    {
        try
        {
            return JsonText.Read<QVLoggerUISettingsModel>(Preferences.GetString(PreferenceKey, "{}"));
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Keeps the console's settings, and the logger's as they are now.</summary>
    public void Save()
    {
        IsEnable = QVLogger.IsEnabled();
        Channel = (int)QVLogger.GetAcceptableLogChannel();
        Level = (int)QVLogger.GetAcceptableLogLevel();
        MaximumLogCount = QVLogger.GetMaximumLogCount();
        Preferences.SetString(PreferenceKey, JsonText.Write(this));
        Preferences.Save();
    }
}

/// <summary>Edits the settings of the console. Each change is saved at once; an invalid one is replaced by the old value.</summary>
public sealed class QVLoggerUISettingsPanel : Component
{
    static readonly LogLevel[] levels = Enum.GetValues<LogLevel>();

    [Element] TextField emailAddressInput = null!;
    [Element] TextField maxLogCharacter = null!;
    [Element] TextField maximumLogCount = null!;
    [Element] Toggle enableToggle = null!;
    [Element] Dropdown levelDropdown = null!;
    [Element] SceneObject channelSettingsLayout = null!;
    [Element] Button closeSettingsButton = null!;
    readonly Dictionary<LogChannel, Toggle> channelItems = [];
    QVLoggerUISettingsModel? model;

    public void Open(QVLoggerUISettingsModel settings)
    {
        if (model == null)
            Bind(model = settings);
        foreach (var (channel, toggle) in channelItems)
            toggle.Text = QVLogger.GetColoredString($"{channel}", channel);
        Visible = true;
    }

    void Bind(QVLoggerUISettingsModel settings)
    {
        closeSettingsButton.Clicked += () => Visible = false;
        emailAddressInput.Text = settings.MailAddress;
        emailAddressInput.Validation = QVLoggerUISettingsModel.IsAddress;
        emailAddressInput.EditEnded += address => Change(() => settings.MailAddress = address);
        Bind(maxLogCharacter, settings.MaxLogCharacter, limit => settings.MaxLogCharacter = limit);
        Bind(maximumLogCount, QVLogger.GetMaximumLogCount(), QVLogger.SetMaximumLogCount);
        enableToggle.IsOn = QVLogger.IsEnabled();
        enableToggle.Changed += isOn => Change(() => QVLogger.SetEnable(isOn));
        levelDropdown.Options = Enum.GetNames<LogLevel>();
        levelDropdown.Index = Math.Max(0, Array.IndexOf(levels, QVLogger.GetAcceptableLogLevel()));
        levelDropdown.Changed += index => Change(() => QVLogger.SetAcceptableLogLevel(levels[index]));
        foreach (var channel in Enumerable.Range(0, 32).Select(bit => (LogChannel)(1 << bit)))
        {
            var toggle = channelItems[channel] = World.Layouts.Build("LogChannelToggle", channelSettingsLayout).Get<Toggle>()!;
            toggle.Object.Name = $"{channel}";
            toggle.IsOn = QVLogger.GetAcceptableLogChannel().HasFlag(channel);
            toggle.Changed += isOn => Change(() =>
            {
                if (isOn)
                    QVLogger.AddAcceptableLogChannel(channel);
                else
                    QVLogger.RemoveAcceptableLogChannel(channel);
            });
        }
    }

    void Bind(TextField input, int value, Action<int> set)
    {
        input.Text = $"{value}";
        input.Validation = text => int.TryParse(text, out var number) && number > 0;
        input.EditEnded += text => Change(() => set(int.Parse(text)));
    }

    void Change(Action change)
    {
        change();
        model!.Save();
    }
}
