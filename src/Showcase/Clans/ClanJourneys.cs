/*
 * Walks a player through three clan stories: joining and leaving, founding and managing, and
 * everyday life with a sparring match. The walks are lazy iterators, so an if or a loop between
 * steps sees the game as it is when the walk gets there. The base adds two kinds of step: Await,
 * which pushes the server's clock forward until a condition holds, and Click, which looks for a
 * button inside a matching row. Progress is mostly read from the player's clan rather than from
 * the screen.
 */
using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Showcase;

/// <summary>A journey through the clan screens. The server's clock is moved instead of waiting for residents.</summary>
abstract class ClanJourney(string name, Life life) : BattleJourney(name, life)
{
    /// <summary>
    /// Read from ClanSystem at each access, so a condition also sees a clan that was joined after
    /// its step was created. It is null while there is no clan.
    /// </summary>
    protected static PlayerClan? PlayerClan => ClanSystem.Instance.PlayerClan;

    /// <summary>Runs the server's clock fast until something holds.</summary>
    protected Step Await(string goal, Func<bool> holds, double secondsPerSecond = 15) => new(goal, () =>
    {
        // Checked before the shift, so a goal that already holds leaves the clock alone.
        if (holds())
            return true;
        // At the default rate, an UnscaledDelta of 0.02 seconds shifts the clock by 0.3 seconds.
        // The shift is kept once the goal is reached, so later steps go on from the advanced time.
        Server.Clock.Shift += TimeSpan.FromSeconds(World.Clock.UnscaledDelta * secondsPerSecond);
        return false;
    });

    /// <summary>
    /// Any stops at the first fitting row whose Click returns true; a fitting row that refuses the
    /// click is passed over for the next one. Without a success the step does not hold.
    /// </summary>
    protected static Step Click<TRow>(Func<TRow, Button> button, Func<TRow, bool> fits) where TRow : Component =>
        new($"a button of a {typeof(TRow).Name}", () => World.FindAll<TRow>().Any(row => fits(row) && button(row).Click()));
}

/// <summary>Searches, looks into a clan, applies, withdraws, applies again, is accepted and welcomed, and leaves.</summary>
sealed class ClanJoinJourney() : ClanJourney("clan-join", Life.Rich)
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("ClanButton");
        yield return Opened<ClansSearchDialog>();
        yield return Station("clan-search");
        yield return Type("SearchInputField", "Nobody");
        yield return Press("ButtonSearch");
        yield return Click<ClansSearchDialogItem>(row => row.JoinButton, row => row.Item.ID == ClanBelongings.ClanID);
        // The click alone does not show that the application went through, so the station waits
        // until the request counts as active.
        yield return Until(() => ClanSystem.HasActiveRequestToJoin(ClanBelongings.ClanID));
        yield return Station("clan-search-nothing");
        yield return Click<ClansSearchDialogItem>(row => row.ShowClanButton, row => row.Item.ID == ClanBelongings.ClanID);
        yield return Press("CancelJoinClanRequestButton");
        yield return Press("YesButton");
        // The join button coming back is the sign that the application is withdrawn and a new one
        // can be made.
        yield return Find("JoinClanRequestButton");
        yield return Station("clan-visitor");
        yield return Press("JoinClanRequestButton");
        yield return Press("YesButton");
        // Covers both being accepted and being greeted: without a clan the chain gives null, and
        // null == true is false. A message without a Line does not count either.
        yield return Await("the welcome", () =>
            PlayerClan?.Chat.Messages.OfType<SayEvent>().Any(say => say.Line?.Key.Contains("welcome") == true) == true);
        yield return Station("clan-welcome");
        yield return Press("LeaveClanButton");
        yield return Press("YesButton");
        // The second confirmation is pressed only if rewards are still open, which is looked up
        // after the first one.
        if (Clan.HasRewardsOpen)
            yield return Press("YesButton");
        yield return Press("JoinClanRequestButton");
        yield return Opened<CommonModalDialog>();
        yield return Station("clan-cooldown");
    }
}

