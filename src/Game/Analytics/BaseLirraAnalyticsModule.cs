global using Field = (string Key, object? Value);
using System.Globalization;
using Quenvar.Analytics;
using Quenvar.GameState;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Analytics;

/// <summary>
/// The events of one feature: <c>sealed class LirraAnalyticsShop : BaseLirraAnalyticsModule&lt;LirraAnalyticsShop&gt;</c>, with a
/// method for each event.
/// </summary>
public abstract class BaseLirraAnalyticsModule<T> : Singleton<T> where T : BaseLirraAnalyticsModule<T>, new()
{
    protected static PlayerData Player => CurrentPlayer.Data;

    /// <summary>
    /// The values are read inside, so that a failure loses only this event. Keys whose value is null are left out, and the members of
    /// enumerations are written in capitals.
    /// </summary>
    protected static void Log(string eventName, Func<IEnumerable<Field>> read) => SafeInvoke.Invoke(() =>
    {
        var data = new OrderedDictionary<string, object>();
        foreach (var (key, value) in read())
            if (value != null)
                data.Add(key, value switch
                {
                    Enum member => member.ToString().ToUpperInvariant(),
                    QVStringEnum member => member.Value.ToUpperInvariant(),
                    _ => value,
                });
        AnalyticsManager.Instance.LogEvent(eventName, data);
    });

    /// <summary>Logs an event without parameters.</summary>
    protected static void Log(string eventName) => SafeInvoke.Invoke(() => AnalyticsManager.Instance.LogEvent(eventName, null));

    protected static Field Level => ("userLevel", Player.User.Level);
    protected static Field Rating => ("pvpRating", Player.User.PVPRating);
    protected static Field Rank => ("pvpRank", Player.User.GetPVPRank()?.Rank);
    protected static Field ClanID => ("clanID", Player.User.ClanID is { Length: > 0 } clan ? clan : null);
    protected static Field NetworkType => ("networkType", World.Current.Device.HasLocalNetwork ? "WIFI" : "CELLULAR");
    protected static Field Battery => ("batterPercentage", World.Current.Device.BatteryLevel * 100);
    protected static Field GraphicQuality => ("graphicQuality", World.Current.Quality);

    /// <summary>Null between seasons.</summary>
    protected static string? SeasonID => GameData.Current.GetRunningSeason(ServerTime)?.SeasonID;

    /// <summary>Left out between seasons.</summary>
    protected static Field SeasonLevel => ("playerSeasonLevel", SeasonID != null ? Player.SeasonPassProgression.Level : null);

    protected static DateTime ServerTime => BackendService.Instance.ServerDateTime;

    protected static string ScreenLocation => GameStateManager.Instance.CurrentState.StateName;
    protected static Field TotalBattle => ("totalBattle", Player.PlayerStats.Stats.TotalFights);

    /// <summary>Left out unless the result of a round or of a battle is shown.</summary>
    protected static Field EndingRoomID => ("roomID",
        GameStateManager.Instance.CurrentStateID is GameStates.BattleRoundResult or GameStates.BattleResult
            ? BattleController.Instance.RoomID : null);

    /// <param name="id">Null outside a dialog.</param>
    protected static Field DialogSession(int? id) => ("dialogSessionID", id?.ToString(CultureInfo.InvariantCulture) ?? "");

    /// <param name="before">The profile before the player got or spent something.</param>
    protected static Field[] DescribeChange(LirraUser before) =>
    [
        ("softCurrencyChange", Player.User.SoftCurrency - before.SoftCurrency),
        ("hardCurrencyChange", Player.User.HardCurrency - before.HardCurrency),
    ];

    protected static string GetTopDialogID() => (DialogManager.Instance.GetTopDialog() as LirraDialog)?.DialogID ?? "";

    /// <summary>The fields with which most events begin.</summary>
    protected static IEnumerable<Field> PlayerInfo => [Level, Rating];

    protected static IEnumerable<Field> Standing => [Rating, Rank, Level];
}
