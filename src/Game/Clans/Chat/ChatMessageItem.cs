namespace Quenvar.Lirra.Clans;

/// <summary>A row of a <see cref="ChatMessagesContainer"/>.</summary>
public abstract class ChatMessageItem : ListRow<ChatEvent>
{
    protected Clan? Clan => Object.GetInParents<ChatMessagesContainer>()?.Clan;

    /// <summary>How long ago a record was made.</summary>
    public static string FormatTimestamp(ChatEvent record)
    {
        var age = BackendService.Instance.ServerDateTime - record.Time;
        return age.TotalMinutes < 1 ? "clans/common/offline-status/less-than-a-minute".Get()
            : "clans/chat/message-timetamp".Format(TimeFormat.FormatBiggestComponentOnly(age));
    }

    /// <summary>What a member said; a resident's line is in the player's language. It must be shown as plain text.</summary>
    public static string GetText(SayEvent say) => say.Line is not { } line ? say.UserMessage
        : line.Keys.Select(entry => KeyValuePair.Create(entry.Key, entry.Value.Get())).Concat(line.Values)
            .Aggregate(line.Key.Get(), (text, entry) => text.Replace($"{{{entry.Key}}}", entry.Value));

    /// <summary>Shows the emoticon of a message, or else its text.</summary>
    /// <param name="emoticon">Holds the picture.</param>
    protected static void ShowContent(SayEvent say, Row emoticon, Label message)
    {
        var shown = GameData.Current.Emoticons.FirstOrDefault(row => row.ID == say.EmoticonID);
        emoticon.Object.GetInChildren<Image>(includeInactive: true)!.Sprite = shown?.GetImagePath() ?? "";
        emoticon.Visible = shown != null;
        message.Visible = shown == null;
        message.Text = GetText(say);
    }
}

/// <summary>A member's message in the member's chat bubble.</summary>
public sealed class InfoMessageItem : ChatMessageItem
{
    /// <summary>Room for the tail of a cloth bubble.</summary>
    const float TailHeight = 18;

    [Element] Panel plainBubble = null!;
    [Element] Image background = null!;
    [Element] Column bubble = null!;
    [Element] Label playerName = null!;
    [Element] Label role = null!;
    [Element] Label timestamp = null!;
    [Element] Row emoticon = null!;
    [Element] Label message = null!;

    /// <summary>Fills the bubble without a record, for a preview.</summary>
    public void SetMessage(string chatBubbleID, string name, Role memberRole, string text)
    {
        timestamp.Text = "";
        message.Text = text;
        Show(chatBubbleID, name, memberRole.GetName(), isOwn: true);
        Get<Row>()!.Align = new(0.5f);
    }

    protected override void OnShown(ChatEvent record)
    {
        var say = (SayEvent)record;
        var member = Clan?.GetMemberByID(say.OwnerID);
        Check.That(!string.IsNullOrEmpty(say.ChatBubbleID), "Chat bubble id should not be null.");
        timestamp.Text = FormatTimestamp(say);
        ShowContent(say, emoticon, message);
        Show(say.ChatBubbleID, member?.PlayerName ?? "clans/chat/message/past-user-name".Get(),
            member?.Role.GetName() ?? "clans/chat/message/past-user-role".Get(), say.IsSentByCurrentPlayer());
    }

    /// <summary>The common bubble that everybody starts with is the interface's own panel; the others are light cloth.</summary>
    void Show(string? chatBubbleID, string name, string roleName, bool isOwn)
    {
        var cloth = GameData.Current.ChatBubbles.FirstOrDefault(row => row.ID == chatBubbleID && row.Rarity != Rarity.Common);
        playerName.Text = name;
        role.Text = roleName;
        plainBubble.Visible = cloth == null;
        background.Visible = cloth != null;
        plainBubble.State = isOwn ? ControlState.Selected : ControlState.Normal;
        background.Sprite = cloth?.GetImagePath() ?? "";
        background.Rect.Scale = new(isOwn ? -1 : 1, 1);
        bubble.Rect.Margin = new(0, 0, 0, cloth == null ? 0 : TailHeight);
        Get<Row>()!.Align = new(isOwn ? 1 : 0, 1);

        var painter = World.Screen.Painter;
        playerName.Color = painter.FindColor(cloth != null ? "woad" : isOwn ? "ownName" : "woadLight");
        role.Color = timestamp.Color = painter.FindColor(cloth != null ? "soot500" : "textSecondary");
        message.Color = painter.FindColor(cloth != null ? "textOnLinen" : "textPrimary");
    }
}

/// <summary>One line about something that happened in the clan.</summary>
public sealed class StatusMessageItem : ChatMessageItem
{
    [Element] Label statusText = null!;

    protected override void OnShown(ChatEvent record) => statusText.Text = Describe(record) ?? "";

    /// <summary>The line of a record, as plain text; null for the kinds that have none.</summary>
    public static string? Describe(ChatEvent record) => record switch
    {
        OnlineEvent or OfflineEvent or DonationRequestEvent or JoinedEvent or LeftEvent or CancelFriendlySparringEvent or EditEvent
            or DonationClaimEvent or CancelEvent or TournamentRegisterEvent => Format(record.EventType, record.OwnerName),
        DonationReceivedEvent donation => Format(record.EventType, donation.DonorName, donation.RequesterName),
        KickEvent kick => Format(record.EventType, kick.KickedName, kick.KickerName),
        ChangedMemberRoleEvent change =>
            Format(change.IsPromotion() ? ChatEventType.Promoted : ChatEventType.Demoted, change.ChangedPlayerName, change.Role.GetName()),
        FriendlySparringResultEvent { MatchResult: BattleWinState.Lose } result =>
            Format(record.EventType, result.OpponentName, "clans/chat/result-wins".Get(), result.OwnerName),
        FriendlySparringResultEvent result => Format(record.EventType, result.OwnerName,
            (result.MatchResult == BattleWinState.Draw ? "battle/result/label-draws" : "clans/chat/result-wins").Get(),
            result.OpponentName),
        AcceptFriendlySparringEvent accepted => Format(record.EventType, accepted.ChallengerName, accepted.OwnerName),
        DeclinedEvent declined => Format(record.EventType, declined.OwnerName, declined.DeclinedName),
        AcceptJoinEvent accepted => Format(record.EventType, accepted.OwnerName, accepted.NewMemberName),
        _ => null,
    };

    static string Format(ChatEventType type, params ReadOnlySpan<object?> values) =>
        GameData.Current.ChatActivity.LastOrDefault(row => row.Status == type)?.LocalizationKey.Format(values) ?? $"{type} undefined";
}
