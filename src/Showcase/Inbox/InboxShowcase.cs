using Quenvar.Lirra.Inbox;

namespace Quenvar.Lirra.Showcase;

/// <summary>One message of each type.</summary>
[GalleryEntry("inbox")] sealed class InboxGallery : DialogGallery<InboxDialog>;

[GalleryEntry("inbox-empty")]
sealed class EmptyInboxGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.PastTutorial, player => player.Data.Inbox.Clear());
        DialogManager.Show<InboxDialog>();
    }
}

/// <summary>Deletes the welcome text and claims the parcel.</summary>
sealed class InboxJourney() : Journey("inbox")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("InboxButton");
        yield return Opened<InboxDialog>();
        yield return Station("inbox");
        yield return Act(InboxItemType.Text);
        yield return Press("YesButton");
        yield return Until(() => CurrentPlayer.Data.Inbox.All(message => message.Type != InboxItemType.Text));
        // The reward has taken the deleted message's row, whose button ignores quick clicks.
        yield return Pause(Button.RepeatSeconds);
        yield return Act(InboxItemType.Reward);
        yield return Opened<RewardDialog>();
    }

    static Step Act(InboxItemType type) => Press<Button>(button => button.Object.GetInParents<InboxElement>()?.Item.Type == type
        && button.Name == "actionButton");
}
