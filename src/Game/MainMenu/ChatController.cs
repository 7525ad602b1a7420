using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.MainMenu;

/// <summary>The latest chat messages of the player's clan, or a hint to find a clan. A click opens the clan or the search.</summary>
public sealed class ChatController : Component
{
    [Element] ChatMessagesContainer messagesContainer = null!;
    [Element] SceneObject warningMsg = null!;
    [Element] Button chatTrigger = null!;

    protected override void OnWake()
    {
        messagesContainer.Accepts = record => record is SayEvent;
        messagesContainer.List.Padding = new(24, 14, 24, 14);
        messagesContainer.List.Spacing = 6;
        messagesContainer.List.Scrolls = false;
        chatTrigger.Clicked += () => LirraDialogHelper.ShowClanDialog();
        Follow(Refresh, ClanSystem.Instance.PlayerJoined, ClanSystem.Instance.PlayerLeft);
        Refresh();
    }

    void Refresh()
    {
        messagesContainer.Init(ClanSystem.Instance.PlayerClan);
        warningMsg.SetActive(CurrentPlayer.Profile.ClanID.Length == 0);
    }
}

/// <summary>The sender and the content of a message. Both come from other players and are shown as plain text.</summary>
public sealed class MainMenuChatMessageItem : ChatMessageItem
{
    [Element] Icon playerRoleImage = null!;
    [Element] Label playerName = null!;
    [Element] Row emoticon = null!;
    [Element] Label message = null!;

    protected override void OnShown(ChatEvent record)
    {
        var member = Clan?.GetMemberByID(record.OwnerID);
        playerRoleImage.Visible = member != null;
        member?.Role.ShowIn(playerRoleImage, playerName);
        playerName.Text = member?.PlayerName ?? "clans/chat/message/past-user-name".Get();
        playerName.Color = World.Screen.Painter.FindColor("woadLight");
        ShowContent((SayEvent)record, emoticon, message);
    }
}
