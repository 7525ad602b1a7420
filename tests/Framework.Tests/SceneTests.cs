/*
 * Checks that scenes follow the states of the game and that a restart clears what it is not told
 * to keep. Start defines three scenes, ties states 1 to 3 to them and writes the manager's events
 * into story. A state change begins a load, and Run lets it finish.
 */
using System.Collections;
using Quenvar.GameScene;
using Quenvar.GameState;

namespace Quenvar.Tests;

public sealed class SceneTests : IDisposable
{
    readonly TestWorld test = new();
    readonly List<string> story = [];

    public void Dispose() => test.Dispose();

    sealed class SlowTransition() : GameSceneTransition(2, 3, "Battle")
    {
        /// <summary>
        /// Without the engine's event the change counts as done only when OnSceneChanged is called,
        /// as a game does that has more to prepare.
        /// </summary>
        public override bool UseEngineSceneEvent => false;
    }

    sealed class Service : MonoSingleton<Service>;

    void Start()
    {
        foreach (var name in new[] { "Loader", "Menu", "Battle" })
            test.World.DefineScene(name, () => test.World.Create(name + " floor"));
        GameStateManager.Instance.Init([new(1, "Loader"), new(2, "Menu"), new(3, "Battle")], [new(1, 2), new(2, 3)], 1);
        var scenes = GameSceneManager.Instance;
        scenes.Init([new(1, 2, "Menu"), new SlowTransition()]);
        scenes.SceneChanging += name => story.Add($"to {name}");
        scenes.SceneChanged += name => story.Add($"in {name}");
    }

    [Fact]
    public void Scenes_follow_the_state_of_the_game()
    {
        Start();
        IEnumerator WaitForScene()
        {
            yield return new WaitSceneChanged();
            story.Add("waited");
        }
        // Started before the state changes, so the routine is already waiting when the scene does.
        GlobalCoroutineStarter.Instance.StartRoutine(WaitForScene());
        GameStateManager.Instance.GoToState(2);
        Assert.True(GameSceneManager.Instance.IsLoading);
        test.Run(0.3f);
        Assert.Equal(["to Menu", "in Menu", "waited"], story);

        GameStateManager.Instance.GoToState(3);
        test.Run(0.3f);
        // The time that was enough for Menu is not enough here, because this transition waits for
        // the call below.
        Assert.True(GameSceneManager.Instance.IsLoading);
        GameSceneManager.Instance.OnSceneChanged("Battle");
        Assert.Equal(["to Battle", "in Battle"], story[3..]);
    }

    [Fact]
    public void A_restart_leaves_only_what_is_named()
    {
        Start();
        var service = Service.Instance;
        var kept = test.World.Create("store");
        kept.KeepOnLoad();
        kept.Create("its child");
        var oldStates = GameStateManager.Instance;
        var oldScenes = GameSceneManager.Instance;

        GameRestart.RestartGame("Loader", new HashSet<string> { "store" }, new HashSet<Type> { typeof(GameStateManager) });
        // Comes while the first restart is under way: it is reported and otherwise ignored, so
        // Loader stays the target.
        GameRestart.RestartGame("Menu", new HashSet<string>());
        Assert.True(GameRestart.IsRestarting);
        test.Run(0.5f);

        Assert.False(GameRestart.IsRestarting);
        Assert.Equal(["Calling restart game during restart!"], test.Reports);
        Assert.Equal("Loader", test.World.ActiveScene.Name);
        Assert.Contains(test.World.ActiveScene.Roots, root => root.Name == "Loader floor");
        // Naming an object keeps the object itself but not its children.
        Assert.Empty(kept.Children);
        Assert.NotSame(service, Service.Instance);
        Assert.Same(oldStates, GameStateManager.Instance);
        // Only GameStateManager was named as a type, so the other singletons are made anew.
        Assert.NotSame(oldScenes, GameSceneManager.Instance);
        Assert.Empty(story); // the old manager no longer hears of scenes
    }
}
