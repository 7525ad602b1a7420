namespace Quenvar.Lirra.Inbox;

/// <summary>The player's messages, each with its one action: claim, follow or delete.</summary>
public sealed class InboxDialog : LirraDialog
{
    readonly HashSet<string> seenInboxIDs = [];

    [Element] VirtualList<PlayerInboxItem> messages = null!;
    [Element] Label emptyMessage = null!;

    static LirraAnalyticsInbox Analytics => LirraAnalyticsInbox.Instance;

    protected override void OnCreated()
    {
        messages.MakeRow = (_, parent) =>
        {
            var row = World.Layouts.Build<InboxElement>(parent);
            row.ElementClick += PerformItemAction;
            row.Shown += OnSeen;
            return row;
        };
        Keep(InboxManager.Watch(Object, RefreshUI));
    }

    void RefreshUI()
    {
        messages.Items = InboxManager.GetAvailable();
        emptyMessage.Visible = messages.Items.Count == 0;
    }

    void OnSeen(PlayerInboxItem message)
    {
        if (seenInboxIDs.Add(message.MessageID))
            Analytics.LogSeenMessageEvent(SessionID, message);
    }

    void PerformItemAction(PlayerInboxItem message)
    {
        switch (message.Type)
        {
            case InboxItemType.Reward:
                Claim(message);
                break;
            case InboxItemType.Link:
                Follow(message);
                break;
            case InboxItemType.Website:
                ServerAddress.OpenPage(message.ExternalLink);
                break;
            default:
                AskToDelete(message);
                break;
        }
    }

    void Claim(PlayerInboxItem message)
    {
        if (message.HasEquipment() && !LirraDialogHelper.CheckAndUpgradeInventory(ExpansionSource.ClaimInbox))
            return;
        var before = CurrentPlayer.Profile;
        Ask(new InboxClaimRequest(message.MessageID), reply =>
        {
            RewardDialog.Show(reply);
            Analytics.LogDeleteMessageEvent(SessionID, message, before, isClaimed: true);
        }, failed: InboxManager.FetchMessages);
    }

    static void Follow(PlayerInboxItem message)
    {
        if (message.Location == GameLocation.ClanInfo)
            LirraDialogHelper.ShowClanDialog(message.SenderClanId);
        else
            GameLocations.Instance.GoToLocation(message.Location);
        if (message.Tag == InboxTag.Subscription)
            Analytics.LogGoToShopFromSubscriptionInbox(message.MessageID);
    }

    void AskToDelete(PlayerInboxItem message) => LirraDialogHelper.ShowConfirmation(
        "inbox/inbox-dialog/popup/delete-title".Get(), "inbox/inbox-dialog/popup/delete-message".Get(), isYes =>
        {
            if (isYes)
                Ask(new InboxDeleteRequest(message.MessageID),
                    _ => Analytics.LogDeleteMessageEvent(SessionID, message, CurrentPlayer.Profile, isClaimed: false),
                    failed: InboxManager.FetchMessages);
        });
}

/// <summary>One message in the list.</summary>
public sealed class InboxElement : ListRow<PlayerInboxItem>
{
    const int RewardSlots = 4;

    [Element] Label messageText = null!;
    [Element] Icon subscriptionImage = null!;
    [Element] RewardItemPanel rewardPanel = null!;
    [Element] Label dateText = null!;
    [Element] Button actionButton = null!;
    CountdownTimer timer = null!;

    public event Action<PlayerInboxItem>? ElementClick;
    public event Action<PlayerInboxItem>? Shown;

    protected override void OnWake()
    {
        actionButton.Clicked += () => ElementClick?.Invoke(Item);
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += SetTime;
    }

    protected override void OnShown(PlayerInboxItem message)
    {
        messageText.Text = message.GetLocalizedMessage();
        subscriptionImage.Visible = message.Tag == InboxTag.Subscription;
        rewardPanel.Visible = message.Rewards.Length > 0;
        rewardPanel.Init(message.Rewards.Take(RewardSlots));
        actionButton.Style = message.Type == InboxItemType.Reward ? "yours" : "secondary";
        actionButton.Text = GetButtonKey(message).Get();
        SetTime(message.EndDate - BackendService.Instance.ServerDateTime);
        timer.StartCountdown(message.EndDate);
        Shown?.Invoke(message);
    }

    static string GetButtonKey(PlayerInboxItem message) => message switch
    {
        { Type: InboxItemType.Reward } => "common/buttons/claim",
        { Type: InboxItemType.Link, Tag: InboxTag.Subscription } => "common/misc/to-shop",
        { Type: InboxItemType.Link } => "inbox/inbox-dialog/element/show-button",
        { Type: InboxItemType.Website } => "inbox/inbox-dialog/element/open-button",
        _ => "inbox/inbox-dialog/element/delete-button",
    };

    void SetTime(TimeSpan left) => dateText.Text = TimeFormat.Format(left,
        left.Days > 0 ? TimeFormat.Component.Day : left.Hours > 0 ? TimeFormat.Component.Hour : TimeFormat.Component.Minute, 2);
}
