/*
 * Lists the join requests that the player may answer, with buttons to accept or decline them. A
 * button just tells the clan; the row is not removed there. The dialog follows the clan's updates
 * instead, and Refresh fetches the open requests again, replaces the list if it differs and closes
 * the dialog if none are left.
 */
using Quenvar.Social;

namespace Quenvar.Lirra.Clans;

/// <summary>The applications that wait for an answer. It closes when the last one has gone.</summary>
public sealed class ClanMemberRequestDialog : ClanLirraDialog
{
    [Element] VirtualList<JoinRequestEvent> requests = null!;
    [Element] Button closeButton = null!;

    public PlayerClan Clan { get; private set; } = null!;

    public void Init(PlayerClan clan)
    {
        Clan = clan;
        closeButton.Clicked += OnBackButton;
        Follow(Refresh, clan.JoinRequestsUpdated, clan.MembersUpdated);
        // The first fill is done by hand. If nothing is open by now, it closes the dialog straight
        // away.
        Refresh();
    }

    void Refresh()
    {
        var open = Clan.GetAnswerableJoinRequests();
        if (open.Count == 0)
            Close();
        else if (!open.SequenceEqual(requests.Items))
            requests.Items = [.. open];
    }
}

/// <summary>One application, with buttons to accept and to decline it.</summary>
public sealed class RequestMessageItem : ListRow<JoinRequestEvent>
{
    [Element] Label levelValue = null!;
    [Element] Label playerName = null!;
    [Element] Label joinMessage = null!;
    [Element] Button profileButton = null!;

    [Element] public Button AcceptButton { get; private set; } = null!;
    [Element] public Button DeclineButton { get; private set; } = null!;

    protected override void OnWake()
    {
        var dialog = Object.GetInParents<ClanMemberRequestDialog>();
        // Item is read at the click, so the button acts on the request that the row holds then.
        AcceptButton.Clicked += () => dialog?.Clan.AcceptJoinRequest(Item);
        DeclineButton.Clicked += () => dialog?.Clan.DeclineJoinRequest(Item);
        profileButton.Clicked += () => LirraDialogHelper.ShowProfile(Item.OwnerID);
    }

    protected override void OnShown(JoinRequestEvent request)
    {
        var applicant = request.Member;
        // If a platform friend has the same ID, the friend's name follows in brackets: Fox becomes
        // Fox (Wolf).
        var friend = PlatformManager.Instance.Default.Friends.FirstOrDefault(user => user.ID == applicant.PlayerID);
        levelValue.Text = applicant.PlayerLevel;
        playerName.Text = friend == null ? applicant.PlayerName : $"{applicant.PlayerName} ({friend.Name})";
        joinMessage.Text = $"{"clans/clan-member-request-element/description".Get()} · {ChatMessageItem.FormatTimestamp(request)}";
    }
}
