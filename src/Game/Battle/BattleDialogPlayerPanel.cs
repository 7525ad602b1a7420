using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.BattleUI;

/// <summary>One fighter's panel at the upper edge: name, rounds won, health, poise and status effects.</summary>
public sealed class BattleDialogPlayerPanel : Component
{
    [Element] Label playerName = null!;
    [Element] Panel firstRound = null!;
    [Element] Panel secondRound = null!;
    [Element] ProgressBar hp = null!;
    [Element] ProgressBar boss = null!;
    [Element] ProgressBar extraHP = null!;
    [Element] Panel extraGlow = null!;
    [Element] Label stackAmount = null!;
    [Element] Row poise = null!;
    [Element] Panel poiseGlow = null!;
    [Element] Label poiseCaption = null!;
    [Element] Label fullText = null!;
    [Element] Label poiseText = null!;
    [Element] Label breakText = null!;
    HpBar hpBar = null!;
    HpBar extraBar = null!;
    GlowUI glow = null!;
    PlayerBattleController body = null!;
    PoiseBar poiseBar = null!;
    bool isPlaying;

    [Element] public StatusEffectIconPanel StatusEffectIconPanel { get; private set; } = null!;
    [Element] public ConnectionQualityIcon ConnectionQualityIcon { get; private set; } = null!;

    /// <summary>The poise points, and the texts that show below them.</summary>
    public Component[] PoiseParts =>
        [.. new Component[] { poise, poiseCaption, fullText, poiseText, breakText }.Where(part => part.Visible)];

    /// <summary>Health above the maximum, which has a bar of its own. A boss has several bars instead.</summary>
    float ExtraHP => boss.Visible ? 0 : Math.Max(0, (float)(body.CurrentHP - body.MaxHP));

    protected override void OnWake()
    {
        extraBar = new(extraHP);
        glow = new(extraGlow);
        poiseBar = new(poise, poiseGlow, poiseCaption, fullText, poiseText, breakText);
        ConnectionQualityIcon.Show(ConnectionQuality.None);
    }

    /// <summary>Begins a round. Call it after the fighter has been set up for it.</summary>
    public void Init(PlayerController player, string name)
    {
        var isBossFight = player.Gameplay.Setup.IsBossFight;
        var isBoss = isBossFight && !player.IsMyController;
        hp.Visible = !isBoss;
        boss.Visible = isBoss;
        stackAmount.Visible = isBoss;
        hpBar = new(isBoss ? boss : hp);
        body = player.BattleController;
        playerName.Text = name;
        firstRound.Visible = secondRound.Visible = !isBossFight;
        hpBar.Init(player, (float)body.CurrentHP, (float)body.MaxHP, isBoss);
        extraBar.Init(player, ExtraHP, (float)body.ExtraMaxHP);
        extraHP.Visible = ExtraHP > 0;
        poiseBar.Init(player);
        StatusEffectIconPanel.Clear();
        isPlaying = true;
    }

    /// <summary>Shows the fighter's changes in all rounds of the fight.</summary>
    public void Listen(PlayerBattleController fighter)
    {
        WhileAlive(OnHPChanged, on => fighter.HPChanged += on, off => fighter.HPChanged -= off);
        WhileAlive(poiseBar.Change, on => fighter.PoiseChanged += on, off => fighter.PoiseChanged -= off);
    }

    void OnHPChanged(BattleActionTransaction transaction)
    {
        hpBar.Change((float)body.CurrentHP, (float)body.MaxHP, transaction.Source);
        if (extraHP.Visible)
            extraBar.Change(ExtraHP, (float)body.ExtraMaxHP, transaction.Source);
        else if (ExtraHP > 0)
        {
            // The bar stays for the rest of the round, even when it is empty.
            extraHP.Visible = true;
            extraBar.Fill(ExtraHP);
            glow.FadeInAndOut(World.Screen.Painter.FindColor("hpGain")!.Value,
                startTime: 0, totalGlowDuration: 1.1f, fadeIn: .2f, fadeOut: .5f, transparency: 1);
        }
    }

    /// <summary>How many rounds he has won.</summary>
    public void SetRoundCounter(int count)
    {
        firstRound.State = Mark(count > 0);
        secondRound.State = Mark(count > 1);

        static ControlState Mark(bool isWon) => isWon ? ControlState.Selected : ControlState.Normal;
    }

    public void SetOvertime(bool isOvertime) => hpBar.IsOvertime = isOvertime;

    /// <summary>The fighter's player has left.</summary>
    public void SetDisconnected() => playerName.Color = World.Screen.Painter.FindColor("textMuted");

    protected override void OnFrame()
    {
        if (!isPlaying)
            return;
        hpBar.SetMaxHp((float)body.MaxHP);
        hpBar.Update(Clock.UnscaledDelta);
        extraBar.Update(Clock.UnscaledDelta);
        glow.Update(Clock.UnscaledDelta);
        poiseBar.Update(Clock.Delta);
        stackAmount.Text = hpBar.Stack > 1 ? $"x{hpBar.Stack}" : "";
    }
}
