namespace Quenvar.Lirra.BattleUI;

/// <summary>The large word for the outcome of a battle.</summary>
public sealed class BattleResultIcon : Component
{
    const float Duration = .34f;

    [Element] Label word = null!;
    string sound = "";

    public void Show(BattleWinState state) => Show(state switch
    {
        BattleWinState.Win => ("battle/result/win-text", "round", "BattleResultVictory"),
        BattleWinState.Lose => ("battle/result/lose-text", "defeat", "BattleResultDefeat"),
        _ => ("battle/result/draw-text", "draw", "BattleResultDraw"),
    });

    /// <summary>For a boss fight that ran out of time.</summary>
    public void ShowTimeOut() => Show(("battle/result/time-out-text", "draw", "BattleResultDraw"));

    /// <summary>For a boss that somebody else has defeated meanwhile.</summary>
    public void ShowTooLate() => Show(("battle/result/too-late-text", "draw", "BattleResultDraw"));

    void Show((string Text, string Style, string Sound) look)
    {
        word.Text = look.Text.Get();
        word.Style = look.Style;
        sound = look.Sound;
        InterfaceSounds.Play(sound);
        if (IsActive)
            Appear();
    }

    protected override void OnEnable() => Appear();

    void Appear() => this.Tween(Duration, Ease.OutBack, way => word.Rect.Scale = new(1.8f - .8f * way));

    public void StopSound() => InterfaceSounds.Stop(sound);
}
