namespace Quenvar.Lirra.BattleUI;

public enum GameMessageType { Round1, Round2, Round3, OverTime, TutorialStart, BossFight }

/// <summary>Large messages across the battle, such as the round's number.</summary>
public sealed class BattleDialogGameMessage : Component
{
    static readonly Dictionary<GameMessageType, string> keys = new()
    {
        [GameMessageType.OverTime] = "battle/message/overtime",
        [GameMessageType.TutorialStart] = "battle/message/tutorial-start",
        [GameMessageType.BossFight] = "battle/message/boss-fight",
    };

    [Element] Label word = null!;
    [Element] SceneObject rails = null!;
    Routine? hiding;

    /// <summary>Shows nothing for an undefined value.</summary>
    public void Show(GameMessageType message)
    {
        hiding?.Stop();
        Visible = Enum.IsDefined(message);
        if (!Visible)
            return;
        word.Text = message <= GameMessageType.Round3 ? $"{"replay/battle/round-message".Get()} {(int)message + 1}" : keys[message].Get();
        word.Style = message is GameMessageType.OverTime or GameMessageType.BossFight ? "overtime" : "round";
        var isOverFight = message == GameMessageType.OverTime;
        rails.SetActive(!isOverFight);
        // The message of overtime stands below the clock, because the fight goes on.
        word.FontSize = isOverFight ? 84 : 200;
        Rect.Shift = isOverFight ? new(0, 235) : default;
        StartRoutine(DialogMotion.Play(this, "Word", true));
    }

    public void Hide()
    {
        hiding?.Stop();
        if (Visible)
            hiding = StartRoutine(HideLater(0));
    }

    /// <summary>Seconds of the game's time.</summary>
    public void HideAfter(float seconds)
    {
        hiding?.Stop();
        hiding = StartRoutine(HideLater(seconds));
    }

    IEnumerator HideLater(float seconds)
    {
        if (seconds > 0)
            yield return Wait.Seconds(seconds);
        yield return DialogMotion.Play(this, "Word", false);
        Visible = false;
    }
}
