using Quenvar.Lirra.Clans;
using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.ClanEvents;

/// <summary>One bundle in a row: the banner of its skin set, then a cell for each other reward.</summary>
public sealed class EventRewardStrip : Component
{
    [Element] RemoteSprite skinSetBanner = null!;
    [Element] Label skinName = null!;
    [Element] RewardItemPanel rewardPanel = null!;

    /// <summary>The height of the cells and of the banner, which is a little more than twice as wide.</summary>
    public float CellSize
    {
        set
        {
            rewardPanel.CellSize = value;
            skinSetBanner.Rect.Size = new(value * 2.4f, value);
        }
    }

    public void SetDetail(BaseEventReward bundle)
    {
        var set = GameData.Current.GetGameDataEquipmentSkinSetById(bundle.SkinSetReward);
        skinSetBanner.Visible = set != null;
        if (set != null)
        {
            skinSetBanner.SetSpriteURL(set.RewardBanner);
            skinName.Text = set.LocalizationName.Get();
        }
        rewardPanel.Init(bundle.GetRewardData().Where(reward => reward.ID != set?.ID));
        foreach (var cell in rewardPanel.AllRewardItems)
            cell.Tapped = cell.Reward.GetItem() switch
            {
                GameDataLootbox box => () => LootBoxInfoDialog.Show(box),
                GameDataEquipment skin => () => CosmeticPreview.Show(skin),
                _ => null,
            };
    }
}

/// <summary>The reward for a rank, a range of ranks or a number of wins. The first three ranks have medals and taller rows.</summary>
public sealed class DetailEventRankRewardRow : ListRow<BaseEventReward>
{
    const int TopPlaces = 3;
    const float RowHeight = 112, TopRowHeight = 136, CellMargin = 12;

    [Element] Panel ground = null!;
    [Element] PlaceBadge rankIcon = null!;
    [Element] Label rewardRankText = null!;
    [Element] EventRewardStrip rewards = null!;

    protected override void OnShown(BaseEventReward reward)
    {
        var (first, last) = reward is LeaderboardReward ranked ? (ranked.LeaderboardRankMin, ranked.LeaderboardRankMax) : (0, 0);
        var hasMedal = first == last && first is > 0 and <= TopPlaces;
        Rect.Height = hasMedal ? TopRowHeight : RowHeight;
        ground.Style = PlaceBadge.GetRowStyle(hasMedal ? first : 0);
        rankIcon.Visible = hasMedal;
        rankIcon.Place = first;
        rewardRankText.Text = reward is TournamentEndRewardLiveOps { WinCount: var wins }
            ? "tournament/detail-reward-row/wins-rewards".Format(GetWinRange(wins)) : hasMedal ? "" : ((long)first).ToRange(last);
        rewards.CellSize = (hasMedal ? TopRowHeight : RowHeight) - 2 * CellMargin;
        rewards.SetDetail(reward);
    }

    /// <summary>Up to the next row, because only the highest one that was reached is paid.</summary>
    static string GetWinRange(long wins) =>
        GameData.Current.TournamentEndRewardLiveOps.Where(row => row.WinCount > wins).MinBy(row => row.WinCount) is { } next
            ? wins.ToRange(next.WinCount - 1) : $"{wins}+";
}

/// <summary>Shows what a clan or a player has won with the final place of an event.</summary>
public sealed class EventRewardDialog : LirraDialog
{
    [Element] RemoteSprite banner = null!;
    [Element] Label eventName = null!;
    [Element] Label titleText = null!;
    [Element] Icon clanBadge = null!;
    [Element] Label nameText = null!;
    [Element] Label rankTitleText = null!;
    [Element] Label rankValueText = null!;
    [Element] Label scoreTitleText = null!;
    [Element] Label scoreValueText = null!;
    [Element] EventRewardStrip rewards = null!;
    [Element] Button closeButton = null!;

    public static EventRewardDialog Show(IClanEvent clanEvent, EventClanRecord clan, BaseEventReward bundle) =>
        DialogManager.Show<EventRewardDialog>(dialog =>
        {
            dialog.Init(clanEvent, "clan", clan.ClanName, clan.Rank, clan.ClanScore, bundle);
            dialog.clanBadge.Symbol = ClanBadge.SymbolOf(clan.ClanBadge);
        });

    public static EventRewardDialog Show(IClanEvent clanEvent, UserRecord player, BaseEventReward bundle) =>
        DialogManager.Show<EventRewardDialog>(dialog =>
        {
            dialog.Init(clanEvent, "player", CurrentPlayer.Profile.GetShownName(), player.Rank, player.PlayerScore, bundle);
            dialog.clanBadge.Visible = false;
        });

    /// <summary>Shows the number of wins in place of the player's rank.</summary>
    public static EventRewardDialog Show(IClanEvent clanEvent, UserRecord player, BaseEventReward bundle, int wins)
    {
        var dialog = Show(clanEvent, player, bundle);
        dialog.titleText.Text = "tournament/common/win-rewards".Get();
        dialog.rankTitleText.Text = "tournament/overview/wins".Get();
        dialog.rankValueText.Text = wins.ToText();
        return dialog;
    }

    /// <param name="winner">"clan" or "player", as in the keys of the texts.</param>
    void Init(IClanEvent clanEvent, string winner, string name, long rank, long score, BaseEventReward bundle)
    {
        banner.SetSpriteURL(clanEvent.BannerBlackURL);
        eventName.Text = clanEvent.LocalizationName.Get();
        titleText.Text = $"tournament/received-reward-dialog/{winner}-reward".Get();
        nameText.Text = name;
        rankTitleText.Text = $"tournament/overview/{winner}-rank".Get();
        rankValueText.Text = rank.ToText();
        scoreTitleText.Text = $"tournament/common/{winner}-score".Get();
        scoreValueText.Text = score.ToText();
        rewards.SetDetail(bundle);
        closeButton.Clicked += OnBackButton;
    }

    protected override void OnStart() => InterfaceSounds.Play("ClaimDailyReward");
}
