using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Leaderboard;
using Quenvar.Notifications;

namespace Quenvar.Lirra.Tournaments;

/// <summary>Provides the current tournament with the standing of player and clan, and announces its end.</summary>
public sealed class TournamentManager : ClanEventManager<TournamentManager>
{
    const string EndedKey = "notification/tournament/ended";

    /// <summary>Null until it has come for the current tournament and clan.</summary>
    public ClanTournamentInfo? CurrentTournamentInfo { get; private set; }
    public Signal CurrentTournamentInfoChanged { get; } = new();

    public static TournamentPhase Phase =>
        GetCurrentTournamentData()?.GetTournamentPhase(Now, GameData.Current.GameConfig.TournamentProcessingTime) ?? TournamentPhase.None;

    public static TournamentDataLiveOps? GetCurrentTournamentData() => GameData.Current.TournamentDataLiveOps.GetCurrent(Now);
    public static TournamentDataLiveOps? GetNextTournament() => GameData.Current.TournamentDataLiveOps.GetNext(Now);

    /// <summary>A tournament runs, or its rewards can still be claimed.</summary>
    public static bool HasActiveTournament() => Now <= GetCurrentTournamentData()?.GetRewardingEndDate();

    /// <summary>The running tournament, if the player is in a clan.</summary>
    static TournamentDataLiveOps? Running => PlayerClan != null && GetCurrentTournamentData() is { } cup && Now < cup.EndDate ? cup : null;

    protected override void OnSignedIn()
    {
        base.OnSignedIn();
        AddLocation(GameLocation.TournamentOverview, _ => LirraDialogHelper.ShowTournamentDialog());
        AddLocation(GameLocation.Tournament, _ =>
        {
            if (CurrentPlayer.Profile.ClanID == "")
                LirraDialogHelper.ShowClanDialog();
            else
                LirraDialogHelper.ShowTournamentDialog();
        });
        AddReminders(GetReminders);
        var boards = LeaderboardManager.Instance;
        boards.Add(Board(LeaderboardDataType.TournamentClan), () => new RequestClanScoreLeaderboard { LastPosition = Rows() });
        boards.Add(Board(LeaderboardDataType.TournamentPlayer), () => new RequestPlayerScoreLeaderboard { LastPosition = Rows() });
        boards.Add(Board(LeaderboardDataType.TournamentPlayerClan), () => new RequestClanMemberLeaderboard { LastPosition = Rows() });

        static LeaderboardType Board(LeaderboardDataType type) => new(LeaderboardTabType.Tournament, type);
        static int Rows() => GameData.Current.GameConfigLive.TournamentLeaderboardAmount;
    }

    protected override (IClanEvent?, object) GetState() => (GetCurrentTournamentData(), Phase);

    protected override void Reset()
    {
        CurrentTournamentInfo = null;
        var banners = InGameNotificationManager.Instance;
        banners.CancelScheduleNotificationByType(InGameNotificationType.Tournament);
        if (Running is { } cup)
            banners.ScheduleNotification(InGameNotification.Tournament(cup.LocalizationName.Get(), EndedKey.Get(), cup.EndDate));
    }

    static IEnumerable<LocalNotificationData> GetReminders() => Running is { } cup
        ? [new(cup.LocalizationName.Get(), EndedKey.Get(), DateTime.UtcNow + (cup.EndDate - Now), GameLocation.Tournament.Value)] : [];

    /// <summary>Does nothing without a clan or a tournament.</summary>
    /// <param name="waiting">Shows the loading overlay until the answer.</param>
    public void RequestCurrentTournamentInfo(Component? waiting = null)
    {
        if (PlayerClan is { } clan && GetCurrentTournamentData() is { } cup)
            Request(new RequestClanTournamentInfo(clan.Data.ID, cup.TournamentID), waiting, info =>
            {
                CurrentTournamentInfo = info;
                CurrentTournamentInfoChanged.Raise();
            });
    }
}

/// <summary>Reopens the tournament after one of its battles.</summary>
sealed class TournamentAutoOpen() : AutoOpen(order: 90)
{
    public override bool TryOpen()
    {
        var isDue = TournamentManager.Instance.IsAutoOpenDialog && CurrentPlayer.Profile.ClanID != "";
        TournamentManager.Instance.IsAutoOpenDialog = false;
        if (isDue)
            LirraDialogHelper.ShowTournamentDialog();
        return isDue;
    }
}
