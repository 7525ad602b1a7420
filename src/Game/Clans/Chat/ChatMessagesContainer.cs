namespace Quenvar.Lirra.Clans;

/// <summary>
/// The scrolling list of a clan's chat. It follows the chat by itself and stays at the newest row unless the player scrolls up.
/// </summary>
public sealed class ChatMessagesContainer : Component
{
    const float TimeLabelSeconds = 20;

    /// <summary>A list that is scrolled up by less than this still counts as showing the newest row.</summary>
    const float BottomTolerance = 40;

    [Element] VirtualList<ChatEvent> list = null!;
    IDisposable? following;
    double nextRefresh;

    public PlayerClan? Clan { get; private set; }

    /// <summary>Layout attribute: the row of a member's message, a <see cref="ChatMessageItem"/>.</summary>
    public string MessageRow { get; set; } = nameof(InfoMessageItem);

    /// <summary>Which records get a row.</summary>
    public Func<ChatEvent, bool> Accepts { get; set; } = record => record is SayEvent || StatusMessageItem.Describe(record) != null;

    public VirtualList<ChatEvent> List => list;

    /// <summary>Shows the clan's chat from now on; null empties the list.</summary>
    public void Init(PlayerClan? clan)
    {
        following?.Dispose();
        Clan = clan;
        following = Clan?.Chat.MessagesChanged.Listen(ShowMessages);
        ShowMessages();
        MoveToBottom();
    }

    /// <summary>A newest row that is higher than the list shows its beginning.</summary>
    public void MoveToBottom() => list.ScrollTo(list.Items.Count - 1);

    void ShowMessages()
    {
        var isAtBottom = !list.Scrolls || list.Content.Rect.Height - list.Rect.Height - list.Offset.Y < BottomTolerance;
        list.Items = [.. Clan?.Chat.Messages.Where(Accepts) ?? []];
        if (isAtBottom)
            MoveToBottom();
    }

    protected override void OnWake() => list.RowFor = record => record is SayEvent ? MessageRow : nameof(StatusMessageItem);
    protected override void OnEnable() => MoveToBottom();
    protected override void OnStart() => MoveToBottom();
    protected override void OnDestroy() => following?.Dispose();

    // The rows say how long ago each message was sent.
    protected override void OnFrame()
    {
        if (Clock.UnscaledTime < nextRefresh)
            return;
        nextRefresh = Clock.UnscaledTime + TimeLabelSeconds;
        ShowMessages();
    }
}
