using System.Collections.ObjectModel;

namespace Quenvar.Lirra.Startup;

/// <summary>Begins the game anew at its title, whenever its state can no longer be trusted. The player's files stay.</summary>
public static class GameRestart
{
    public static bool IsRestarting => GameScene.GameRestart.IsRestarting;

    public static void RestartGame() => GameScene.GameRestart.RestartGame(GameScenes.Loader, ReadOnlySet<string>.Empty);
}
