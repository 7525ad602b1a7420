using Quenvar.Notifications;

namespace Quenvar.Lirra.PlayerManagement;

/// <summary>Schedules reminders of offers for some days after the player's first sign-in.</summary>
sealed class OfferNotificationManager : GameFeature<OfferNotificationManager>
{
    protected override void OnSignedIn() => AddReminders(GetSchedule);

    /// <summary>The reminders that are not due too soon.</summary>
    public static IEnumerable<LocalNotificationData> GetSchedule() =>
        from offer in GameData.Current.LocalNotificationOffers
        let time = CurrentPlayer.Profile.CreatedDate?.AddDays(offer.Condition)
        where time > DateTime.UtcNow.AddMinutes(offer.DelayMinutes)
        select new LocalNotificationData(
            offer.LocalizationTitle.Get(), offer.LocalizationMessage.Get(), time.Value, offer.Location?.Value ?? "");
}
