namespace Quenvar.Lirra.BattleUI;

/// <summary>The one word that a fight comes down to.</summary>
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

    /// <summary>The boss still stands, and so does the player.</summary>
    public void ShowTimeOut() => Show(("battle/result/time-out-text", "draw", "BattleResultDraw"));

    /// <summary>Somebody else has beaten the boss meanwhile.</summary>
    public void ShowTooLate() => Show(("battle/result/too-late-text", "draw", "BattleResultDraw"));

    void Show((string Text, string Style, string Sound) look)
    {
        (word.Text, word.Style, sound) = (look.Text.Get(), look.Style, look.Sound);
        InterfaceSounds.Play(sound);
        if (IsActive)
            Appear();
    }

    protected override void OnEnable() => Appear();

    void Appear() => this.Tween(Duration, Ease.OutBack, way => word.Rect.Scale = new(1.8f - .8f * way));

    public void StopSound() => InterfaceSounds.Stop(sound);
}
