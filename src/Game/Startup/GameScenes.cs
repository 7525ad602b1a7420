using System.Collections.ObjectModel;

namespace Quenvar.Lirra.Startup;

/// <summary>The scenes of the game by their names.</summary>
public static class GameScenes
{
    public const string Loader = "Loader", MainMenu = "MainMenu", Battle = "Battle";

    /// <summary>Starts the game in a world with its first scene, the loader.</summary>
    public static void Play(World world, DebugUI.DeveloperTools? tools = null)
    {
        world.DefineScene(Loader, () =>
        {
            world.Create(Loader).Add<MainLoader>();
            tools?.Open();
        });
        world.DefineScene(MainMenu, () => world.Create(MainMenu).Add<MainMenu.MainMenu>());
        // Empty: a battle creates its own stage and dialogs.
        world.DefineScene(Battle, () => { });
        world.Layouts.ReadAhead();
        world.LoadScene(Loader);
    }

    extension(GameRestart)
    {
        /// <summary>Restarts the game at its title, whenever its state can no longer be trusted. The player's files stay.</summary>
        public static void RestartGame() => GameRestart.RestartGame(Loader, ReadOnlySet<string>.Empty);
    }
}
