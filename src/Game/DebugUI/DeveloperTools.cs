namespace Quenvar.Lirra.DebugUI;

/// <summary>What "--tools" adds to a game. Without this object none of the tools is ever made.</summary>
/// <param name="homeFolder">The data folder of the player's own server, whose preferences hold the server overrides.</param>
public sealed class DeveloperTools(string homeFolder)
{
    bool isServerChanged;

    /// <summary>"HOST:PORT" to join in place of the program's own server, or null.</summary>
    public string? GameServer => OverrideServerSettings.ReadGameServer(homeFolder);

    /// <summary>True once after the game has quit in order to join another server.</summary>
    public bool TakeServerChange() => Interlocked.Exchange(ref isServerChanged, false);

    /// <summary>Runs at each start and restart, since a restart destroys the tools with everything else.</summary>
    internal void Open()
    {
        OverrideServerSettings.Instance.Initialize(homeFolder);
        OverrideServerSettings.Instance.GameServerChanged += () =>
        {
            isServerChanged = true;
            World.Current.Quit();
        };
        var root = World.Current.Create(nameof(DeveloperTools));
        root.KeepOnLoad();
        // Above dialogs and the loading overlay: the tools are needed most when the game does not go on.
        root.Add<Canvas>().Order = 400;
        World.Current.Layouts.Build<DebugUIManager>(root);
    }
}
