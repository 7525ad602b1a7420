using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows the result of a round. After the last one only the outcome of the battle shows.</summary>
public sealed class RoundResultDialog : LirraDialog
{
    [Element] Label header = null!;
    [Element] Label message = null!;
    [Element] SceneObject infoPanel = null!;
    [Element] SceneObject figures = null!;
    [Element] SceneObject praise = null!;
    [Element] Label damageDoneValue = null!;
    [Element] Label damageAvoidedValue = null!;
    [Element] SceneObject flawless = null!;
    [Element] SceneObject closeCall = null!;
    [Element] BattleResultIcon resultIcon = null!;
    BattleWinState winState;
    bool isTimeOut;

    /// <summary>Seconds between the end of the deciding round and the outcome.</summary>
    public float BattleResultDelay { get; set; } = .5f;

    protected override void OnWake()
    {
        base.OnWake();
        resultIcon.Visible = false;
        infoPanel.SetActive(false);
    }

    /// <param name="isDeciding">The round has decided the battle, whose result shows the figures instead.</param>
    /// <param name="isTimeOut">A boss fight has run out of time.</param>
    /// <param name="winner">The winner's name, for a viewer.</param>
    public void Init(BattleRoundResult result, bool isDeciding, bool isTimeOut = false, string? winner = null)
    {
        this.isTimeOut = isTimeOut;
        winState = result.RoundDraw ? BattleWinState.Draw : result.RoundWon ? BattleWinState.Win : BattleWinState.Lose;
        if (isDeciding)
            return;
        var key = winState switch { BattleWinState.Win => "won", BattleWinState.Lose => "lost", _ => "draw" };
        Show(winner == null ? $"battle/round-result/{key}-title".Get() : "battle/round-result/winner-title".Format(winner));
        if (result.FlawlessVictory || result.CloseCall)
            InterfaceSounds.Play("Flawless");
        praise.SetActive(result.FlawlessVictory || result.CloseCall);
        flawless.SetActive(result.FlawlessVictory);
        closeCall.SetActive(result.CloseCall);
        damageDoneValue.Text = $"{result.DamageDone}";
        damageAvoidedValue.Text = $"{result.DamageAvoided}";
    }

    /// <summary>Shows praise without figures, for the tutorial.</summary>
    public void ShowTutorialWinPanel()
    {
        Show("battle/round-result/tutorial-won-title".Get());
        figures.SetActive(false);
        praise.SetActive(false);
        message.Visible = true;
        message.Text = "battle/round-result/tutorial-won-description".Get();
    }

    void Show(string title)
    {
        infoPanel.SetActive(true);
        header.Text = title;
        message.Visible = false;
        InterfaceSounds.Play("ResultScreen");
    }

    /// <param name="isSilent">The fanfare waits for the end of an execution.</param>
    public void ShowBattleResultIcon(bool isSilent = false)
    {
        resultIcon.Visible = true;
        resultIcon.IsSilent = isSilent;
        if (isTimeOut)
            resultIcon.ShowTimeOut();
        else
            resultIcon.Show(winState);
    }

    public override void OnBackButton() => ShowCannotGoBack();
}
