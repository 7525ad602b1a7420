using Quenvar.Notifications;

namespace Quenvar.Lirra.LootBoxes;

/// <summary>A box that the server has opened, its former place in the player's list, and what was inside.</summary>
public sealed record OpenedLootBox(PlayerLootBox Box, int Index, RewardResponseData Contents);

/// <summary>Opens, buys, fetches and announces the player's boxes. <c>PlayerLootBoxes.Changed</c> tells when one comes or goes.</summary>
public sealed class LootBoxManager : GameFeature<LootBoxManager>
{
    public static PlayerRecords<PlayerLootBox> PlayerLootBoxes => CurrentPlayer.Data.LootBoxes;

    protected override void OnSignedIn()
    {
        AddLocation(GameLocation.Lootbox, _ => LirraDialogHelper.ShowUniqueDialog<LootBoxDialog>());
        AddLocation(GameLocation.ReceiveDailyLootbox, _ =>
        {
            if (CurrentPlayer.Data.IsDailyRewardAvailable(DailyRewardType.LootBox))
                GetFreeLootBox();
        });
        AddReminders(GetReminders);
    }

    /// <summary>Reminds of the free box when it becomes available, and twice more while it is not claimed.</summary>
    static IEnumerable<LocalNotificationData> GetReminders()
    {
        var rules = GameData.Current.GameConfig;
        var available = DateTime.UtcNow + CurrentPlayer.Data.GetRemainingDailyRewardCooldownTime(DailyRewardType.LootBox);
        (string Text, int Hours)[] reminders =
        [
            ("available", 0), ("claim-reminder", rules.FreeLootBoxClaimReminderNotificationTime),
            ("return-reminder", rules.FreeLootBoxReturnReminderNotificationTime),
        ];
        return from reminder in reminders
               let time = available.AddHours(reminder.Hours)
               where time > DateTime.UtcNow
               let key = $"local-notification/daily-rewards/free-lootbox/{reminder.Text}"
               select new LocalNotificationData($"{key}/header".Get(), $"{key}/body".Get(), time, GameLocation.ReceiveDailyLootbox.Value);
    }

    public static void DisplayReceivedLootBox(PlayerLootBox box, Action? redirect = null)
    {
        if (DialogManager.Instance.GetDialogByType<ReceivedLootBoxDialog>() is { } open)
            DialogManager.Instance.CloseAll(open);
        DisplayReceivedLootBox([box], redirect);
    }

    /// <summary>Announces boxes that the player owns already, and offers to open the first.</summary>
    /// <param name="redirect">
    /// Runs when the player leaves the box's dialogs; with it they lead neither to the next box nor to the shop.
    /// </param>
    public static void DisplayReceivedLootBox(IReadOnlyList<PlayerLootBox> boxes, Action? redirect = null)
    {
        if (Check.That(boxes.Count > 0, "Receive loot box data incorrect"))
            DialogManager.Show<ReceivedLootBoxDialog>(dialog => dialog.Init(boxes, redirect));
    }

    /// <summary>
    /// Whether the inventory has room for the contents; a full one is offered for upgrade. The tutorial's box always fits.
    /// </summary>
    public static bool CheckInventory(PlayerLootBox box) =>
        box.LootBoxGameDataID == GameData.Current.GameConfig.TutorialQuestLootBoxID
        || LirraDialogHelper.CheckAndUpgradeInventory(ExpansionSource.OpenLootBox);

    /// <summary>A failure is shown, and leaves the box closed.</summary>
    public static void OpenLootBox(PlayerLootBox box, Action<OpenedLootBox> opened)
    {
        var before = CurrentPlayer.Profile;
        var index = PlayerLootBoxes.IndexOf(box);
        Instance.Ask(new OpenLootBox(box.LootBoxDatabaseID), contents =>
        {
            opened(new(box, index, contents));
            LirraAnalyticsLootBox.Instance.LogLootBoxOpened(box, contents, before);
        });
    }

    /// <summary>Buys boxes and announces them after <paramref name="succeeded"/> has run. A failure is shown.</summary>
    public static void PurchaseLootBox(BasePurchaseLootBoxRequest request, Action<PurchaseLootBoxModel>? succeeded = null,
        Action? failed = null) => Instance.Ask(request, reply =>
    {
        succeeded?.Invoke(reply);
        DisplayReceivedLootBox(reply.PlayerLootBoxes);
    }, failed);

    /// <param name="callback">Runs after a failure too.</param>
    public static void GetFreeLootBox(Action? callback = null) => Instance.Ask(new GetFreeLootBoxRequest(), reply =>
    {
        DisplayReceivedLootBox(reply.FreeLootBox);
        callback?.Invoke();
        LirraAnalyticsLootBox.Instance.LogFreeDailyLootBoxReceived(reply.FreeLootBox.LootBoxGameDataID);
    }, callback);
}

public static class LootBoxForms
{
    public static GameDataLootbox GetGameData(this PlayerLootBox box) =>
        GameData.Current.GetGameDataLootBoxByID(box.LootBoxGameDataID) ?? new();
}
