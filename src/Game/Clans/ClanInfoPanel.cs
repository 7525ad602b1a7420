namespace Quenvar.Lirra.Clans;

/// <summary>The clan's header on the home tab: its facts, and the buttons to join, edit, invite and leave.</summary>
public sealed class ClanInfoPanel : Component
{
    [Element] ClanBadgePanel header = null!;
    [Element] Label descriptionText = null!;
    [Element] Fact strength = null!;
    [Element] Fact members = null!;
    [Element] Fact tournamentsWon = null!;
    [Element] Fact requiredRating = null!;
    [Element] Fact clanType = null!;
    [Element] Fact location = null!;
    Clan clan = null!;

    [Element] public Button EditClanButton { get; private set; } = null!;
    [Element] public Button InviteButton { get; private set; } = null!;
    [Element] public Button LeaveClanButton { get; private set; } = null!;
    [Element] public Button JoinClanRequestButton { get; private set; } = null!;
    [Element] public Button CancelJoinClanRequestButton { get; private set; } = null!;

    protected override void OnWake()
    {
        EditClanButton.Clicked += () => DialogManager.Show<ClanEditDialog>(dialog => dialog.Init(ClanSystem.Instance.PlayerClan!));
        InviteButton.Clicked += () => DialogManager.Show<ClanInviteDialog>();
        LeaveClanButton.Clicked += Leave;
        JoinClanRequestButton.Clicked += Join;
        CancelJoinClanRequestButton.Clicked += () => ClanPopups.Confirm("clans/clan-info-dialog/cancel-request",
            "clans/clan-info-dialog/cancel-request-message".Get(), () => this.Ask(new CancelClanRequest(clan.Data.ID)));
    }

    public void Show(Clan shown)
    {
        clan = shown;
        var data = clan.Data;
        var role = clan.PlayerRole;
        header.SetData(data.Badge, data.Name, role == null ? null : clan.GetOnlinePlayersCount());
        // The clans of the content have a text key here, those of players their own words.
        descriptionText.Text = data.Description.Get(data.Description);
        strength.Value = clan.GetClanPvpRating().ToText();
        members.Value = $"{clan.Members.Count}/{GameData.Current.GameConfig.MaxPlayerInClan}";
        tournamentsWon.Value = data.TournamentWon.ToText();
        requiredRating.Value = data.PvpRatingRequired == 0 ? "common/misc/none".Get() : data.PvpRatingRequired.ToText();
        clanType.Value = data.Type.GetName();
        location.Value = ClanLocalizationLookupHelper.GetLocationName(data.Country);

        EditClanButton.Visible = role?.CanChangeSettings() == true;
        InviteButton.Visible = role?.CanInviteMember() == true;
        LeaveClanButton.Visible = role != null;
        CancelJoinClanRequestButton.Visible = role == null && ClanSystem.HasActiveRequestToJoin(data.ID);
        JoinClanRequestButton.Visible = role == null && data.Type != ClanType.Closed && !CancelJoinClanRequestButton.Visible;
        JoinClanRequestButton.Text = (IsJoinedAtOnce ? "clans/common/join-button" : "clans/common/join-request-button").Get();
    }

    bool IsJoinedAtOnce =>
        clan.Data.Type == ClanType.Open || CurrentPlayer.Data.HasInvitationTo(clan.Data.ID, BackendService.Instance.ServerDateTime);

    void Join()
    {
        var data = clan.Data;
        if (!ClanSystem.CheckJoinConditions(data.PvpRatingRequired))
            return;
        var (title, message) = IsJoinedAtOnce
            ? ("clans/common/join-message-title", "clans/common/join-message")
            : ("clans/common/join-request-title", "clans/common/join-request-message");
        ClanPopups.Confirm(title, message.Get(), () => ClanSystem.Instance.RequestToJoin(data.ID, data.Name));
    }

    void Leave()
    {
        const string Title = "clans/clan-info-dialog/leave-message-title";
        if (!clan.CanReduceMemberCount())
            LirraDialogHelper.Explain("clans/clan-info-dialog/unable-to-leave-minimum-title",
                "clans/clan-info-dialog/unable-to-leave-minimum-message");
        else if (Clan.HasRewardsOpen)
            ClanPopups.Confirm(Title, "clans/clan-info-dialog/leave-message-tournament-warning".Get(), ConfirmLeaving);
        else
            ConfirmLeaving();

        void ConfirmLeaving()
        {
            // The clan ends with its last member.
            var message = clan.Members.Count == 1 ? "clans/clan-info-dialog/leave-message-last-warning"
                : clan.PlayerRole == Role.Leader ? "clans/clan-info-dialog/leave-message-leader-warning"
                : "clans/clan-info-dialog/leave-message";
            var cooldown = TimeSpan.FromHours(GameData.Current.GameConfigLive.JoinClanCooldown);
            ClanPopups.Confirm(Title, message.Format(TimeFormat.FormatBiggestComponentOnly(cooldown)), ClanSystem.Instance.LeaveClan);
        }
    }
}

/// <summary>A clan's badge and name, and below the name how many members are online.</summary>
public sealed class ClanBadgePanel : Component
{
    [Element] ClanBadge badge = null!;
    [Element] Label nameLabel = null!;
    [Element] SceneObject onlineStatusPanel = null!;
    [Element] Label onlineText = null!;

    /// <param name="onlineCount">Null hides the line.</param>
    public void SetData(ClanBadgeData badgeData, string clanName, int? onlineCount = null)
    {
        badge.SetData(badgeData);
        nameLabel.Text = clanName;
        onlineStatusPanel.SetActive(onlineCount != null);
        onlineText.Text = $"{onlineCount} {"clans/common/online-status-title".Get()}";
    }
}

/// <summary>A small card of the player's clan that follows its name, badge and online count. Only the gallery shows it.</summary>
public sealed class ClanInfoLirraDialog : ClanLirraDialog
{
    [Element] ClanBadgePanel header = null!;
    [Element] Button closeButton = null!;

    public PlayerClan Clan { get; private set; } = null!;

    public void Init(PlayerClan clan)
    {
        Clan = clan;
        closeButton.Clicked += OnBackButton;
        Follow(UpdateClanInfo, clan.ClanDataUpdated, clan.MembersUpdated);
        UpdateClanInfo();
    }

    void UpdateClanInfo() => header.SetData(Clan.Data.Badge, Clan.Data.Name, Clan.GetOnlinePlayersCount());
}
