namespace Quenvar.Lirra.Clans;

/// <summary>Invites players without a clan: recommended ones at first, then those that a search finds.</summary>
public sealed class ClanInviteDialog : ClanLirraDialog
{
    [Element] TextField searchInputField = null!;
    [Element] Button searchButton = null!;
    [Element] VirtualList<ClanSearchInviteItemData> players = null!;
    [Element] Label nobodyText = null!;
    [Element] Button closeButton = null!;
    readonly HashSet<string> invited = [];

    protected override void OnCreated()
    {
        closeButton.Clicked += OnBackButton;
        searchButton.Clicked += Search;
        searchInputField.Submitted += _ => Search();
        Ask(new ClanRecommendedInviteRequest(CurrentPlayer.Profile.ClanID), ShowSearchResult);
    }

    void Search()
    {
        if (searchInputField.Text.Trim() is { Length: > 0 } text)
            Ask(new ClanSearchInviteRequest(text), ShowSearchResult);
    }

    void ShowSearchResult(ClanSearchInviteModel reply)
    {
        players.Items = reply.ClanSearchInviteItems;
        players.Offset = default;
        nobodyText.Visible = players.Items.Count == 0;
    }

    internal bool HasInvited(string playerID) => invited.Contains(playerID);

    internal void Invite(string playerID) => Ask(new ClanInviteRequest(playerID, CurrentPlayer.Profile.ClanID), _ =>
    {
        invited.Add(playerID);
        players.Refresh();
    }, explain: refusal => LirraDialogHelper.Explain("clans/common/error/unable-to-join-clan", refusal));
}

/// <summary>One player who can be invited.</summary>
public sealed class ClanSearchInviteItem : ListRow<ClanSearchInviteItemData>
{
    [Element] Icon clanBadge = null!;
    [Element] Label playerLevelText = null!;
    [Element] Label playerNameText = null!;
    [Element] Label playerIdText = null!;
    [Element] Label playerPvpRatingText = null!;
    [Element] SceneObject alreadySentPanel = null!;
    [Element] Button sendInviteButton = null!;

    ClanInviteDialog? Dialog => Object.GetInParents<ClanInviteDialog>();

    protected override void OnWake() => sendInviteButton.Clicked += () => Dialog?.Invite(Item.PlayerId);

    protected override void OnShown(ClanSearchInviteItemData player)
    {
        clanBadge.Symbol = ClanBadge.SymbolOf(player.ClanBadge);
        playerNameText.Text = player.PlayerName;
        playerIdText.Text = player.PlayerId;
        playerLevelText.Text = player.Level.ToText();
        playerPvpRatingText.Text = player.PvpRating.ToText();
        alreadySentPanel.SetActive(Dialog?.HasInvited(player.PlayerId) == true);
        sendInviteButton.Visible = !alreadySentPanel.ActiveSelf;
    }
}
