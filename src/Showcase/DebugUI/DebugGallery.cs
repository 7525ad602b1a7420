/*
 * Opens debug dialogs by themselves, some of them with made-up content. The short entries name
 * only a dialog type and leave its opening to their generic base. The others do their own work:
 * the tuning dialog is shown first and then filled by walking its child widgets, the reminders are
 * scheduled before their dialog opens, and the name popup builds itself again from its own
 * callback.
 */
using Quenvar.Lirra.DebugUI;
using Quenvar.Notifications;

namespace Quenvar.Lirra.Showcase;

/// <summary>The tuning dialog, with made-up values in its panels.</summary>
[GalleryEntry("debug-battle")]
sealed class BattleDebugGallery : DialogGallery
{
    static readonly string[] lit = ["initStatus", "attack", "active", "hard", "Parry"];
    /// <summary>
    /// Keyed by the label's object name. A label in the dialog without an entry here makes the
    /// lookup in Show throw, so a new label needs a new value.
    /// </summary>
    static readonly Dictionary<string, object> values = new()
    {
        ["currentDistance"] = 2.35, ["currentState"] = "Attack", ["currentAnimation"] = "HeavyStrike", ["stamina"] = 6.4,
        ["currentCard"] = "Heavy Strike", ["nextCard"] = "Parry", ["cardType"] = "Attack", ["defenseCategory"] = "None", ["lastHit"] = 184,
        ["aiInstantKillLabel"] = false,
    };

    protected override void Show()
    {
        var dialog = DialogManager.Show<BattleDebugDialog>();
        dialog.IsUnlimitTime = true;
        // Inactive children are included, so panels that start folded away get their values too.
        foreach (var label in dialog.Object.GetAllInChildren<DebugStringLabel>(includeInactive: true))
            label.SetValue(values[label.Name]);
        // The |= only ever switches lamps on: one that is already lit stays lit even when its name
        // is not in the list. Names are compared with case, so "Parry" and "parry" differ.
        foreach (var lamp in dialog.Object.GetAllInChildren<DebugColoredPanel>(includeInactive: true))
            lamp.IsOn |= lit.Contains(lamp.Name);
    }
}

[GalleryEntry("debug-campaign")] sealed class CampaignDebugGallery : DialogGallery<CampaignDebugDialog>;

[GalleryEntry("debug-server-time")] sealed class ServerTimeDebugGallery : DialogGallery<FakeServerTimeDebugDialog>;

[GalleryEntry("debug-send-notification")] sealed class SendNotificationDebugGallery : DialogGallery<SendNotificationDebugDialog>;

[GalleryEntry("debug-notifications")]
sealed class NotificationDebugGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var reminders = LocalNotificationService.Instance;
        reminders.ScheduleWithDelay(TimeSpan.FromHours(2), "Soup is ready", "Come while it is warm.", "quest");
        reminders.SchedulePeriodically(3, TimeSpan.FromHours(9), "The market opens", "Somebody has asked for you.", "inbox");
        DialogManager.Show<NotificationDebugDialog>();
    }
}

/// <summary>The text popup of the debug menu, asking for a player's name.</summary>
[GalleryEntry("debug-input")]
sealed class DebugInputGallery : DialogGallery
{
    /// <summary>
    /// The callback calls Show again, so the popup comes back once a name is taken.
    /// </summary>
    protected override void Show() => World.Layouts.Build<DebugInputUI>(Object)
        .ActivateAndSetupWithInputNameValidation("Player name", "Only a valid name is taken.", _ => Show());
}
