using Quenvar.Analytics;
using Quenvar.GameState;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Analytics;

/// <summary>
/// What one feature reports: <c>sealed class LirraAnalyticsShop : BaseLirraAnalyticsModule&lt;LirraAnalyticsShop&gt;</c>, with a
/// method for each event.
/// </summary>
public abstract class BaseLirraAnalyticsModule<T> : Singleton<T> where T : BaseLirraAnalyticsModule<T>, new()
{
    protected static PlayerData Player => CurrentPlayer.Data;

    /// <summary>Values are read inside, so that a missing one costs only this event. Those that are null stay away.</summary>
    protected static void Log(string eventName, Func<IEnumerable<(string Key, object? Value)>> read) => SafeInvoke.Invoke(() =>
    {
        var data = new Dictionary<string, object>();
        foreach (var (key, value) in read())
            if (value != null)
                data.Add(key, value);
        AnalyticsManager.Instance.LogEvent(eventName, data);
    });

    /// <summary>Null between seasons.</summary>
    protected static string? SeasonID =>
        GameData.Current.SeasonPassDataArray
            .FirstOrDefault(season => season.StartDate <= ServerTime && ServerTime < season.EndDate)?.SeasonID;

    /// <summary>Stays away between seasons.</summary>
    protected static (string, object?) SeasonLevel => ("playerSeasonLevel", SeasonID != null ? Player.SeasonPassProgression.Level : null);

    protected static DateTime ServerTime => BackendService.Instance.ServerDateTime;

    protected static string ScreenLocation => GameStateManager.Instance.CurrentState.StateName;
    protected static (string, object?) TotalBattle => ("totalBattle", Player.PlayerStats.Stats.TotalFights);

    /// <summary>Left out unless the result of a round or of a battle is shown.</summary>
    protected static (string, object?) EndingRoomID => ("roomID",
        GameStateManager.Instance.CurrentStateID is GameStates.BattleRoundResult or GameStates.BattleResult
            ? BattleController.Instance.RoomID : null);

    protected static string GetTopDialogID() => (DialogManager.Instance.GetTopDialog() as LirraDialog)?.DialogID ?? "";

    /// <summary>What most events begin with.</summary>
    protected static IEnumerable<(string, object?)> PlayerInfo => [("userLevel", Player.User.Level), ("pvpRating", Player.User.PVPRating)];
}
