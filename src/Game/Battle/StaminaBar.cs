using Quenvar.Engine;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Common;

namespace Quenvar.Lirra.Battles;

/// <summary>What the player can spend on cards: a bar, and whole points in the gem before it.</summary>
public sealed class StaminaBar : Component
{
    [Element] ProgressBar bar = null!;
    [Element] Label staminaValue = null!;
    PlayerController player = null!;
    int shown = -1;
    bool wasFull;

    public void Init(PlayerController player)
    {
        this.player = player;
        bar.Max = (float)player.BattleController.MaxStamina;
        wasFull = true;
    }

    protected override void OnFrame()
    {
        if (player == null)
            return;
        var stamina = player.BattleController.CurrentStamina;
        bar.Value = (float)stamina;
        if ((int)stamina != shown)
            staminaValue.Text = $"{shown = (int)stamina}";
        var isFull = stamina >= player.BattleController.MaxStamina;
        if (isFull && !wasFull)
            InterfaceSounds.Play("StaminaMax");
        wasFull = isFull;
    }
}
