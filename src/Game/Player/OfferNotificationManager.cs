using Quenvar.Notifications;

namespace Quenvar.Lirra.PlayerManagement;

/// <summary>Some days after a player's first one, offers ask him back.</summary>
sealed class OfferNotificationManager : GameFeature<OfferNotificationManager>
{
    protected override void OnSignedIn() => AddReminders(GetSchedule);

    /// <summary>Those that are not due too soon.</summary>
    public static IEnumerable<LocalNotificationData> GetSchedule() =>
        from offer in GameData.Current.LocalNotificationOffers
        let time = CurrentPlayer.Profile.CreatedDate?.AddDays(offer.Condition)
        where time > DateTime.UtcNow.AddMinutes(offer.DelayMinutes)
        select new LocalNotificationData(offer.LocalizationTitle.Get(), offer.LocalizationMessage.Get(), time.Value, offer.Location?.Value ?? "");
}
