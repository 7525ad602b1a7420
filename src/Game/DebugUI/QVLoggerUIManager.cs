using System.Diagnostics;
using Quenvar.Email;
using Quenvar.Json;

namespace Quenvar.Lirra.DebugUI;

/// <summary>The log console: the logger's history, with filters and a detail view. It can be cleared, saved and mailed.</summary>
public sealed class QVLoggerUIManager : Component
{
    [Element] Button logButton = null!;
    [Element] SceneObject logsContainer = null!;
    [Element] VirtualList<QVLogData> allLogs = null!;
    [Element] ScrollView singleLogScrollRect = null!;
    [Element] Label singleLogText = null!;
    [Element] Toggle infoFilterToggle = null!;
    [Element] Toggle warningFilterToggle = null!;
    [Element] Toggle errorFilterToggle = null!;
    [Element] Toggle autoScrollToggle = null!;
    [Element] Button clearLogButton = null!;
    [Element] Button saveLogButton = null!;
    [Element] Button mailLogButton = null!;
    [Element] Button settingsButton = null!;
    [Element] Button closeLogsButton = null!;
    [Element] QVLoggerUISettingsPanel loggerSettingsWindow = null!;
    QVLoggerUISettingsModel settings = null!;
    volatile bool isChanged;

    protected override void OnWake()
    {
        settings = QVLoggerUISettingsModel.Create();
        JsonText.Trace = new(traceSize: 20, TraceLevel.Info);
        Keep(new Subscription(() => JsonText.Trace = null));
        // All these events are static, and may be raised on any thread.
        WhileAlive<Action<string, string, EngineLogType>>(
            QVLogger.AddEngineEntry, on => EngineLog.MessageReceived += on, off => EngineLog.MessageReceived -= off);
        WhileAlive<Action<int, LogLevel, string>>(
            (_, _, _) => isChanged = true, on => QVLogger.LogAdded += on, off => QVLogger.LogAdded -= off);
        WhileAlive<Action>(() => isChanged = true, on => QVLogger.LogCleared += on, off => QVLogger.LogCleared -= off);
        WhileAlive<Action<int>>(
            _ => isChanged = true, on => QVLogger.MaximumLogCountChanged += on, off => QVLogger.MaximumLogCountChanged -= off);
        foreach (var toggle in new[] { infoFilterToggle, warningFilterToggle, errorFilterToggle, autoScrollToggle })
            toggle.Changed += _ => Refresh();
        logButton.Clicked += () => SetOpen(true);
        closeLogsButton.Clicked += () => SetOpen(false);
        settingsButton.Clicked += () => loggerSettingsWindow.Open(settings);
        clearLogButton.Clicked += QVLogger.ClearLog;
        saveLogButton.Clicked += Save;
        mailLogButton.Clicked += Mail;
        allLogs.RowClicked += Show;
    }

    /// <summary>Refreshes the list once for all entries of a frame, so that a burst does not slow the game.</summary>
    protected override void OnFrame()
    {
        if (!isChanged)
            return;
        isChanged = false;
        Refresh();
    }

    void SetOpen(bool isOpen)
    {
        logsContainer.SetActive(isOpen);
        logButton.Visible = !isOpen;
        Refresh();
    }

    void Refresh()
    {
        if (!logsContainer.ActiveInHierarchy)
            return;
        allLogs.Items = [.. QVLogger.GetAllLogs().TakeLast(QVLogger.GetMaximumLogCount()).Where(log => FilterOf(log.Level).IsOn)];
        if (autoScrollToggle.IsOn && allLogs.Items.Count > 0)
            allLogs.ScrollTo(allLogs.Items.Count - 1);
    }

    Toggle FilterOf(LogLevel level) =>
        level switch { LogLevel.Error => errorFilterToggle, LogLevel.Warning => warningFilterToggle, _ => infoFilterToggle };

    /// <summary>Cuts a long message, which would take long to shape.</summary>
    void Show(QVLogData log)
    {
        var message = log.Message[..Math.Min(log.Message.Length, settings.MaxLogCharacter)];
        (singleLogText.Text, singleLogScrollRect.Offset) = ($"{log.Time:T}  {message}", default);
    }

    /// <summary>Writes one file with everything, and one for each level.</summary>
    void Save()
    {
        foreach (var level in Enum.GetValues<LogLevel>())
            QVLogger.SaveLogByLevel($"logs/{level}.txt", level);
        QVLogger.SaveLog("logs/All.txt");
        World.Platform.ShowFile(DirectoryWrapper.GetAbsolutePath("logs/All.txt"));
    }

    /// <summary>On another thread: a mail server may take twenty seconds.</summary>
    void Mail()
    {
        var text = QVLogger.GetAllLogsAsText();
        var receiver = settings.MailAddress;
        var outbox = DirectoryWrapper.GetAbsolutePath("outbox");
        _ = Task.Run(() => EmailManager.SendEmail(EmailSenderConfig.FromEnvironment(), outbox, "Sent from logger", text, receiver));
    }
}

/// <summary>The first line of a message, with the icon of its level.</summary>
public sealed class QVLoggerUIItem : ListRow<QVLogData>
{
    /// <summary>More than a row can show; shaping the rest would be wasted.</summary>
    const int MaxLineLength = 200;

    [Element] Panel stripe = null!;
    [Element] Icon iconImage = null!;
    [Element] Label messageText = null!;

    protected override void OnShown(QVLogData item)
    {
        var line = item.Message.Split('\n', 2)[0];
        messageText.Text = line[..Math.Min(line.Length, MaxLineLength)];
        stripe.Visible = Index % 2 == 0;
        var (symbol, color) = item.Level switch
        {
            LogLevel.Error => ("logError", "error"),
            LogLevel.Warning => ("logWarning", "warning"),
            LogLevel.Info => ("logInfo", "steel300"),
            _ => ("logVerbose", "textMuted"),
        };
        iconImage.Symbol = symbol;
        iconImage.Color = World.Screen.Painter.FindColor(color);
    }
}
