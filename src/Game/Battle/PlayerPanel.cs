namespace Quenvar.Lirra.BattleUI;

/// <summary>A plain summary of one fighter: name, level, rating, rounds won, health and stamina.</summary>
public sealed class PlayerPanel : Component
{
    [Element] Label nameLabel = null!;
    [Element] Label levelLabel = null!;
    [Element] Label pvpRatingLabel = null!;
    [Element] Label staminaLabel = null!;
    [Element] ProgressBar progressHP = null!;
    [Element] ProgressBar progressStamina = null!;
    [Element] Panel firstWin = null!;
    [Element] Panel secondWin = null!;

    public void Init(string name, float hpMax, float staminaMax, int level, long pvpRating, int winCount)
    {
        nameLabel.Text = name.ToUpperInvariant();
        levelLabel.Text = $"{level}";
        pvpRatingLabel.Text = $"{pvpRating}";
        progressHP.Max = hpMax;
        progressStamina.Max = staminaMax;
        UpdateWinCounter(winCount);
        UpdateHPBar(hpMax);
        UpdateStaminaBar(staminaMax);
    }

    public void UpdateWinCounter(int winCount)
    {
        firstWin.State = winCount > 0 ? ControlState.Selected : ControlState.Normal;
        secondWin.State = winCount > 1 ? ControlState.Selected : ControlState.Normal;
    }

    public void UpdateHPBar(float value) => progressHP.Value = Math.Clamp(value, 0, progressHP.Max);

    public void UpdateStaminaBar(float value)
    {
        progressStamina.Value = Math.Clamp(value, 0, progressStamina.Max);
        staminaLabel.Text = $"{(int)progressStamina.Value}/{progressStamina.Max}";
    }
}
