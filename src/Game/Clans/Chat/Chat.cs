namespace Quenvar.Lirra.Clans;

/// <summary>The chat of the player's clan: keeps its connection up, posts messages, and hands each pushed record to the clan.</summary>
public sealed class Chat
{
    const ConnectionType Connection = ConnectionType.ChatServer;
    const float ReconnectSeconds = 3;
    const int MaxMessages = 300;

    readonly PlayerClan clan;
    readonly Routine connecting;
    readonly List<double> sendTimes = [];
    List<ChatEvent> messages = [];
    bool isBroken;

    /// <summary>The callback of the message that is on its way.</summary>
    Action<Response?>? posted;

    internal Chat(PlayerClan clan)
    {
        this.clan = clan;
        Backend.Disconnected += OnDisconnected;
        Backend.ConnectionFailed += OnConnectionFailed;
        connecting = ClanSystem.Instance.StartRoutine(KeepConnected());
    }

    /// <summary>Past and live records, oldest first.</summary>
    public IReadOnlyList<ChatEvent> Messages => messages;

    /// <summary>A live record. The clan has applied it, and it is in <see cref="Messages"/>.</summary>
    public Signal<ChatEvent> MessageReceived { get; } = new();

    /// <summary><see cref="Messages"/> has changed, by a live record or by history that was loaded.</summary>
    public Signal MessagesChanged { get; } = new();

    /// <summary>The player is in the clan's room.</summary>
    public bool IsConnected { get; private set; }
    public bool IsPosting => posted != null;

    static BackendService Backend => BackendService.Instance;
    static double RealTime => World.Current.Clock.UnscaledTime;

    IEnumerator KeepConnected()
    {
        while (true)
        {
            isBroken = false;
            Backend.Connect(Connection);
            Backend.SetConnectionUUID(Connection, CurrentPlayer.Profile.PlayerId);
            yield return Wait.Until(() => isBroken || Backend.IsConnected(Connection));
            if (!isBroken)
                Send(new ChatBindRequest(CurrentPlayer.Profile.PlayerId, CurrentPlayer.Data.Utils.Secret ?? ""), JoinRoom);
            yield return Wait.Until(() => isBroken);
            Close();
            yield return Wait.RealSeconds(ReconnectSeconds);
        }
    }

    void JoinRoom() => Backend.SendRequest(new ChatJoinRoomRequest(clan.Data.ID), response =>
    {
        IsConnected = response.IsSuccess;
        isBroken = !response.IsSuccess;
        // Records that were pushed while the player was outside the room are lost, the player's own kick among them.
        clan.Reload();
    });

    void Send(ChatRequest request, Action succeeded) => Backend.SendRequest(request, response =>
    {
        if (response.IsSuccess)
            succeeded();
        else
            isBroken = true;
    });

    void OnDisconnected(ConnectionType type, DisconnectionFlags flags) => OnConnectionFailed(type);
    void OnConnectionFailed(ConnectionType type) => isBroken |= type == Connection;

    void Close()
    {
        IsConnected = false;
        Backend.Disconnect(Connection);
        FinishPost(null);
    }

    /// <summary>Ends the chat for good.</summary>
    internal void Disconnect()
    {
        connecting.Stop();
        Backend.Disconnected -= OnDisconnected;
        Backend.ConnectionFailed -= OnConnectionFailed;
        Close();
    }

    /// <summary>Whole seconds until the send limit allows the next message; 0 when it does now.</summary>
    public int GetSendCooldown()
    {
        var config = GameData.Current.GameConfig;
        sendTimes.RemoveAll(time => RealTime - time >= config.ChatMessageLimitTime);
        return sendTimes.Count > config.ChatMessageLimitCount ? (int)Math.Round(sendTimes[0] + config.ChatMessageLimitTime - RealTime) : 0;
    }

    /// <summary>Posts one message at a time. It enters <see cref="Messages"/> when the server pushes it back.</summary>
    /// <param name="answered">Gets null when the connection is down or breaks before the reply.</param>
    /// <param name="emoticonID">Takes the place of the message.</param>
    public void PostMessage(string message, Action<Response?> answered, string? emoticonID = null)
    {
        if (!IsConnected || isBroken || IsPosting || clan.GetCurrentPlayerClanMember() is not { } member)
        {
            answered(null);
            return;
        }
        posted = answered;
        sendTimes.Add(RealTime);
        var say = new SayEvent
        {
            UserMessage = message, EmoticonID = emoticonID, ChatBubbleID = CurrentPlayer.Data.GetActiveChatBubble()?.CosmeticID,
            Role = member.Role, OwnerID = member.PlayerID, OwnerName = member.PlayerName, Timestamp = Backend.ServerTime,
        };
        Backend.SendRequest(new ChatSayRequest(clan.Data.ID, say), FinishPost);
    }

    void FinishPost(Response? response)
    {
        if (response?.IsSuccess == true)
            LirraAnalyticsClan.Instance.LogSendMessage(clan.Data.ID);
        var answered = posted;
        posted = null;
        answered?.Invoke(response);
    }

    internal void Receive(ChatEvent record)
    {
        if (!Check.That(record.OwnerID != "", "Message ownerID must be set!") || ChatHistory.IsFiltered(record))
            return;
        clan.OnChatMessage(record);
        if (clan.IsLeft)
            return;
        AddHistory([record]);
        MessageReceived.Raise(record);
    }

    /// <summary>Takes in the records that are not known yet.</summary>
    internal void AddHistory(IEnumerable<ChatEvent> records)
    {
        messages = [.. messages.UnionBy(records, record => record.MessageID).OrderBy(record => record.Timestamp).TakeLast(MaxMessages)];
        MessagesChanged.Raise();
    }
}

/// <summary>Which records of a clan's chat the player gets to see.</summary>
public static class ChatHistory
{
    public static bool IsSentByCurrentPlayer(this ChatEvent record) => record.OwnerID == CurrentPlayer.Profile.PlayerId;

    /// <summary>Most records that the player caused are dropped: the reply to the request has carried the change.</summary>
    public static bool IsFiltered(ChatEvent record) => record.IsSentByCurrentPlayer() && record is not
        (SayEvent or UpdatePVPRatingEvent or FriendlySparringResultEvent or AcceptJoinEvent or DeclinedEvent or CancelEvent);

    /// <summary>The past records of a reply. An unreadable one is reported and skipped.</summary>
    internal static List<ChatEvent> Read(GetPlayerClanResponse reply)
    {
        List<ChatEvent> records = [];
        foreach (var entry in reply.Activities.Concat(reply.Messages))
            if (ChatEvent.TryRead(entry.Content) is var record && Check.That(record != null, $"Invalid chat event: {entry.Content}")
                && !IsFiltered(record!))
                records.Add(record!);
        return records;
    }
}
