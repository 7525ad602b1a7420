/*
 * Draws one row of a leaderboard and slides it in. OnShown passes each payload to Init, which
 * stores it in shown, resets the optional parts, fills the row by the kind of its data and places
 * it for the current moment of the entry. OnFrame then moves the row on from the payload's entry
 * time. ShowProgress adds the change of place and needs an earlier Init, because it reads shown
 * and Init hides the arrow.
 */
using Quenvar.Lirra.Clans;
using Quenvar.Social;

namespace Quenvar.Lirra.Leaderboard;

/// <summary>A player or a clan on a leaderboard. A click opens the profile or the clan.</summary>
public sealed class LeaderboardItemUI : ListRow<LeaderboardRenderPayload>
{
    const float EntrySeconds = .25f, EntryDistance = 120;

    [Element] Button rowButton = null!;
    [Element] PlaceBadge placeBadge = null!;
    [Element] SceneObject playerContent = null!;
    [Element] Image rankIcon = null!;
    [Element] Label playerLevel = null!;
    [Element] Icon clanBadge = null!;
    [Element] Label nameText = null!;
    [Element] Icon clanRoleIcon = null!;
    [Element] Label clanRoleText = null!;
    [Element] Label detailText = null!;
    [Element] LeaderboardItemPvpProgress progress = null!;
    [Element] Label scoreHeaderText = null!;
    [Element] Icon scoreIcon = null!;
    [Element] Label scoreText = null!;
    /// <summary>
    /// Null until the first Init. The click handler reads it at the time of the click, so one
    /// subscription serves whatever entry the row shows later.
    /// </summary>
    LeaderboardRenderPayload? shown;

    protected override void OnWake() => rowButton.Clicked += () =>
    {
        if (shown?.ItemData is LeaderboardPlayerItemData player)
            LirraDialogHelper.ShowProfile(player.PlayerId);
        else if (shown?.ItemData is LeaderboardClanItemData clan)
            LirraDialogHelper.ShowClanDialog(clan.ClanID);
    };

    protected override void OnShown(LeaderboardRenderPayload payload) => Init(payload);

    public void Init(LeaderboardRenderPayload payload)
    {
        shown = payload;
        var row = payload.ItemData;
        var board = payload.LeaderboardType.DataType;
        rowButton.Visible = !payload.IsPlaceholder;
        // The style of the player's own row wins over the one for its place.
        rowButton.Style = row.IsOwnLeaderboardData(CurrentPlayer.Profile) ? "rowOwn" : PlaceBadge.GetRowStyle(payload.Place);
        placeBadge.Place = payload.Place;
        playerContent.SetActive(row is LeaderboardPlayerItemData);
        clanBadge.Visible = row is LeaderboardClanItemData;
        // Hidden first, as the row may have shown another entry. ShowPlayer below can turn the
        // role back on.
        progress.Visible = clanRoleIcon.Visible = clanRoleText.Visible = false;
        if (row is LeaderboardPlayerItemData player)
            ShowPlayer(player, board);
        else if (row is LeaderboardClanItemData clan)
            ShowClan(clan);
        // Has to follow ShowPlayer or ShowClan, which write the text: an empty one hides the
        // label.
        detailText.Visible = detailText.Text != "";
        var (caption, symbol) = DescribeScore(board);
        scoreHeaderText.Text = caption.Get();
        scoreIcon.Symbol = symbol;
        // A missing score leaves the text empty. On the PVPDiff tab the number is written as it
        // is, elsewhere through ToText.
        scoreText.Text = row.GetScore(board) is not { } score ? ""
            : payload.LeaderboardType.TabType == LeaderboardTabType.PVPDiff ? $"{score}" : score.ToText();
        // Applies the entry state at once, so that the row does not keep the transparency and
        // shift of its earlier content until the next frame.
        OnFrame();
    }

    /// <summary>Shows how the place has changed since the last visit; 0 is no place.</summary>
    public void ShowProgress(int lastPlace) =>
        progress.SetPvpRating(shown!.Place, shown.Place == 0 || lastPlace == 0 ? shown.Place : lastPlace);

