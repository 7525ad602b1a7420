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

    public static bool IsAddress(string text) => addressPattern.IsMatch(text);

    /// <summary>Reads the saved settings and applies them to the logger.</summary>
    public static QVLoggerUISettingsModel Create()
    {
        var model = Read() ?? new();
        model.Apply();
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

    /// <summary>Applies the settings to the logger and keeps them.</summary>
    public void Save()
    {
        Apply();
        Preferences.SetString(PreferenceKey, JsonText.Write(this));
        Preferences.Save();
    }

    void Apply()
    {
        QVLogger.SetEnable(IsEnable);
        QVLogger.SetAcceptableLogChannel((LogChannel)Channel);
        QVLogger.SetAcceptableLogLevel((LogLevel)Level);
    }
}

/// <summary>Edits the settings of the console. Each change is saved at once; an invalid one is replaced by the old value.</summary>
public sealed class QVLoggerUISettingsPanel : Component
{
    static readonly LogLevel[] levels = Enum.GetValues<LogLevel>();

    [Element] TextField emailAddressInput = null!;
    [Element] TextField maxLogCharacter = null!;
    [Element] Toggle enableToggle = null!;
    [Element] Dropdown levelDropdown = null!;
    [Element] SceneObject channelSettingsLayout = null!;
    [Element] Button closeSettingsButton = null!;
    QVLoggerUISettingsModel? model;

    public void Open(QVLoggerUISettingsModel settings)
    {
        if (model == null)
            Bind(model = settings);
        Visible = true;
    }

    void Bind(QVLoggerUISettingsModel settings)
    {
        closeSettingsButton.Clicked += () => Visible = false;
        emailAddressInput.Text = settings.MailAddress;
        maxLogCharacter.Text = $"{settings.MaxLogCharacter}";
        emailAddressInput.Validation = QVLoggerUISettingsModel.IsAddress;
        emailAddressInput.EditEnded += address => Change(() => settings.MailAddress = address);
        maxLogCharacter.Validation = text => int.TryParse(text, out var limit) && limit > 0;
        maxLogCharacter.EditEnded += text => Change(() => settings.MaxLogCharacter = int.Parse(text));
        enableToggle.IsOn = settings.IsEnable;
        enableToggle.Changed += isOn => Change(() => settings.IsEnable = isOn);
        levelDropdown.Options = Enum.GetNames<LogLevel>();
        levelDropdown.Index = Math.Max(0, Array.IndexOf(levels, (LogLevel)settings.Level));
        levelDropdown.Changed += index => Change(() => settings.Level = (int)levels[index]);
        foreach (var channel in Enumerable.Range(0, 32).Select(bit => 1 << bit))
        {
            var toggle = World.Layouts.Build("LogChannelToggle", channelSettingsLayout).Get<Toggle>()!;
            toggle.Text = toggle.Object.Name = $"{(LogChannel)channel}";
            toggle.IsOn = (settings.Channel & channel) != 0;
            toggle.Changed += isOn => Change(() => settings.Channel = isOn ? settings.Channel | channel : settings.Channel & ~channel);
        }
    }

    void Change(Action change)
    {
        change();
        model!.Save();
    }
}
