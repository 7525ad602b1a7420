using Quenvar.Notifications;

namespace Quenvar.Lirra.PlayerManagement;

/// <summary>Makes the current player as soon as his document and the game data are there.</summary>
public sealed class PlayerManager : Singleton<PlayerManager>
{
    /// <summary>Somebody is signed in, and all of <see cref="PlayerManagement.CurrentPlayer"/> can be used.</summary>
    public event Action? CurrentPlayerAvailable;

    public Player? CurrentPlayer { get; private set; }

    /// <summary>Waits for the sign-in; once for each run.</summary>
    public void Init() => GameAuthentication.Instance.AllDataAvailable += OnAllDataAvailable;

    void OnAllDataAvailable()
    {
        if (GameAuthentication.Instance.PlayerData is not { } data || !Check.That(CurrentPlayer?.Data != data, "This player exists already"))
            return;
        if (CurrentPlayer == null)
        {
            GameDataLiveManager.Instance.Init();
            LocalNotificationService.Instance.Add(OfferNotificationManager.GetSchedule);
        }
        CurrentPlayer = new(data);
        CurrentPlayer.PresetManager.Init();
        CurrentPlayerAvailable?.Invoke();
    }
}
