using System.Reflection;

namespace Quenvar.Lirra.PlayerManagement;

/// <summary>Makes the current player as soon as his document and the game data are there, and starts the features.</summary>
public sealed class PlayerManager : Singleton<PlayerManager>
{
    /// <summary>The static <c>Instance</c> property of each <see cref="GameFeature{T}"/>.</summary>
    static readonly Lazy<PropertyInfo[]> featureInstances = new(() =>
    [
        .. from type in typeof(PlayerManager).Assembly.GetTypes()
           where !type.IsAbstract && type.IsAssignableTo(typeof(IGameFeature))
           orderby type.Name
           select type.GetProperty(nameof(Instance), BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy)!,
    ]);

    public Player? CurrentPlayer { get; private set; }

    /// <summary>Waits for the sign-in; once for each run.</summary>
    public void Init()
    {
        BackendService.Instance.HoldsEvents = true;
        GameAuthentication.Instance.AllDataAvailable += OnAllDataAvailable;
    }

    void OnAllDataAvailable()
    {
        if (GameAuthentication.Instance.PlayerData is not { } data
            || !Check.That(CurrentPlayer?.Data != data, "This player exists already"))
            return;
        var isFirst = CurrentPlayer == null;
        CurrentPlayer = new(data);
        CurrentPlayer.PresetManager.Init();
        if (!isFirst)
            return;
        // Before the features, since some report events as they start.
        LirraAnalytics.Instance.LoggedIn(data.User.PlayerId, GameAuthentication.Instance.PlayerService.IsNewPlayer);
        // The server refuses every request of a banned player, and start-up ends at its message.
        if (!data.User.IsBan)
            StartFeatures();
    }

    static void StartFeatures()
    {
        var features = featureInstances.Value.Select(instance => (IGameFeature)instance.GetValue(null)!).ToArray();
        foreach (var feature in features)
            SafeInvoke.Invoke(feature.Start);
        BackendService.Instance.HoldsEvents = false;
    }
}