/// <summary>Founds a clan, invites, answers applications and manages a member.</summary>
sealed class ClanFoundJourney() : ClanJourney("clan-found", Life.Rich)
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("ClanButton");
        yield return Press("ButtonCreate");
        yield return Type("ClanName", "iron lanterns");
        yield return Type("ClanDescription", "Late fights, early soup. Bring your own spoon.");
        yield return Press("browseBadgeButton");
        yield return Press("crest_axe");
        yield return Press("color_B43A2C");
        yield return Station("clan-badge");
        yield return Press("okButton");
        yield return Press("MainButton");
        yield return Press("YesButton");
        // The form is still in use after the first MainButton and its YesButton, so the name is
        // replaced and MainButton pressed again; the clan dialog is awaited only after this second
        // try.
        yield return Type("ClanName", "The Red Spoons");
        yield return Station("clan-create");
        yield return Press("MainButton");
        yield return Opened<ClanDialog>();
        yield return Station("clan-founded");
        yield return Press("InviteButton");
        yield return Press("sendInviteButton");
        yield return Opened<ClanInviteDialog>();
        yield return Station("clan-invite");
        yield return Press("closeButton");
        // The founder is the first member, so a count above 1 means that somebody has joined.
        yield return Await("the invited resident", () => PlayerClan!.Members.Count > 1);
        yield return Press("EditClanButton");
        yield return Press("buttonSwitchRight");
        yield return Press("MainButton");
        // At this rate a minute of waiting shifts the clock by two hours. Two applications are
        // needed: one to accept, and one left over for the loop below to decline.
        yield return Await("two applications", () => PlayerClan!.GetAnswerableJoinRequests().Count > 1, secondsPerSecond: 120);
        yield return Press("MemberToggle");
        yield return Opened<ClanMemberRequestDialog>();
        yield return Station("clan-applications");
        yield return Press("AcceptButton");
        yield return Opened<ClanMemberRequestDialog>();
        // The list is read afresh on each pass and its first entry taken, so applications that
        // arrive meanwhile are declined too; an empty list ends the loop.
        while (PlayerClan!.GetAnswerableJoinRequests() is [var application, ..])
        {
            yield return Click<RequestMessageItem>(row => row.DeclineButton, row => row.Item.OwnerID == application.OwnerID);
            // Without this wait the next pass could pick the same applicant again, before the
            // refusal has reached the list.
            yield return Until(() => PlayerClan.GetAnswerableJoinRequests().All(open => open.OwnerID != application.OwnerID));
        }
        yield return Opened<ClanDialog>();
        yield return Press("EditButton");
        yield return Station("clan-member-menu");
        // The string is built from the text key and the elder role's name, so it fits the
        // promotion to that rank.
        yield return Press("clans/edit-member-popup/promote-button".Format(Role.Elder.GetName()));
        yield return Press("YesButton");
        yield return Until(() => PlayerClan!.Members.Any(member => member.Role == Role.Elder));
        yield return Press("DisplayTypeButton");
        yield return Press("RoleInfoButton");
        yield return Opened<ClanRoleInfoDialog>();
        yield return Station("clan-roles");
    }
}

/// <summary>Chats, gives cards, asks for one and claims it, and spars with a resident.</summary>
sealed class ClanLifeJourney() : ClanJourney("clan-life", Life.InClan)
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("ClanButton");
        // Typing starts only with a connected chat; a clan that is still null counts as not
        // connected.
        yield return Until(() => PlayerClan?.Chat.IsConnected == true);
        yield return Type("ChatInputField", "Evening. <b>Who</b> has a spare Parry?");
        yield return Press(Key.Enter);
        // Residents talk in the same chat, so the message must also be the player's own to end the
        // wait.
        yield return Until(() => PlayerClan!.Chat.Messages.Any(record => record is SayEvent && record.IsSentByCurrentPlayer()));
        yield return Press("emoticonButton");
        yield return Station("clan-emoticons");
        yield return Press<EmoticonSlotItem>(slot => slot.SlotID == 1);
        yield return Until(() => PlayerClan!.Chat.Messages.Any(record => record is SayEvent { EmoticonID: not null }));
        yield return Station("clan-emoticon-sent");
        yield return Press("DonationToggle");
        // All rows fit here, so the first one whose donate button accepts the click is used.
        yield return Click<ClanMemberDonationRequestElement>(row => row.DonateButton, _ => true);
        yield return Until(() => PlayerClan!.GetCurrentPlayerClanMember()!.DonationSentPerWeek > 0);
        yield return Station("clan-donations");
        yield return Press("RequestCardButton");
        yield return Opened<DonationRequestCardSelectionDialog>();
        yield return Pause(.6);
        yield return Station("clan-card-choice");
        yield return Press<CardHolder>(holder => holder.DataCard!.Rarity == Rarity.Common);
        yield return Opened<DonationRequestCardConfirmationDialog>();
        yield return Station("clan-card-confirmation");
        yield return Press("okButton");
        yield return Opened<ClanDialog>();
        // The residents give on the server's time; at 200, each second of waiting shifts it by 3
        // minutes and 20 seconds.
        yield return Await("a full request", () => PlayerClan!.DonationManager.CanClaim, secondsPerSecond: 200);
        yield return Press("ClaimButton");
        yield return Opened<DonationClaimDialog>();
        yield return Station("clan-claim");
        yield return Press("okButton");
        // CanClaim turning false shows that the claim has been taken in, so the station does not
        // catch the request as still claimable.
        yield return Until(() => !PlayerClan!.DonationManager.CanClaim);
        yield return Station("clan-claimed");
        yield return Press("HomeToggle");
        // A resident may have posted a challenge meanwhile.
        yield return Until(() => (World.FindButton("RequestButton") ?? World.FindButton("AcceptChallengeButton"))?.Click() == true);
        // A request of the player's own is pending at first, while an accepted challenge may lead
        // straight to the match, so either state will do. A null FriendlyMatch fits neither
        // pattern.
        yield return Until(() => PlayerClan!.FriendlyMatch is { HasOwnPendingRequest: true } or { PlayedFriendlyMatch: true });
        // Passes at once after an accepted challenge; for the player's own request the clock runs
        // on until the match is there.
        yield return Await("the match", () => PlayerClan!.FriendlyMatch.PlayedFriendlyMatch);
        // Looks the dialog up by its type, so it need not be the top one, but it must have
        // finished opening as far as IsOpened tells.
        yield return Until(() => DialogManager.Instance.GetDialogByType<IntroductionDialog>() is { IsOpened: true });
        yield return Pause(.8);
        yield return Station("clan-versus");
        yield return RoundBegun();
        yield return Result();
        yield return Press("resultNextButton");
        yield return Opened<ClanDialog>();
        // The clan dialog can be open before the result is in the chat, so the station waits for
        // that message as well.
        yield return Until(() => PlayerClan!.Chat.Messages.OfType<FriendlySparringResultEvent>().Any());
        yield return Station("clan-sparred");
    }
}
