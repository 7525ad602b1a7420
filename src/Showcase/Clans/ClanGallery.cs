/*
 * Shows the clan screens. The entries for a clan member share a base that signs in, fills the clan
 * through ClanScenes with a card request, talk, a challenge and perhaps applicants, then joins and
 * hands the loaded clan to the entry's own Show overload. The search entry works without that
 * preparation, and the badge page builds its widgets from game data.
 */
using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Showcase;

/// <summary>A screen of a co-leader whose clan has talk, a challenge and cards to claim.</summary>
abstract class OwnClanGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(Life.InClan, account =>
        {
            var scenes = new ClanScenes(GalleryPlayer.Server, account);
            scenes.FillRequest();
            scenes.Talk();
            scenes.Challenge();
            // With 0 nobody applies. Otherwise the clan takes requests at any rating during the
            // call and gets its own settings back afterwards.
            scenes.Apply(HasApplicants ? 3 : 0);
        });
        var overlay = LoadingOverlay.Show(this);
        // PlayerClan is read only once the join has called back, and the overlay is gone before
        // the entry opens its dialog.
        ClanSystem.Instance.JoinClan(_ =>
        {
            overlay.Dispose();
            Show(ClanSystem.Instance.PlayerClan!);
        });
    }

    protected virtual bool HasApplicants => false;

    protected abstract void Show(PlayerClan clan);
}

[GalleryEntry("clan-chat")]
sealed class ClanChatGallery : OwnClanGallery
{
    protected override void Show(PlayerClan clan) => ClanDialog.Show(clan);
}

[GalleryEntry("clan-members")]
sealed class ClanMembersGallery : OwnClanGallery
{
    protected override void Show(PlayerClan clan) => ClanDialog.Show(clan).MemberToggle.IsOn = true;
}

[GalleryEntry("clan-applications")]
sealed class ClanApplicationsGallery : OwnClanGallery
{
    protected override bool HasApplicants => true;
    protected override void Show(PlayerClan clan) => DialogManager.Show<ClanMemberRequestDialog>(dialog => dialog.Init(clan));
}

[GalleryEntry("clan-donations")]
sealed class ClanDonationsGallery : OwnClanGallery
{
    protected override void Show(PlayerClan clan) => ClanDialog.ShowCardDonationTab();
}

[GalleryEntry("clan-member-popup")]
sealed class EditMemberGallery : OwnClanGallery
{
    /// <summary>
    /// First throws if there is no elder, and the player is a co-leader, so another member of the
    /// clan has to hold that role.
    /// </summary>
    protected override void Show(PlayerClan clan) =>
        DialogManager.Show<EditMemberPopup>(popup => popup.InitMemberInfo(clan.Members.First(member => member.Role == Role.Elder), clan));
}

[GalleryEntry("clan-card")]
sealed class ClanCardGallery : OwnClanGallery
{
    protected override void Show(PlayerClan clan) => DialogManager.Show<ClanInfoLirraDialog>(dialog => dialog.Init(clan));
}

[GalleryEntry("clan-search")] sealed class ClanSearchGallery : DialogGallery<ClansSearchDialog>;

/// <summary>Every badge colour under a crest, the badge without a clan, and the rank placeholder.</summary>
[GalleryEntry("clan-badges")]
sealed class ClanBadgesGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var crests = data.ClanBadges.Where(part => part.IsCrest).ToArray();
        var page = Object.Create("Page").Add<Column>();
        (page.Spacing, page.Align) = (40, new(0.5f));
        var badges = AddRow();
        // Crests repeat when there are more colours than crests: with 10 crests, the colour at
        // index 12 gets the crest at index 2. There must be at least one crest, or the remainder
        // divides by zero.
        foreach (var (index, color) in data.ClanBadges.Where(part => !part.IsCrest).Index())
            World.Layouts.Build<ClanBadge>(badges)
                .SetData(new() { BadgeColor = color.BadgeId, BadgeCrest = crests[index % crests.Length].BadgeId });
        var others = AddRow();
        World.Layouts.Build<ClanBadge>(others).SetDefaultBadge();
        others.Create(nameof(PVPRankButton)).Add<PVPRankButton>().Symbol = "rating";

        SceneObject AddRow()
        {
            var row = page.Object.Create("Row").Add<Row>();
            (row.Spacing, row.Align) = (32, new(0.5f));
            return row.Object;
        }
    }
}
