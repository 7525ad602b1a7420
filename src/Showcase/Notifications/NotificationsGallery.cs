/*
 * Signs in a rich made-up player and then queues four banners of different kinds, filled partly
 * from the current game data and partly with fixed values.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>Banners of each kind, one after the other.</summary>
[GalleryEntry("banners")]
sealed class NotificationsGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn();
        var data = GameData.Current;
        var banners = InGameNotificationManager.Instance;
        // First throws if no quest asks for more than one step, so the game data must hold such a
        // quest.
        var quest = data.Quests.First(quest => quest.QuestTypeAmount > 1);
        banners.EnqueueNotification(InGameNotification.Quest(new() { GameDataID = quest.ID }, 0, quest.QuestTypeAmount));
        banners.EnqueueNotification(InGameNotification.SeasonXP("Win a fight", (180, 220), (100, 220), 3));
        banners.EnqueueNotification(InGameNotification.Achievement(data.Achievements[0]));
        banners.EnqueueNotification(InGameNotification.Clan("Edda Pike", "has sent you a card.", isGood: true));
    }
}
