using Quenvar.Engine;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Battles;

/// <summary>One fighter at the upper edge: name, rounds won, health, poise and what works on him.</summary>
public sealed class BattleDialogPlayerPanel : Component
{
    [Element] Label playerName = null!;
    [Element] Panel firstRound = null!;
    [Element] Panel secondRound = null!;
    [Element] ProgressBar hp = null!;
    [Element] ProgressBar boss = null!;
    [Element] Panel extraHP = null!;
    [Element] Label stackAmount = null!;
    [Element] Row poise = null!;
    [Element] Label fullText = null!;
    [Element] Label poiseText = null!;
    [Element] Label breakText = null!;
    HpBar hpBar = null!;
    PoiseBar poiseBar = null!;
    bool isPlaying;

    [Element] public StatusEffectIconPanel StatusEffectIconPanel { get; private set; } = null!;

    protected override void OnWake() => poiseBar = new(poise, fullText, poiseText, breakText);

    /// <summary>Begins a round, after the fighter was made ready for it.</summary>
    public void Init(PlayerController player, string name)
    {
        var isBossFight = player.Gameplay.Setup.IsBossFight;
        var isBoss = isBossFight && !player.IsMyController;
        (hp.Visible, boss.Visible, stackAmount.Visible) = (!isBoss, isBoss, isBoss);
        hpBar = new(isBoss ? boss : hp, extraHP);
        playerName.Text = name;
        firstRound.Visible = secondRound.Visible = !isBossFight;
        hpBar.Init(player, isBoss);
        poiseBar.Init(player);
        StatusEffectIconPanel.Clear();
        player.BattleController.HPChanged += hpBar.Change;
        player.BattleController.PoiseChanged += poiseBar.Change;
        isPlaying = true;
    }

    /// <summary>How many rounds he has won.</summary>
    public void SetRoundCounter(int count)
    {
        (firstRound.State, secondRound.State) = (Mark(count > 0), Mark(count > 1));

        static ControlState Mark(bool isWon) => isWon ? ControlState.Selected : ControlState.Normal;
    }

    public void SetOvertime(bool isOvertime) => hpBar.IsOvertime = isOvertime;

    /// <summary>The fighter's player has left.</summary>
    public void SetDisconnected() => playerName.Color = World.Screen.Painter.FindColor("textMuted");

    protected override void OnFrame()
    {
        if (!isPlaying)
            return;
        hpBar.Update(Clock.UnscaledDelta);
        poiseBar.Update(Clock.Delta);
        stackAmount.Text = hpBar.Stack > 1 ? $"x{hpBar.Stack}" : "";
    }
}
