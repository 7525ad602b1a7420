namespace Quenvar.Lirra.Leaderboard;

/// <summary>One row of a board as it is shown.</summary>
/// <param name="Place">0 is no place.</param>
public sealed record LeaderboardRenderPayload(int Place, BaseLeaderboardItemData ItemData, LeaderboardType LeaderboardType)
{
    /// <summary>When the row begins to slide in, by the unscaled clock.</summary>
    public double EntryTime { get; init; } = double.NegativeInfinity;

    /// <summary>The own row's cell in the list, which stays empty under the sticky row.</summary>
    public bool IsPlaceholder { get; init; }
}

/// <summary>The list of any leaderboard. The own row lies over its cell, and sticks to the edge when that is out of view.</summary>
public sealed class LeaderboardPanel : Component
{
    const double EntryInterval = .2;

    [Element] VirtualList<LeaderboardRenderPayload> list = null!;
    [Element] LeaderboardItemUI alwaysVisibleRow = null!;
    [Element] Label emptyText = null!;
    LeaderboardType requested;
    int ownIndex = -1;

    /// <summary>The rows that are shown, best first.</summary>
    public IReadOnlyList<LeaderboardRenderPayload> Rows => list.Items;

    float RowPitch => alwaysVisibleRow.Rect.Height + list.Spacing;

    protected override void OnWake() => Clear();

    /// <summary>Empties the panel, asks for a board and shows it, unless another was asked for meanwhile.</summary>
    public void Load(LeaderboardType type, Action<BaseLeaderboardResponse>? loaded = null)
    {
        Clear();
        requested = type;
        LeaderboardManager.Instance.SendRequestByType(type, this, reply =>
        {
            if (requested != type)
                return;
            InitOrUpdateItems(reply.GetLeaderboardDatas(type.DataType, CurrentPlayer.Profile), type);
            loaded?.Invoke(reply);
        });
    }

    /// <param name="rows">Best first.</param>
    public void InitOrUpdateItems(List<BaseLeaderboardItemData> rows, LeaderboardType type)
    {
        Clear();
        ownIndex = rows.FindIndex(row => row.IsOwnLeaderboardData(CurrentPlayer.Profile));
        var rowsInView = (int)MathF.Ceiling(Rect.Height / RowPitch);
        list.Items =
        [
            .. rows.Select((row, index) => new LeaderboardRenderPayload(row.CustomPlacement ?? row.GetRank() ?? index + 1, row, type)
            {
                // Rows below the view show at once when the player scrolls there. The own one enters last, at the edge of the view.
                EntryTime = index < rowsInView || index == ownIndex ? Clock.UnscaledTime + EntryInterval * Math.Min(index, rowsInView) : 0,
                IsPlaceholder = index == ownIndex,
            }),
        ];
        emptyText.Visible = Rows.All(row => row.Place == 0);
        if (ownIndex < 0)
            return;
        alwaysVisibleRow.Visible = true;
        alwaysVisibleRow.Init(Rows[ownIndex] with { IsPlaceholder = false });
        alwaysVisibleRow.ShowProgress(SwapLastPlace(type, Rows[ownIndex].Place));
    }

    public void Clear()
    {
        list.Items = [];
        list.Offset = default;
        ownIndex = -1;
        list.StopMovement();
        alwaysVisibleRow.Visible = emptyText.Visible = false;
    }

    /// <summary>Remembers the own place on a board, and returns the one of the last visit; 0 without one.</summary>
    static int SwapLastPlace(LeaderboardType type, int place)
    {
        var key = $"leaderboard_place_{type.DataType}_{CurrentPlayer.Profile.PlayerId}";
        var last = Preferences.GetInt(key);
        Preferences.SetInt(key, place);
        return last;
    }

    protected override void OnLateFrame()
    {
        if (ownIndex < 0)
            return;
        var top = list.Padding.Top + ownIndex * RowPitch - list.Offset.Y;
        alwaysVisibleRow.Rect.Shift = new(0, -Math.Max(0, Math.Min(top, Rect.Height - alwaysVisibleRow.Rect.Height)));
    }
}
