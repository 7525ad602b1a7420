/*
 * Keeps one board of the ranking open and shows who leads it. Tabs and boards both lead to
 * OnSelected for a board, which stores CurrentType, updates the toggles, hides the old leader and
 * has contentPanel load the rows. When the load reports back, ShowLeader takes the row in first
 * place: a clan appears with its badge at once, a player with the name first and the figure after
 * a request.
 */
using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Leaderboard;

/// <summary>The ranking: three tabs with their boards, and the leader beside the list.</summary>
public sealed class LeaderboardDialog : LirraDialog
{
    [Element] LeaderboardPanel contentPanel = null!;
    [Element] AvatarRenderer leaderFigure = null!;
    [Element] Icon leaderBadge = null!;
    [Element] SceneObject leaderCaption = null!;
    [Element] Label leaderName = null!;
    TabTypeToggle[] tabs = [];
    DataTypeToggle[] boards = [];

    /// <summary>Null until the first board is chosen.</summary>
    public LeaderboardType? CurrentType { get; private set; }

    protected override void OnCreated()
    {
        tabs = [.. Object.GetAllInChildren<TabTypeToggle>(includeInactive: true)];
        boards = [.. Object.GetAllInChildren<DataTypeToggle>(includeInactive: true)];
        foreach (var tab in tabs)
            tab.Clicked += () => OnSelected(tab.TabType);
        foreach (var board in boards)
            board.Clicked += () => OnSelected(board.Type);
        // Single throws unless exactly one board has this type. Its caption is the name of the
        // player's own rank.
        boards.Single(board => board.DataType == LeaderboardDataType.CurrentRank).Text = CurrentPlayer.Profile.GetPVPRank()!.RankName.Get();
        OnSelected(LeaderboardTabType.PVPDiff);
    }

    /// <summary>A tab opens on its first board.</summary>
    void OnSelected(LeaderboardTabType tab)
    {
        // CurrentType is null at first and so differs from any tab, which lets the call from
        // OnCreated through. A click on the open tab keeps its present board.
        if (tab != CurrentType?.TabType)
            OnSelected(boards.First(board => board.TabType == tab).Type);
    }

    void OnSelected(LeaderboardType type)
    {
        if (type == CurrentType)
            return;
        CurrentType = type;
        foreach (var tab in tabs)
            tab.SetWithoutReport(tab.TabType == type.TabType);
        foreach (var board in boards)
        {
            board.Visible = board.TabType == type.TabType;
            board.SetWithoutReport(board.Type == type);
        }
        // The previous leader disappears before the new rows arrive; ShowLeader turns on only what
        // suits the new one.
        leaderFigure.Visible = leaderBadge.Visible = false;
        leaderCaption.SetActive(false);
        contentPanel.Load(type, _ => ShowLeader(contentPanel.Rows.FirstOrDefault(row => row.Place == 1)));
    }

    void ShowLeader(LeaderboardRenderPayload? first)
    {
        leaderCaption.SetActive(first != null);
        if (first?.ItemData is LeaderboardClanItemData clan)
        {
            leaderName.Text = clan.ClanName;
            leaderBadge.Symbol = ClanBadge.SymbolOf(clan.ClanBadge);
            leaderBadge.Visible = true;
        }
        if (first?.ItemData is not LeaderboardPlayerItemData player)
            return;
        leaderName.Text = new LirraUser { Name = player.PlayerName }.GetShownName();
        // The figure is only decoration: no overlay waits for it, and a failure leaves its place empty.
        CurrentPlayer.Send(new GetProfileStatsRequest { PlayerID = player.PlayerId }, response =>
        {
            // The reply can arrive after the dialog has closed or another board was chosen.
            // Without this check the figure could stand beside the wrong list.
            if (!IsAlive || !response.IsSuccess || CurrentType != first.LeaderboardType)
                return;
            leaderFigure.Visible = true;
            leaderFigure.Show(new Player(response.ModelData.ToPlayerData()).GetActiveLook());
        });
    }
}

/// <summary>A main tab of the ranking.</summary>
public sealed class TabTypeToggle : Toggle
{
    public LeaderboardTabType TabType { get; set; }
}

/// <summary>Chooses one board.</summary>
public sealed class DataTypeToggle : Toggle
{
    public LeaderboardTabType TabType { get; set; }
    public LeaderboardDataType DataType { get; set; }
    /// <summary>
    /// Built anew at each read, so the dialog's comparisons need equality by value.
    /// </summary>
    public LeaderboardType Type => new(TabType, DataType);
}

public sealed class RankingButton : MenuButton
{
    protected override void OnClicked() => DialogManager.Show<LeaderboardDialog>();
}
