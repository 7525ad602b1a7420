using Quenvar.BadWords;

namespace Quenvar.Lirra.Clans;

/// <summary>The chat of the clan screen: its list, and the field in which the player writes.</summary>
public sealed class ClanChatPanel : Component
{
    [Element] ChatMessagesContainer messagesContainer = null!;
    [Element] SceneObject offlineText = null!;
    [Element] Label emptyText = null!;
    [Element] Button emoticonButton = null!;
    [Element] Panel emoticons = null!;
    [Element] EmoticonSlotPreviewPanel emoticonSlots = null!;
    Chat? chat;
    IDisposable? listening;
    double lastConnected;

    [Element] public TextField ChatInputField { get; private set; } = null!;
    [Element] public Button ChatInputButton { get; private set; } = null!;

    protected override void OnWake()
    {
        ChatInputField.Submitted += PostMessage;
        ChatInputButton.Clicked += () =>
        {
            if (ChatInputField.Text == "")
                ChatInputField.Focus();
            else
                PostMessage(ChatInputField.Text);
        };
        emoticonButton.Clicked += () => emoticons.Visible = !emoticons.Visible;
        emoticonSlots.EmoticonClick += slot =>
        {
            emoticons.Visible = false;
            if (slot.Emoticon is not { } emoticon)
                CosmeticDialog.Show().OnToggleSelected(CosmeticPanelType.Emoticon);
            else if (CanPost())
                chat!.PostMessage("", response => OnPosted("", response), emoticon.CosmeticID);
        };
    }

    public void Init(Clan clan)
    {
        listening?.Dispose();
        var own = clan as PlayerClan;
        chat = own?.Chat;
        listening = chat?.MessageReceived.Listen(OnChatMessage);
        messagesContainer.Init(own);
        ChatInputField.Limit = GameData.Current.GameConfig.ChatMessageMaxCharacters;
    }

    /// <summary>Closes the choice of emoticons; false if it was not open.</summary>
    internal bool HideEmoticons()
    {
        var wasOpen = IsActive && emoticons.Visible;
        emoticons.Visible = false;
        return wasOpen;
    }

    void OnChatMessage(ChatEvent record)
    {
        if (record.IsSentByCurrentPlayer())
            messagesContainer.MoveToBottom();
        else if (messagesContainer.Accepts(record) || record is JoinRequestEvent)
            InterfaceSounds.Play(nameof(SoundIDs.MessageIncoming));
    }

    /// <summary>False while a message is on its way, and above the send limit, which is explained.</summary>
    bool CanPost()
    {
        if (chat is not { IsPosting: false })
            return false;
        if (chat.GetSendCooldown() is not (>= 1 and var seconds))
            return true;
        LirraDialogHelper.Explain("clans/chat/cooldown-message-title", "clans/chat/cooldown-message-description", seconds);
        return false;
    }

    void PostMessage(string message)
    {
        if (!CanPost())
            return;
        if (message == "")
            LirraDialogHelper.Explain("clans/chat/empty-message-title", "clans/chat/empty-message-desc");
        else
        {
            ChatInputField.Text = "";
            chat!.PostMessage(BadWordFilter.Instance.ReplaceAll(message), response => OnPosted(message, response));
        }
    }

    /// <summary>A message that did not arrive goes back into the field.</summary>
    void OnPosted(string message, Response? response)
    {
        if (!IsAlive || !IsActive)
            return;
        if (response?.IsSuccess == true)
        {
            ChatInputField.Focus();
            return;
        }
        // Ends the edit first, or the caret would stand inside the text.
        World.Input.Focused = null;
        ChatInputField.Text = message + ChatInputField.Text;
        LirraDialogHelper.Explain("clans/chat/not-sent-title", response?.ExceptionMessage ?? "clans/chat/not-sent-message");
    }

    protected override void OnEnable() => lastConnected = Clock.UnscaledTime;

    // The offline hint waits a second, so that it does not flash while the chat connects.
    protected override void OnFrame()
    {
        if (chat?.IsConnected == true)
            lastConnected = Clock.UnscaledTime;
        offlineText.SetActive(Clock.UnscaledTime - lastConnected > 1);
        emptyText.Visible = messagesContainer.List.Items.Count == 0;
        if (World.Input.WasPressed && !emoticons.Rect.Contains(World.Input.Position) && !emoticonButton.Rect.Contains(World.Input.Position))
            emoticons.Visible = false;
    }

    protected override void OnDestroy() => listening?.Dispose();
}
