namespace Quenvar.Lirra.BattleUI;

/// <summary>The cloth with the seconds that a round has left; it burns in overtime.</summary>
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
