using System.Runtime.CompilerServices;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.News;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Tests;

/// <summary>Plays the whole game without a window: presses buttons and reads labels by their names, as soon as a player could.</summary>
static class PlayerActions
{
    /// <summary>Seconds in which even a busy machine builds the first figures.</summary>
    public const float Timeout = 120;

    /// <summary>Starts the game as a made-up player, and waits for his main menu.</summary>
    public static TestGame Play(this TestGame game, Life life, Action<Account>? change = null)
    {
        game.Server.AddPlayer(life, change).Write();
        NewsPopup.MarkOpened(game.Server.Clock.Now);
        game.Play().Until(() => game.World.Find<MainMenuDialog>(includeInactive: true) is { IsOpened: true });
        return game;
    }

    /// <summary>Starts the game as this machine's player, or at its very first start.</summary>
    /// <param name="skipsCreation">A new player gets a character without going through the steps of its creation.</param>
    /// <param name="isTaught">A new player meets the tutorial, and character creation within it.</param>
    public static TestGame Play(this TestGame game, bool skipsCreation = true, bool isTaught = false)
    {
        if (!isTaught)
            TutorialSkipper.Instance.DestroyOnGameRestart = false;
        if (skipsCreation && !isTaught)
            CreationSkipper.Instance.DestroyOnGameRestart = false;
        // A machine with one core gets the simplest figures.
        game.World.Device = new() { ProcessorCount = 1 };
        GameScenes.Play(game.World);
        return game;
    }

    /// <summary>Runs longer frames, in rounds without a rest, until something holds, so that whole matches take seconds.</summary>
    public static void Hasten(this TestGame game, Func<bool> holds, [CallerArgumentExpression(nameof(holds))] string what = "") =>
        game.Run(holds, Timeout, what, () => game.RunFastFrame(1 / 30f));

    /// <summary>The same with even longer frames, and rounds that one blow decides.</summary>
    public static TestGame Hurry(this TestGame game, Func<bool> holds, bool isWinning = false,
        [CallerArgumentExpression(nameof(holds))] string what = "")
    {
        game.Run(holds, 2 * Timeout, what, () =>
        {
            if (BattleLoop.Instance is { IsPlaying: true, Gameplay: { IsRoundActive: true } gameplay })
                gameplay.OnRoundEnd(isWinning ? gameplay.EnemyController : gameplay.MyController);
            game.RunFastFrame(.1f);
        });
        return game;
    }

    /// <summary>
    /// While other threads or the server are at work, frames are short and last as long as they say: otherwise the game's clock would run
    /// into timeouts, the sooner the slower the machine is.
    /// </summary>
    public static void RunFastFrame(this TestGame game, float seconds)
    {
        var isFighting = BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true };
        var isWaiting = !isFighting && (!game.World.IsComplete || game.Backend.IsAsking);
        if (isWaiting)
            seconds = .01f;
        game.World.RunFrame(seconds);
        // Without a window they would wait for ever.
        game.World.Photos.Clear();
        if (isWaiting)
            Thread.Sleep(TimeSpan.FromSeconds(seconds));
    }

    /// <summary>Presses the back key until the main menu has nothing over it.</summary>
    public static TestGame GoHome(this TestGame game)
    {
        var home = Journey.Home();
        game.Until(home.IsDone, Timeout, home.Goal);
        return game;
    }

    public static TestGame WaitFor(this TestGame game, string button)
    {
        game.Until(() => game.World.FindButton(button) != null, Timeout, $"the button {button}");
        return game;
    }

    /// <summary>Waits until a dialog is on top and stands still.</summary>
    public static T Opened<T>(this TestGame game) where T : BaseDialog
    {
        game.Until(IsOpened<T>);
        return (T)DialogManager.Instance.GetTopDialog()!;
    }

    public static bool IsOpened<T>() where T : BaseDialog =>
        DialogManager.Instance is { IsSettled: true } manager && manager.GetTopDialog() is T { AcceptsClicks: true };

    public static TestGame Press(this TestGame game, string button)
    {
        // A dialog that still moves takes no click: like a player, try again.
        game.Until(() => game.World.FindButton(button)?.Click() == true, Timeout, $"a click on {button}");
        return game;
    }

    /// <summary>The same for a script that others wait with.</summary>
    public static Func<bool> Clicks(this TestGame game, string button) => () => game.World.FindButton(button)?.Click() == true;

    /// <summary>The text of the newest label of a name.</summary>
    public static string Read(this TestGame game, string label) =>
        (DialogManager.Instance.GetTopDialog()?.Object.GetAllInChildren<Label>().LastOrDefault(found => found.Name == label)
            ?? game.World.FindAll<Label>().Last(found => found.Name == label)).Text;
}

/// <summary>Keeps the tutorial from beginning any set, also after a restart.</summary>
sealed class TutorialSkipper : MonoSingleton<TutorialSkipper>
{
    protected override void OnFrame()
    {
        if (!GameRestart.IsRestarting)
            TutorialManager.Instance.Enabled = false;
    }
}

/// <summary>Sends a plain character whenever character creation opens, and closes it.</summary>
sealed class CreationSkipper : MonoSingleton<CreationSkipper>
{
    CharacterSelectionDialog? handled;

    protected override void OnFrame()
    {
        if (!DialogManager.HasInstance || DialogManager.Instance.GetTopDialog() is not CharacterSelectionDialog dialog || dialog == handled)
            return;
        handled = dialog;
        var user = CurrentPlayer.Profile;
        dialog.Ask(new ChangeAppearanceRequest("Tester", user.Gender, user.FacePreset, user.HairColor, user.SkinColor, user.EyeColor),
            _ => dialog.Close());
    }
}
