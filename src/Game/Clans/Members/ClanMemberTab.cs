/*
 * Shows a clan's members in a sorted list, with a button that switches between two pairs of
 * figures. Show fills the tab, and the switch calls it again for the same clan; the rows then ask
 * the tab above them for its DisplayType. In the player's own clan the tab also leads to the open
 * join requests, and a row's edit button opens a menu whose entries come from MemberActions.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>Which two figures the member rows show.</summary>
public enum ClanMemberDisplayType { Overall, Tournament }

/// <summary>The members by role, rating and seniority.</summary>
public sealed class ClanMemberTab : Component
{
    [Element] VirtualList<MemberKey> memberList = null!;
    [Element] Label onlineClanMemberCountText = null!;
    Clan clan = null!;

    [Element] public LoopButton DisplayTypeButton { get; private set; } = null!;
    [Element] public Button RoleInfoButton { get; private set; } = null!;
    [Element] public Button JoinRequestsButton { get; private set; } = null!;

    /// <summary>
    /// The index is cast straight to the enum, so the options in OnWake must be added in the enum's
    /// order: 0 is Overall and 1 is Tournament.
    /// </summary>
    public ClanMemberDisplayType DisplayType => (ClanMemberDisplayType)DisplayTypeButton.Index;

    protected override void OnWake()
    {
        DisplayTypeButton.Add(new("clans/clan-info-dialog/type/overall".Get(), () => Show(clan), "swap"),
            new("clans/clan-info-dialog/type/tournament".Get(), () => Show(clan), "swap"));
        RoleInfoButton.Clicked += () => DialogManager.Show<ClanRoleInfoDialog>();
        JoinRequestsButton.Clicked += OnTabActivated;
    }

    public void Show(Clan shown)
    {
        clan = shown;
        // Tuples compare part by part. Higher ranks have lower role values, so they come first.
        // The rating is negated to put the best first: -3000 sorts before -2800. On a tie, the one
        // who joined earlier leads.
        MemberRow.ShowAll(memberList, clan, clan.Members.OrderBy(member => (member.Role, -member.PvpRating, member.JoinTimestamp)));
        onlineClanMemberCountText.Text = "clans/clan-info-dialog/tab/members/online".Format(clan.GetOnlinePlayersCount());
        JoinRequestsButton.Visible = clan is PlayerClan own && own.GetAnswerableJoinRequests().Count > 0;
    }

    /// <summary>Opens the applications, if any wait for the player's answer.</summary>
    public void OnTabActivated()
    {
        // Checked again here because this can be called without the button, whose visibility dates
        // from the last Show.
        if (clan is PlayerClan own && own.GetAnswerableJoinRequests().Count > 0)
            DialogManager.Show<ClanMemberRequestDialog>(dialog => dialog.Init(own));
    }
}

/// <summary>One member of the list.</summary>
public sealed class ClanMemberUIElement : MemberRow
{
    [Element] Panel background = null!;
    [Element] Icon levelShield = null!;
    [Element] Label playerLevel = null!;
    [Element] Icon roleIcon = null!;
    [Element] Panel onlineStatus = null!;
    [Element] Label lastOnlineText = null!;
    [Element] Fact stat = null!;
    [Element] Fact score = null!;

    [Element] public Button PlayerInfoButton { get; private set; } = null!;
    [Element] public Button EditButton { get; private set; } = null!;

    protected override void OnWake()
    {
        PlayerInfoButton.Clicked += () => LirraDialogHelper.ShowProfile(Item.PlayerID);
        EditButton.Clicked += ShowQuickMenu;
    }

    protected override void Show(ClanMemberData member)
    {
        var isOwn = member.PlayerID == CurrentPlayer.Profile.PlayerId;
        background.State = isOwn ? ControlState.Selected : ControlState.Normal;
        levelShield.Symbol = isOwn ? "level/woad" : "level/soot";
        playerLevel.Text = member.PlayerLevel.ToText();
        member.Role.ShowIn(roleIcon, RoleText);
        onlineStatus.State = member.Online ? ControlState.Selected : ControlState.Normal;
        lastOnlineText.Color = World.Screen.Painter.FindColor(member.Online ? "success" : "textSecondary");
        lastOnlineText.Text = member.Online ? "clans/common/online-status-title".Get()
            : TimeSpanHelper.TimePassedFormat(BackendService.Instance.ServerDateTime - member.ActiveTimeStamp);
        // Outside a ClanMemberTab the comparison is false, and the overall figures show.
        if (Object.GetInParents<ClanMemberTab>()?.DisplayType == ClanMemberDisplayType.Tournament)
        {
            Show(stat, "swords", "common/column-name/battle-played", member.BattlePlayedCount);
            Show(score, "cup", "common/column-name/tournament-scores", member.TournamentScore);
        }
        else
        {
            Show(stat, "gift", "common/column-name/donated", member.DonationSentPerWeek);
            Show(score, "rating", "common/column-name/pvp-scores", member.PvpRating);
        }
        PlayerInfoButton.Interactable = !isOwn;
        // A viewer without a role in this clan gets null, which is not true, so the button stays
        // hidden.
        EditButton.Visible = Clan.PlayerRole?.Outranks(member.Role) == true;
    }

    static void Show(Fact fact, string symbol, string titleKey, long value)
    {
        fact.Symbol = symbol;
        fact.Title = titleKey.Get();
        fact.Value = value.ToText();
    }

    /// <summary>Offers one step up, one step down and the kick.</summary>
    void ShowQuickMenu()
    {
        // Does nothing if the member is gone or the player has no role in the clan. The pattern
        // also supplies the viewer's role, which the kick needs.
        if (Member is not { } target || Clan is not PlayerClan { PlayerRole: { } viewer } clan)
            return;
        var actions = new MemberActions(clan, target);
        // Role values fall towards the top, so - 1 is a step up and + 1 a step down. Member is the
        // lowest rank, so its step down stays at Member instead of leaving the enum.
        QuickMenuManager.Instance.RentPopup(EditButton, $"{target.PlayerName}  <color=soot500>{target.Role.GetName()}</color>", null,
            actions.Offer(target.Role - 1, "clans/edit-member-popup/promote-button"),
            actions.Offer(target.Role == Role.Member ? Role.Member : target.Role + 1, "clans/edit-member-popup/demote-button"),
            actions.OfferKick(viewer));
    }
}
