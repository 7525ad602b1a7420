using System.Diagnostics;

namespace Quenvar.Lirra.Startup;

/// <summary>What the game does between the closing of the window and its end.</summary>
public static class GameShutdown
{
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(2);

    /// <summary>Sends the changed presets and locks and the seen marks, and runs frames until the server has answered.</summary>
    public static void SaveChanges(World world)
    {
        using var scope = world.Enter();
        if (!CurrentPlayer.Exists)
            return;
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        CurrentPlayer.EquipmentManager.SaveDirtyLocks();
        CurrentPlayer.SeenItems.Save();
        for (var watch = Stopwatch.StartNew(); BackendService.Instance.IsBusy && watch.Elapsed < timeout; Thread.Sleep(1))
            world.RunFrame(0);
    }
}
