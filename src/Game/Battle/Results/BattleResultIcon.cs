namespace Quenvar.Lirra.BattleUI;

/// <summary>The large word for the outcome of a battle.</summary>
public sealed class BattleResultIcon : Component
{
    const float Duration = .34f;

    [Element] Label word = null!;
    string sound = "";

    /// <summary>Shows the next word without its fanfare.</summary>
    public bool IsSilent { get; set; }

    /// <summary>For a viewer, who has neither won nor lost.</summary>
    public void ShowWinner(string name) => Show(("battle/result/winner-text".Format(name), "round", "BattleResultVictory"));

    public void Show(BattleWinState state) => Show(state switch
    {
        BattleWinState.Win => ("battle/result/win-text".Get(), "round", "BattleResultVictory"),
        BattleWinState.Lose => ("battle/result/lose-text".Get(), "defeat", "BattleResultDefeat"),
        _ => ("battle/result/draw-text".Get(), "draw", "BattleResultDraw"),
    });

    /// <summary>For a boss fight that ran out of time.</summary>
    public void ShowTimeOut() => Show(("battle/result/time-out-text".Get(), "draw", "BattleResultDraw"));

    /// <summary>For a boss that somebody else has defeated meanwhile.</summary>
    public void ShowTooLate() => Show(("battle/result/too-late-text".Get(), "draw", "BattleResultDraw"));

    void Show((string Text, string Style, string Sound) look)
    {
        word.Text = look.Text;
        word.Style = look.Style;
        sound = look.Sound;
        if (!IsSilent)
            InterfaceSounds.Play(sound);
        if (IsActive)
            Appear();
    }

    protected override void OnEnable() => Appear();

    void Appear() => this.Tween(Duration, Ease.OutBack, way => word.Rect.Scale = new(1.8f - .8f * way));

    public void StopSound() => InterfaceSounds.Stop(sound);
}
