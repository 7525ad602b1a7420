using Quenvar.Notifications;

namespace Quenvar.Lirra.PlayerManagement;

/// <summary>What <see cref="PlayerManager"/> starts at sign-in. Derive from <see cref="GameFeature{T}"/>.</summary>
interface IGameFeature
{
    void Start();
}

/// <summary>
/// The entry point of a feature, and its service: <c>sealed class InboxManager : GameFeature&lt;InboxManager&gt;</c>. It is found
/// by reflection, started once at sign-in and destroyed by a restart.
/// </summary>
public abstract class GameFeature<T> : MonoSingleton<T>, IGameFeature where T : GameFeature<T>, new()
{
    void IGameFeature.Start() => OnSignedIn();

    /// <summary>
    /// Registers the feature's pushed events, locations and reminders. <see cref="CurrentPlayer"/> exists and so does the
    /// instance of every other feature, but that one may not have been started yet.
    /// </summary>
    protected abstract void OnSignedIn();

    /// <summary>Handles a pushed event. A <see cref="PlayerResponse"/> first updates the player's records.</summary>
    protected void Listen<TEvent>(string eventName, Action<TEvent>? handler = null, ConnectionType connection = ConnectionType.GameServer)
        where TEvent : class =>
        Keep(BackendService.Instance.Listen<TEvent>(eventName, payload =>
        {
            (payload as PlayerResponse)?.Apply(CurrentPlayer.Data, GameData.Current);
            handler?.Invoke(payload);
        }, connection));

    /// <summary>Says how a location of this feature is opened. The argument comes with the link, such as the id of an offer.</summary>
    protected static void AddLocation(GameLocation location, Action<string> open) => GameLocations.Instance.Add(location, open);

    /// <summary>The earliest time after now; null if there is none.</summary>
    protected static DateTime? FindNext(DateTime now, IEnumerable<DateTime?[]> times)
    {
        DateTime? next = null;
        foreach (var group in times)
            foreach (var time in group)
                if (time > now && !(time >= next))
                    next = time;
        return next;
    }

    /// <summary>Adds a source of desktop reminders.</summary>
    protected static void AddReminders(Func<IEnumerable<LocalNotificationData>> source) => LocalNotificationService.Instance.Add(source);
}
