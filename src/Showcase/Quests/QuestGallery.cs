/*
 * Shows the quest dialog on either tab, and the wide container outside any dialog. QuestGallery
 * signs in by itself because its words decide which player is made. QuestContainerGallery also
 * signs in first, since its quest comes from the game data that the sign-in loads.
 */
using Quenvar.Lirra.Quests;

namespace Quenvar.Lirra.Showcase;

/// <summary>The regular quests. The word "fresh" shows a new player's, "limit" a day whose experience is used up.</summary>
[GalleryEntry("quests")]
sealed class QuestGallery : Component, IGalleryChoice
{
    public void Choose(IReadOnlyList<string> words)
    {
        // The two words are independent and may be combined. The change runs on the server before
        // the player's data is fetched, so the dialog already opens with it.
        GalleryPlayer.SignIn(words.Contains("fresh") ? Life.Fresh : Life.Rich, player =>
        {
            if (words.Contains("limit"))
                player.Data.User.DailyXPGain = int.MaxValue;
        });
        DialogFrame.Open();
        QuestDialog.Show(QuestDialog.QuestTab.Normal);
    }
}

[GalleryEntry("quests-daily")]
sealed class DailyQuestGallery : WidgetGallery
{
    protected override void Fill(GameData data) => QuestDialog.Show(QuestDialog.QuestTab.Daily);
}

/// <summary>The wide quest container in its two states.</summary>
[GalleryEntry("quest-container")]
sealed class QuestContainerGallery : Component
{
    protected override void OnWake()
    {
        GalleryPlayer.SignIn();
        Object.Add<Canvas>();
        // This quest is looked up in the game data and need not be one the player holds. The two
        // containers sit at 110 and -110, one above and one below the middle.
        Build(110).ShowQuest(GameData.Current.GetGameDataQuestByID("Q-012")!);
        var searching = Build(-110);
        searching.ShowSearch("common/misc/in-progress".Get(), .4f, TimeSpan.FromMinutes(134));
        searching.ReduceWaitingTime.Visible = true;
    }

    MainContainerController Build(float y)
    {
        var container = World.Layouts.Build<MainContainerController>(Object);
        container.Rect.Position = new(0, y);
        return container;
    }
}
