using Quenvar.Lirra.Server;
using Quenvar.Lirra.SocialManagement;

namespace Quenvar.Lirra.Showcase;

[GalleryEntry("friends-sign-in")] sealed class SocialNotConnectedGallery : DialogGallery<SocialNotConnectedDialog>;

/// <summary>The friends of an account that knows nobody; "friends-sign-in" leads to a full list.</summary>
[GalleryEntry("friends-empty")]
sealed class NoFriendsGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.Rich, player => player.Data.User.PublisherID = "gallery");
        DialogManager.Show<SocialFriendsListDialog>();
    }
}

/// <summary>The referral dialog of a guest.</summary>
[GalleryEntry("referral")] sealed class ReferralGallery : DialogGallery<ReferralUserDialog>;

/// <summary>The own code of a player who has invited one friend.</summary>
[GalleryEntry("referral-sender")]
sealed class ReferralSenderGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.Rich, player =>
            (player.Data.User.PublisherID, player.Data.User.ReferralInviter, player.Data.User.ReferralInviteeIDs) =
                ("gallery", "P-001", ["P-002"]));
        DialogManager.Show<ReferralUserDialog>();
    }
}

/// <summary>Signs in to see the friends, then enters a wrong code and the right one.</summary>
sealed class FriendsJourney() : Journey("friends")
{
    public override void Prepare(Account player) => player.Data.Inbox.Clear();

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("SocialButton");
        yield return Press("connectToSocialnetButton");
        yield return Opened<SocialFriendsListDialog>();
        yield return Pause(1);
        yield return Station("friends");
        yield return Home();
        yield return Press("ReferralButton");
        yield return Type("referralInput", "NOBODY");
        yield return Press("confirmButton");
        yield return Press("YesButton");
        yield return Opened<ReferralUserDialog>();
        yield return Type("referralInput", "isolde");
        yield return Station("referral");
        yield return Press("confirmButton");
        yield return Until(() => CurrentPlayer.Data.Inbox.Any(message => message.Tag == InboxTag.Referral));
    }
}
