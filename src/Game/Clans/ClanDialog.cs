namespace Quenvar.Lirra.Clans;

/// <summary>The clan screen, with its tabs home, donations and members. Any clan but the player's own is shown read-only.</summary>
public sealed class ClanDialog : ClanLirraDialog
{
    [Element] TopBar topBar = null!;
    [Element] Badge donationNotification = null!;
    [Element] Badge clanMemberNotification = null!;
    [Element] SceneObject homeTabContent = null!;
    [Element] SceneObject memberOnlyPanel = null!;
    [Element] Icon memberOnlyBadge = null!;
    IDisposable[] subscriptions = [];
    double nextRefresh;
    DateTime dayEnd;

    [Element] public Toggle HomeToggle { get; private set; } = null!;
    [Element] public Toggle DonationToggle { get; private set; } = null!;
    [Element] public Toggle MemberToggle { get; private set; } = null!;
    [Element] public ClanInfoPanel InfoPanel { get; private set; } = null!;
    [Element] public ClanChatPanel ChatPanel { get; private set; } = null!;
    [Element] public FriendlyMatchPanel FriendlyMatchPanel { get; private set; } = null!;
    [Element] public CardDonationTab CardDonationTab { get; private set; } = null!;
    [Element] public ClanMemberTab ClanMemberTab { get; private set; } = null!;

    public Clan Clan { get; private set; } = null!;

    static ClanSystem Clans => ClanSystem.Instance;
    static DateTime Now => BackendService.Instance.ServerDateTime;

    /// <summary>Shows a clan in the open clan screen, or in a new one.</summary>
    public static ClanDialog Show(Clan clan)
    {
        if (DialogManager.Instance.GetDialogByType<ClanDialog>() is not { IsClosing: false })
            return DialogManager.Show<ClanDialog>(dialog => dialog.Init(clan));
        var open = LirraDialogHelper.ShowUniqueDialog<ClanDialog>();
        open.Init(clan);
        return open;
    }

    /// <summary>Shows a clan by its id. An empty id means the player's own, or the search for a player without one.</summary>
    public static void Show(string clanID)
    {
        var ownID = CurrentPlayer.Profile.ClanID;
        if (clanID != "" && clanID != ownID)
            Clans.Ask(new GetClanInfo(clanID), reply => Show(new Clan(reply.Clan)), explain: _ => ShowLoadError());
        else if (ownID != "")
            LoadPlayerClan(clan => Show(clan));
        else if (CurrentPlayer.IsReadyForClanActivity)
            LirraDialogHelper.ShowUniqueDialog<ClansSearchDialog>();
        else
            ClanSystem.DisplayNotReadyForClanActivity();
    }

    /// <summary>Replaces all clan screens by that of the clan which the player has just entered.</summary>
    public static void ShowOnJoin() => LoadPlayerClan(clan =>
    {
        CloseAllClanDialogs();
        Show(clan);
    });

    public static void ShowCardDonationTab()
    {
        if (CurrentPlayer.Profile.ClanID != "")
        {
            LoadPlayerClan(clan => Show(clan).DonationToggle.IsOn = true);
            return;
        }
        LirraDialogHelper.ShowUniqueDialog<ClansSearchDialog>();
        ClanSystem.CheckCreateAndJoinClanCommonConditions();
    }

    /// <summary>Calls back at once when the clan is loaded already. A load that failed earlier is repeated.</summary>
    internal static void LoadPlayerClan(Action<PlayerClan> loaded)
    {
        var overlay = LoadingOverlay.Show(Clans);
        Clans.JoinClan(isLoaded =>
        {
            overlay.Dispose();
            if (isLoaded)
                loaded(Clans.PlayerClan!);
            else
                ShowLoadError();
        });
    }

