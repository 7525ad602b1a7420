using System.Collections.Concurrent;
using System.Diagnostics;
using Quenvar.Email;
using Quenvar.Json;

namespace Quenvar.Lirra.DebugUI;

/// <summary>One line of the console.</summary>
public sealed record LogMessage(LogLevel Level, string Message);

/// <summary>The log console: the engine's last lines, from every thread, with filters, a detail view and a mail button.</summary>
public sealed class QVLoggerUIManager : Component
{
    [Element] Button logButton = null!;
    [Element] SceneObject logsContainer = null!;
    [Element] VirtualList<LogMessage> allLogs = null!;
    [Element] ScrollView singleLogScrollRect = null!;
    [Element] Label singleLogText = null!;
    [Element] Toggle infoFilterToggle = null!;
    [Element] Toggle warningFilterToggle = null!;
    [Element] Toggle errorFilterToggle = null!;
    [Element] Toggle autoScrollToggle = null!;
    [Element] Button mailLogButton = null!;
    [Element] Button settingsButton = null!;
    [Element] Button closeLogsButton = null!;
    [Element] QVLoggerUISettingsPanel loggerSettingsWindow = null!;
    readonly ConcurrentQueue<LogMessage> messageQueue = [];
    readonly Queue<LogMessage> logs = [];
    QVLoggerUISettingsModel settings = null!;

    /// <summary>The oldest first.</summary>
    public IReadOnlyCollection<LogMessage> Lines => logs;

    protected override void OnWake()
    {
        settings = QVLoggerUISettingsModel.Create();
        JsonText.Trace = new(traceSize: 20, TraceLevel.Info);
        Keep(new Subscription(() => JsonText.Trace = null));
        // Both events are static: they outlive this session.
        WhileAlive<Action<string, string, EngineLogType>>(
            Enqueue, on => EngineLog.MessageReceived += on, off => EngineLog.MessageReceived -= off);
        WhileAlive<Action>(() => World.Post(Clear), on => QVLogger.LogCleared += on, off => QVLogger.LogCleared -= off);
        foreach (var toggle in new[] { infoFilterToggle, warningFilterToggle, errorFilterToggle, autoScrollToggle })
            toggle.Changed += _ => Refresh();
        logButton.Clicked += () => SetOpen(true);
        closeLogsButton.Clicked += () => SetOpen(false);
        settingsButton.Clicked += () => loggerSettingsWindow.Open(settings);
        mailLogButton.Clicked += Mail;
        allLogs.RowClicked += line => (singleLogText.Text, singleLogScrollRect.Offset) = (line.Message, default);
    }

    /// <summary>Runs on the thread that logs.</summary>
    void Enqueue(string message, string stackTrace, EngineLogType type) => messageQueue.Enqueue(new(
        type switch { EngineLogType.Log => LogLevel.Info, EngineLogType.Warning => LogLevel.Warning, _ => LogLevel.Error },
        $"{message}\n{stackTrace}"));

    /// <summary>Takes one line per frame, so that a burst of messages does not slow the game.</summary>
    protected override void OnFrame()
    {
        if (!messageQueue.TryDequeue(out var line))
            return;
        logs.Enqueue(line with { Message = line.Message[..Math.Min(line.Message.Length, settings.MaxLogCharacter)] });
        while (logs.Count > QVLogger.GetMaximumLogCount())
            logs.Dequeue();
        Refresh();
    }

    void Clear()
    {
        logs.Clear();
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
        allLogs.Items = [.. logs.Where(line => FilterOf(line.Level).IsOn)];
        if (autoScrollToggle.IsOn && allLogs.Items.Count > 0)
            allLogs.ScrollTo(allLogs.Items.Count - 1);
    }

    Toggle FilterOf(LogLevel level) =>
        level switch { LogLevel.Error => errorFilterToggle, LogLevel.Warning => warningFilterToggle, _ => infoFilterToggle };

    /// <summary>On another thread: a mail server may take twenty seconds.</summary>
    void Mail()
    {
        var text = string.Join('\n', logs.Select(line => line.Message.TrimEnd()));
        var receiver = settings.MailAddress;
        var outbox = DirectoryWrapper.GetAbsolutePath("outbox");
        _ = Task.Run(() => EmailManager.SendEmail(EmailSenderConfig.FromEnvironment(), outbox, "Sent from logger", text, receiver));
    }
}

/// <summary>The first line of a message, with the icon of its level.</summary>
public sealed class QVLoggerUIItem : ListRow<LogMessage>
{
    /// <summary>More than a row can show; shaping the rest would be wasted.</summary>
    const int MaxLineLength = 200;

    [Element] Panel stripe = null!;
    [Element] Icon iconImage = null!;
    [Element] Label messageText = null!;

    protected override void OnShown(LogMessage item)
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
