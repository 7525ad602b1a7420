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

    /// <summary>The values are read inside, so that a failure loses only this event. Keys whose value is null are left out.</summary>
    protected static void Log(string eventName, Func<IEnumerable<Field>> read) => SafeInvoke.Invoke(() =>
    {
        var data = new OrderedDictionary<string, object>();
        foreach (var (key, value) in read())
            if (value != null)
                data.Add(key, value is Enum ? value.ToString()! : value);
        AnalyticsManager.Instance.LogEvent(eventName, data);
    });

    /// <summary>An event without a dictionary.</summary>
    protected static void Log(string eventName) => SafeInvoke.Invoke(() => AnalyticsManager.Instance.LogEvent(eventName, null));

    protected static string ToText(Enum value) => value.ToString().ToUpperInvariant();

    protected static Field Level => ("userLevel", Player.User.Level);
    protected static Field Rating => ("pvpRating", Player.User.PVPRating);
    protected static Field Rank => ("pvpRank", Player.User.GetPVPRank()?.Rank);
    protected static Field ClanID => ("clanID", Player.User.ClanID is { Length: > 0 } clan ? clan : null);
    protected static Field NetworkType => ("networkType", World.Current.Device.Network);
    protected static Field Battery => ("batterPercentage", World.Current.Device.BatteryLevel * 100);
    protected static Field GraphicQuality => ("graphicQuality", ToText(World.Current.Quality));

    /// <summary>Null between seasons.</summary>
    protected static string? SeasonID =>
        GameData.Current.SeasonPassDataArray
            .FirstOrDefault(season => season.StartDate <= ServerTime && ServerTime < season.EndDate)?.SeasonID;

    /// <summary>Left out between seasons.</summary>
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
    protected static IEnumerable<(string, object?)> PlayerInfo => [Level, Rating];

    protected static IEnumerable<Field> Standing => [Rating, Rank, Level];
}