    static bool ShowLoadError() => ClanPopups.ShowError("clans/common/error/failed-to-load-clan");

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var toggle in new[] { HomeToggle, DonationToggle, MemberToggle })
            toggle.Changed += isOn =>
            {
                if (isOn)
                    ShowTab();
            };
    }

    protected override void OnCreated()
    {
        Follow(OnPlayerJoined, Clans.PlayerJoined);
        Follow(OnPlayerLeft, Clans.PlayerLeft);
        Follow(Refresh, CurrentPlayer.Data.Cards.Changed, CurrentPlayer.Data.ClanJoinRequests.Changed);
    }

    void Init(Clan clan)
    {
        Unbind();
        Clan = clan;
        if (clan is PlayerClan own)
        {
            own.FriendlyMatch.PlayedFriendlyMatch = false;
            Reload(own);
            LirraAnalyticsClan.Instance.LogAccessChat(own.Data.ID);
            SignalSource[] signals = [own.ClanDataUpdated, own.MembersUpdated, own.JoinRequestsUpdated, own.FriendlyMatch.Changed];
            subscriptions = [.. signals.Select(signal => signal.Listen(Refresh))];
        }
        ChatPanel.Init(clan);
        HomeToggle.SetWithoutReport(true);
        ShowTab();
    }

    /// <summary>Stops following the clan, and withdraws the player's challenge, which lasts only as long as this screen.</summary>
    void Unbind()
    {
        Array.ForEach(subscriptions, subscription => subscription.Dispose());
        if (Clan is not PlayerClan own)
            return;
        own.FriendlyMatch.CancelRequest();
        LirraAnalyticsClan.Instance.LogLeaveChat(own.Data.ID);
    }

    /// <summary>An application can be accepted while this screen shows the clan below another dialog.</summary>
    void OnPlayerJoined()
    {
        if (!IsClosing && Clans.PlayerClan is { } own && own.Data.ID == Clan.Data.ID)
            Init(own);
    }

    /// <summary>Shows the clan read-only from now on, or closes if the player was its last member.</summary>
    void OnPlayerLeft()
    {
        Clan = new(Clan.Data, Clan.Members);
        if (Clan.Members.Count == 0)
            Close();
        else if (!IsClosing)
            Init(Clan);
    }

    void ShowTab()
    {
        QuickMenuManager.Instance.ReturnActivePopup();
        homeTabContent.SetActive(HomeToggle.IsOn);
        CardDonationTab.Visible = DonationToggle.IsOn;
        ClanMemberTab.Visible = MemberToggle.IsOn;
        topBar.Title = (DonationToggle.IsOn ? "common/top-bar/title-donation"
            : MemberToggle.IsOn ? "common/top-bar/title-member" : "common/top-bar/title-clan").Get();
        Refresh();
        if (DonationToggle.IsOn)
            CardDonationTab.OnTabActivated();
        else if (MemberToggle.IsOn)
            ClanMemberTab.OnTabActivated();
    }

    void Refresh()
    {
        if (IsClosing)
            return;
        var own = Clan as PlayerClan;
        var isMember = own?.PlayerRole != null;
        DonationToggle.Interactable = isMember;
        donationNotification.Count = own?.DonationManager.CanClaim == true ? 1 : 0;
        clanMemberNotification.Count = own?.GetAnswerableJoinRequests().Count ?? 0;
        if (HomeToggle.IsOn)
        {
            InfoPanel.Show(Clan);
            FriendlyMatchPanel.Show(isMember ? own!.FriendlyMatch : null);
            ChatPanel.Visible = isMember;
            memberOnlyPanel.SetActive(!isMember);
            memberOnlyBadge.Symbol = ClanBadge.SymbolOf(Clan.Data.Badge);
        }
        else if (MemberToggle.IsOn)
            ClanMemberTab.Show(Clan);
        else if (isMember)
            CardDonationTab.Show(own!);
    }

    /// <summary>Also called at the end of the server's day, which resets the members' donation limits.</summary>
    void Reload(PlayerClan own)
    {
        dayEnd = GameData.Current.GetNextDayStart(Now);
        own.Reload();
    }

    // Card requests run out, and their countdowns run, without any signal.
    protected override void OnFrame()
    {
        if (Clock.UnscaledTime < nextRefresh)
            return;
        nextRefresh = Math.Floor(Clock.UnscaledTime) + 1;
        Refresh();
        if (Clan is PlayerClan own && Now >= dayEnd)
            Reload(own);
    }

    protected override void OnActive() => MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);

    public override void OnBackKey()
    {
        if (!ChatPanel.HideEmoticons())
            base.OnBackKey();
    }

    protected override void ConfirmLeave(Action leave)
    {
        if (Clan is not PlayerClan { FriendlyMatch: { HasOwnPendingRequest: true } challenge })
            leave();
        else
            ClanPopups.Confirm("clans/leave-clan-dialog/title", "clans/leave-clan-dialog/message".Get(), () =>
            {
                challenge.CancelRequest();
                leave();
            });
    }

    protected override void OnClosed() => Unbind();

    protected override void OnDestroy() => Array.ForEach(subscriptions, subscription => subscription.Dispose());
}
