using System.Collections;
using Quenvar.Engine;

namespace Quenvar.GameScene;

/// <summary>Ends the running game and starts it again with a scene.</summary>
public sealed class GameRestart : MonoSingleton<GameRestart>
{
    bool isRestarting;

    public GameRestart() => DestroyOnGameRestart = false;

    public static bool IsRestarting => HasInstance && Instance.isRestarting;

    /// <param name="excludedObjectNameList">The scene objects that stay; each child needs its own name here.</param>
    /// <param name="excludedSingletonTypeList">The plain singletons that stay.</param>
    public static void RestartGame(string sceneName, IReadOnlySet<string> excludedObjectNameList,
        IReadOnlySet<Type>? excludedSingletonTypeList = null)
    {
        if (!Check.That(!IsRestarting, "Calling restart game during restart!"))
            return;
        Instance.isRestarting = true;
        Instance.StartRoutine(Instance.Restart(sceneName, excludedObjectNameList, excludedSingletonTypeList));
    }

    IEnumerator Restart(string sceneName, IReadOnlySet<string> keptObjects, IReadOnlySet<Type>? keptSingletons)
    {
        // Destroyed objects finish their frame, so the singletons that they use must last until its end.
        yield return Wait.EndOfFrame;
        QVLogger.IsHistoryPaused = true;
        try
        {
            if (keptSingletons is { Count: > 0 })
                Singleton.ClearAllSingletonWithExcludedList(keptSingletons);
            else
                Singleton.ClearAllSingleton();
            foreach (var node in World.AllActiveObjects.ToArray())
            {
                if (node.Get<MonoSingleton>() is { } singleton)
                {
                    if (singleton.DestroyOnGameRestart)
                        singleton.Destroy();
                }
                else if (!keptObjects.Contains(node.Name))
                {
                    node.Destroy();
                }
            }
            // A fight may have slowed it down, or a replay stopped it.
            World.Clock.Scale = 1;
            yield return Wait.NextFrame;
            yield return World.LoadScene(sceneName);
        }
        finally
        {
            // Also when the game ends meanwhile: the log belongs to the whole process.
            isRestarting = QVLogger.IsHistoryPaused = false;
        }
    }
}
