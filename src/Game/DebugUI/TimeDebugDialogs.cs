using System.Globalization;
using Quenvar.Notifications;

namespace Quenvar.Lirra.DebugUI;

/// <summary>The server's clock. Only "lirra --shift DAYS" moves it: both buttons just close the dialog.</summary>
public sealed class FakeServerTimeDebugDialog : DebugDialog
{
    [Element] Label currentGameTimeText = null!;
    [Element] TextField inputTime = null!;
    [Element] Button nowButton = null!;
    [Element] Button fakeTimeButton = null!;
    [Element] Button restoreTimeButton = null!;

    static string ServerTime => BackendService.Instance.ServerDateTime.ToString("MM/dd/yyyy hh:mm:ss", CultureInfo.InvariantCulture);

    protected override void OnCreated()
    {
        base.OnCreated();
        nowButton.Clicked += () => inputTime.Text = ServerTime;
        fakeTimeButton.Clicked += Close;
        restoreTimeButton.Clicked += Close;
    }

    protected override void OnFrame() => currentGameTimeText.Text = ServerTime;
}

/// <summary>Schedules the game's reminders after a chosen delay.</summary>
public sealed class SendNotificationDebugDialog : DebugDialog
{
    [Element] TextField delayInput = null!;
    [Element] Button dailyLootBoxButton = null!;
    [Element] Button claimQuestButton = null!;
    [Element] Button cardDonationButton = null!;
    [Element] Button tournamentButton = null!;
    [Element] Button lastLoginButton = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        dailyLootBoxButton.Clicked += () => Send("local-notification/daily-rewards/free-lootbox/available/header",
            "local-notification/daily-rewards/free-lootbox/available/body", "receive_daily_loot_box");
        claimQuestButton.Clicked += () => Send("quest/local-notification/ready-to-claim", "quest/element/unlock-completed", "quest");
        cardDonationButton.Clicked += () => Send("local-notification/clan/donation-request/expired/header",
            "local-notification/clan/donation-request/expired/body", "card_donation");
        tournamentButton.Clicked += () => Send("notification/tournament/started", "tournament/overview/tournament-started", "Tournament");
        lastLoginButton.Clicked += () =>
        {
            foreach (var offer in GameData.Current.LocalNotificationOffers)
                Send(offer.LocalizationTitle, offer.LocalizationMessage, offer.Location?.Value ?? "");
        };
    }

    void Send(string titleKey, string bodyKey, string payload)
    {
        var time = DateTime.UtcNow.AddSeconds(int.TryParse(delayInput.Text, out var seconds) ? seconds : 0);
        var title = $"Debug => {Translate(titleKey)}";
        EngineLog.Info($"#Debug Notification# Scheduled: {time.ToLocalTime()} | {payload} | {title}");
        LocalNotificationService.Instance.ScheduleByData(new LocalNotificationData(title, Translate(bodyKey), time, payload));
    }

    static string Translate(string key) => LocalizationManager.Instance.GetLocalizedString(key, shouldPreprocess: false);
}

/// <summary>The reminders that are scheduled now, and those that the features will ask for when the game loses the focus.</summary>
public sealed class NotificationDebugDialog : DebugDialog
{
    [Element] VirtualList<LocalNotificationData> leftContent = null!;
    [Element] SceneObject leftNoContentPanel = null!;
    [Element] VirtualList<LocalNotificationData> rightContent = null!;
    [Element] SceneObject rightNoContentPanel = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        leftContent.Items = [.. LocalNotificationService.Instance.LocalNotificationDataList];
        rightContent.Items = [.. LocalNotificationService.Instance.AskSources()];
        leftNoContentPanel.SetActive(leftContent.Items.Count == 0);
        rightNoContentPanel.SetActive(rightContent.Items.Count == 0);
    }
}

public sealed class NotificationDebugItem : ListRow<LocalNotificationData>
{
    [Element] Label numberText = null!;
    [Element] Label message = null!;

    protected override void OnShown(LocalNotificationData item) => (numberText.Text, message.Text) =
        ($"{Index + 1:N0}", $"Title: {item.Title}\nMessage: {item.Message}\nDateTime: {item.DateTime.ToLocalTime()}\nData: {item.Data}");
}