    void ShowPlayer(LeaderboardPlayerItemData player, LeaderboardDataType board)
    {
        var rank = GameData.Current.GetPVPRankByRatingAndLevel(player.PvpRating, player.PlayerLevel, player.IsOnBufferRating);
        rankIcon.Sprite = rank?.GetRankSpritePath() ?? "";
        playerLevel.Text = $"{player.PlayerLevel}";
        nameText.Text = new LirraUser { Name = player.PlayerName }.GetShownName();
        detailText.Text = player.SocialnetId == null ? "" : FindSocialName(player.SocialnetId);
        // The role appears only on the BossFightPlayer board, and only for somebody found in the
        // player's clan. Without a clan the lookup gives null and the role stays hidden.
        if (board != LeaderboardDataType.BossFightPlayer
            || ClanSystem.Instance.PlayerClan?.GetMemberByID(player.PlayerId) is not { } member)
            return;
        clanRoleIcon.Visible = clanRoleText.Visible = true;
        member.Role.ShowIn(clanRoleIcon, clanRoleText);
    }

    static string FindSocialName(string socialnetID)
    {
        var platform = PlatformManager.Instance.Default;
        // The player is put before the friends so that their own row finds a name too. The
        // platform's user may be null, hence the check inside the search.
        var user = platform.Friends.Prepend(platform.User).FirstOrDefault(user => user?.ID == socialnetID);
        // An unknown ID and a user with an empty name both get the default text.
        return user is { Name: not "" } ? user.Name : "leaderboard/social-default-name".Get();
    }

    void ShowClan(LeaderboardClanItemData clan)
    {
        clanBadge.Symbol = ClanBadge.SymbolOf(clan.ClanBadge);
        nameText.Text = clan.ClanName;
        detailText.Text =
            $"{"leaderboard/content-type/clan-member".Get()} {clan.MemberCount}/{GameData.Current.GameConfig.MaxPlayerInClan}";
    }

    /// <summary>
    /// Boards not listed here share the caption of the daily, weekly and monthly ones, but get the
    /// cup as their symbol.
    /// </summary>
    static (string Caption, string Symbol) DescribeScore(LeaderboardDataType board) => board switch
    {
        LeaderboardDataType.Daily or LeaderboardDataType.Weekly or LeaderboardDataType.Monthly =>
            ("leaderboard/content-type/clan-scores", "rating"),
        LeaderboardDataType.Local or LeaderboardDataType.Global or LeaderboardDataType.CurrentRank or LeaderboardDataType.Friends =>
            ("social/friends-list-item/score-title", "rating"),
        LeaderboardDataType.ClanStrength => ("leaderboard/content-type/clan-strength", "rating"),
        LeaderboardDataType.BossFightPlayer => ("boss-fight/leaderboard/clan-member-rank/total-damage", "skull"),
        LeaderboardDataType.BossFightClan => ("tournament/common/clan-score", "skull"),
        _ => ("leaderboard/content-type/clan-scores", "cup"),
    };

    protected override void OnFrame()
    {
        if (shown == null)
            return;
        // The share of the entry is clamped to 0 to 1, so a row whose entry time is still ahead
        // waits transparent and fully shifted. Halfway, after 0.125 s, the cubic ease gives 0.875:
        // the alpha is 0.875 and the shift is 0.125 * 120 = 15.
        var entered = Ease.OutCubic.At((float)Math.Clamp((Clock.UnscaledTime - shown.EntryTime) / EntrySeconds, 0, 1));
        rowButton.Object.GetOrAdd<CanvasGroup>().Alpha = entered;
        rowButton.Rect.Shift = new((1 - entered) * EntryDistance, 0);
    }
}

/// <summary>An arrow and a number: by how many places somebody has risen or fallen.</summary>
public sealed class LeaderboardItemPvpProgress : Component
{
    [Element] Icon arrow = null!;
    [Element] Label progressCaption = null!;

    /// <summary>
    /// Takes places, not ratings. A smaller place is better, so the difference is last minus
    /// current: from 8 to 3 gives 5 and an arrow up, from 3 to 8 gives -5 and an arrow down with
    /// the number 5. Equal places hide the component, which is how ShowProgress treats a missing
    /// place: it passes the current one twice.
    /// </summary>
    public void SetPvpRating(int current, int last)
    {
        var risen = last - current;
        Visible = risen != 0;
        arrow.Symbol = risen > 0 ? "up" : "down";
        arrow.Color = progressCaption.Color = World.Screen.Painter.FindColor(risen > 0 ? "success" : "warning");
        progressCaption.Text = $"{Math.Abs(risen)}";
    }
}
