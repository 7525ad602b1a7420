namespace Quenvar.Lirra.SignIn;

/// <summary>Signs the player in and holds the two documents that the server gives: his own and the game data.</summary>
public sealed class GameAuthentication : Singleton<GameAuthentication>
{
    Action<bool, string>? callback;

    public GameAuthentication()
    {
        PlayerService = new(player =>
        {
            PlayerData = player;
            RaiseIfComplete();
            GameDataService!.Continue(player.Utils.Crypt);
        }, problem => callback?.Invoke(false, $"Setup player data failed: {problem}"));
        GameDataService = new(data =>
        {
            GameData = data;
            RaiseIfComplete();
        }, () => callback?.Invoke(true, ""), problem => callback?.Invoke(false, $"Setup game data failed: {problem}"));
    }

    /// <summary>Raised when both documents are there, and again when one of them is replaced.</summary>
    public event Action? AllDataAvailable;

    public PlayerDataService PlayerService { get; }
    public GameDataService GameDataService { get; }
    public PlayerData? PlayerData { get; private set; }
    public GameData? GameData { get; private set; }

    /// <summary>Gets both documents over the open game connection. The callback gets the success, and why it failed.</summary>
    public void Authenticate(Action<bool, string> callback)
    {
        this.callback = callback;
        GameDataService.SetupGameData();
        PlayerService.SetupPlayerData();
    }

    /// <summary>Sets both documents without a server, for the gallery.</summary>
    internal void SetData(PlayerData player, GameData data)
    {
        PlayerData = player;
        GameData = data;
        RaiseIfComplete();
    }

    void RaiseIfComplete()
    {
        if (PlayerData != null && GameData != null)
            AllDataAvailable?.Invoke();
    }
}
