using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Lirra.Analytics;

/// <summary>Reports the messages that a player gets, sees and removes.</summary>
public sealed class LirraAnalyticsInbox : BaseLirraAnalyticsModule<LirraAnalyticsInbox>
{
    const string ReceivedKey = "receivedInboxItemIDsKey";

    /// <summary>Reports each available message that this machine has not reported yet.</summary>
    public void LogGetNewInboxAnalyticEvents() => SafeInvoke.Invoke(() =>
    {
        var received = ReadReceived();
        var count = received.Count;
        foreach (var item in Player.Inbox.Where(item => item.IsAvailable() && !received.Contains(GetLocalID(item))))
        {
            LogGetMessageEvent(item);
            received.Add(GetLocalID(item));
        }
        if (received.Count == count && Preferences.HasKey(ReceivedKey))
            return;
        Preferences.SetString(ReceivedKey, JsonText.Write(received));
        Preferences.Save();
    });

    /// <summary>Returns an empty list if none is stored or it is unreadable.</summary>
    static List<string> ReadReceived()
    {
        try
        {
            return JsonText.Read<List<string>>(Preferences.GetString(ReceivedKey, "[]")) ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    static void LogGetMessageEvent(PlayerInboxItem item) => Log("getMessage", () =>
    [
        ("messageID", item.MessageID), ("messageType", item.Type), ("expirationDate", GetEnd(item)),
        .. item.Rewards.Select((reward, index) => ($"rewardIDSlot{index + 1}", IDOf(reward))),
    ]);

    public void LogSeenMessageEvent(int sessionID, PlayerInboxItem item) =>
        Log("seenMessage", () => [("messageID", item.MessageID), DialogSession(sessionID), ("expirationDate", GetEnd(item))]);

    /// <param name="before">The profile before the message was claimed or deleted.</param>
    public void LogDeleteMessageEvent(int sessionID, PlayerInboxItem item, LirraUser before, bool isClaimed) => Log("deleteMessage", () =>
    [
        ("messageID", item.MessageID), ("messageTag", item.Tag.ToString()), DialogSession(sessionID), ("expirationDate", GetEnd(item)),
        .. DescribeChange(before),
        .. (isClaimed ? item.Rewards : []).SelectMany((reward, slot) => new Field[]
        {
            ($"rewardIDSlot{slot}", IDOf(reward)), ($"rewardTypeSlot{slot}", reward.Type),
            ($"rewardAmountSlot{slot}", reward.Amount),
        }),
    ]);

    public void LogGoToShopFromSubscriptionInbox(string messageID) =>
        Log("goToShopFromSubscriptionInbox", () => [("messageID", messageID)]);

    /// <summary>A currency has its own id, which its rewards need not name.</summary>
    static string IDOf(RewardData reward) => reward.Type?.Currency?.Value ?? reward.ID;

    static string GetLocalID(PlayerInboxItem item) => $"{item.MessageID}_{GetEnd(item)}";
    static string GetEnd(PlayerInboxItem item) => TimeFormat.Format(item.EndDate, "yyyy-MM-dd HH:mm:ss.fff");
}
