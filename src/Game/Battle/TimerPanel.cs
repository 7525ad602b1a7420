namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows the seconds that a round has left, with a burning panel in overtime.</summary>
public sealed class TimerPanel : Component
{
    [Element] Panel cloth = null!;
    [Element] Label timerText = null!;

    public bool IsOvertime { get; private set; }

    public void SetOvertime(bool isOvertime)
    {
        IsOvertime = isOvertime;
        cloth.State = isOvertime ? ControlState.Selected : ControlState.Normal;
    }

    public void SetText(string text)
    {
        if (text == timerText.Text)
            return;
        if (IsOvertime)
            InterfaceSounds.Play("OvertimeCountdown");
        timerText.Text = text;
    }
}
