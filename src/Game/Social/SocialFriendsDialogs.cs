/*
 * Leads from a menu button to the friends leaderboard, with a sign-in dialog in between for
 * players without a social login. The leaderboard is first loaded with the friends the platform
 * already holds, while LoadFriends asks for a newer list. FriendListUpdated then loads it again if
 * the friends differ.
 */
using Quenvar.Lirra.Leaderboard;
using Quenvar.Social;

namespace Quenvar.Lirra.SocialManagement;

/// <summary>The leaderboard of the player and the friends, by rating.</summary>
public sealed class SocialFriendsListDialog : LirraDialog
{
    [Element] LeaderboardPanel leaderboardPanel = null!;
    string[] shownFriends = [];

    static ISocialMediaPlatform SocialPlatform => PlatformManager.Instance.Default;

    protected override void OnCreated()
    {
        // Kept in a local so that the handler is removed from the platform it was added to, even
        // if the default changes meanwhile.
        var platform = SocialPlatform;
        WhileAlive(OnFriendListUpdated, on => platform.FriendListUpdated += on, off => platform.FriendListUpdated -= off);
        Load();
        platform.LoadFriends();
    }

    void OnFriendListUpdated()
    {
        // Order counts too: a, b becoming b, a reloads the leaderboard, while an identical list
        // leaves it alone.
        if (!shownFriends.SequenceEqual(SocialPlatform.Friends.Select(friend => friend.ID)))
            Load();
    }

    void Load()
    {
        shownFriends = [.. SocialPlatform.Friends.Select(friend => friend.ID)];
        leaderboardPanel.Load(new(LeaderboardTabType.Player, LeaderboardDataType.Friends));
    }
}

/// <summary>Asks the player to sign in, and then opens the friends list.</summary>
public sealed class SocialNotConnectedDialog : LirraModalDialog
{
    [Element] Label description = null!;
    [Element] SocialConnectButton connectToSocialnetButton = null!;
    [Element] Button closeButton = null!;

    protected override void OnCreated()
    {
        closeButton.Clicked += Close;
        connectToSocialnetButton.ConnectionSuccess += () => CloseWithCallback(() => DialogManager.Show<SocialFriendsListDialog>());
        // The argument is ignored, so a cancel, which passes null, shows the same message as a
        // failure.
        connectToSocialnetButton.ConnectionFailed += _ => description.Text = "social/not-connected-dialog/message-failed-to-connect".Get();
    }
}

public sealed class SocialButton : MenuButton
{
    protected override void OnClicked()
    {
        if (CurrentPlayer.IsSocialLoggedIn)
            DialogManager.Show<SocialFriendsListDialog>();
        else
            DialogManager.Show<SocialNotConnectedDialog>();
    }
}
