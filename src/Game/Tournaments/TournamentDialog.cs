using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Tournaments;

/// <summary>The screen of the current tournament. After its end it claims the rewards and shows them.</summary>
public sealed class TournamentDialog : ClanEventDialog
{
    [Element] Button infoButton = null!;

    /// <summary>The tournament whose rewards this dialog has asked for.</summary>
    string claimedID = "";

    static TournamentManager Manager => TournamentManager.Instance;
    static TournamentDataLiveOps TournamentData => TournamentManager.GetCurrentTournamentData()!;

    protected override IClanEvent Event => TournamentData;

    /// <summary>For a member of a clan during a tournament; <see cref="LirraDialogHelper.ShowTournamentDialog"/> checks both.</summary>
    internal static void Show() => Show<TournamentDialog>();

    protected override void OnCreated()
    {
        base.OnCreated();
        infoButton.Clicked += () => DialogManager.Show<TournamentInfoDialog>(dialog => dialog.Init(TournamentData));
        Follow(Refresh, ClanSystem.Instance.PlayerClan!.ClanDataUpdated);
        Follow(OnPhaseChanged, Manager.PhaseChanged);
        Follow(() => Manager.RequestCurrentTournamentInfo(this), Manager.PhaseChanged);
        Follow(OnInfoChanged, Manager.CurrentTournamentInfoChanged);
    }

    protected override EventContent BuildContent(EventTabType tab) => tab switch
    {
        EventTabType.Overview => World.Layouts.Build<TournamentOverview>(ContentParent),
        EventTabType.Rules => World.Layouts.Build<TournamentRules>(ContentParent),
        EventTabType.Rewards => World.Layouts.Build<TournamentRewards>(ContentParent),
        _ => World.Layouts.Build("TournamentLeaderboard", ContentParent).Get<EventLeaderboard>()!,
    };

    protected override void ShowFigure(EventTabType tab) =>
        Figure.ShowPrize(tab == EventTabType.Overview ? "" : TournamentData.GetSkinSetReward(GameData.Current)?.ID ?? "");

    void OnInfoChanged()
    {
        Refresh();
        var cup = TournamentData;
        var info = Manager.CurrentTournamentInfo!;
        if (IsClosing || TournamentManager.Phase != TournamentPhase.End || !TournamentManager.HasActiveTournament()
            || claimedID == cup.TournamentID)
            return;
        claimedID = cup.TournamentID;
        Ask(new RequestTournamentReward(), reply => ShowRewards(cup, info, reply), failed: () => claimedID = "");
    }

    /// <summary>The reward for the clan's place, then those for the player's place and wins.</summary>
    static void ShowRewards(TournamentDataLiveOps cup, ClanTournamentInfo info, EventClaimRewardResponseData reply)
    {
        if (reply.Claimed)
            return;
        LirraAnalyticsTournament.Instance.LogTournamentEnd(cup.TournamentID, ClanSystem.Instance.PlayerClan, info, reply);
        if (!reply.HasRewards())
            return;
        var data = GameData.Current;
        Queue<Func<EventRewardDialog>> dialogs = [];
        if (cup.GetClanRewards(data).ForRank(info.ClanStat.Rank) is { } clanReward)
            dialogs.Enqueue(() => EventRewardDialog.Show(cup, info.ClanStat, clanReward));
        if (cup.GetPlayerRewards(data).ForRank(info.PersonalStat.Rank) is { } playerReward)
            dialogs.Enqueue(() => EventRewardDialog.Show(cup, info.PersonalStat, playerReward));
        if (data.TournamentEndRewardLiveOps.ForWins(info.PersonalWins) is { } winReward)
            dialogs.Enqueue(() => EventRewardDialog.Show(cup, info.PersonalStat, winReward, info.PersonalWins));
        ShowNext();

        void ShowNext()
        {
            if (dialogs.TryDequeue(out var show))
                show().DialogClosed += _ => ShowNext();
            else
                RewardDialog.ShowConverted(reply.ConvertedRewards);
        }
    }
}

/// <summary>The story of a tournament, and how it is played.</summary>
public sealed class TournamentInfoDialog : LirraDialog
{
    const string Matching = "tournament/info-dialog/battle-match-making/";

    [Element] Label tournamentName = null!;
    [Element] Label tournamentRoundInfo = null!;
    [Element] Label tournamentStory = null!;
    [Element] TournamentTopicItem matchMaking = null!;
    [Element] Button closeButton = null!;

    public void Init(TournamentDataLiveOps cup)
    {
        tournamentName.Text = cup.LocalizationName.Get();
        tournamentStory.Text = cup.LocalizationStory.Get();
        tournamentRoundInfo.Text =
            "tournament/overview/round-date-format".Format(TimeFormat.Format(cup.StartDate), TimeFormat.FormatLastDay(cup.EndDate));
        matchMaking.SetSubContents($"{Matching}match-with-message".Get(), $"{Matching}random-match-message".Get());
        closeButton.Clicked += OnBackButton;
    }
}

public sealed class LirraAnalyticsTournament : BaseLirraAnalyticsModule<LirraAnalyticsTournament>
{
    public void LogTournamentEnd(string tournamentID, Clan? clan, ClanTournamentInfo info, RewardResponseData reward) =>
        Log("tournamentEndedReward", () =>
        [
            ("clanID", clan?.Data.ID), ("clanStrength", clan?.GetClanPvpRating()), ("tournamentID", tournamentID),
            ("personalScore", info.PersonalStat.PlayerScore), ("clanScore", info.ClanStat.ClanScore),
            Rank, Rating, Level,
            .. reward.RewardObjects.Count > 0 ? RewardSlotData.GetParametersWithSkins(reward) : [],
        ]);
}
