using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The player's stamina: a bar, and its whole points as a number.</summary>
public sealed class StaminaBar : Component
{
    [Element] ProgressBar bar = null!;
    [Element] ProgressBar barGlowImage = null!;
    [Element] Label staminaValue = null!;
    GlowUI glow = null!;
    PlayerController player = null!;
    StatusEffectType? currentGlowEffect;
    int shown = -1;
    bool wasFull;

    protected override void OnWake() => glow = new(barGlowImage);

    public void Init(PlayerController player)
    {
        this.player = player;
        barGlowImage.Max = bar.Max = (float)player.BattleController.MaxStamina;
        wasFull = true;
    }

    /// <summary>Makes the bar glow for the two perks that give stamina, for a moment or until the perk ends.</summary>
    public void ShowBarVFX(StatusEffectType effectType)
    {
        if (effectType != StatusEffectType.PerkImpatientFighter && effectType != StatusEffectType.PerkEphemeralEndurance)
            return;
        currentGlowEffect = effectType;
        var color = Color.TryParse(effectType.ColorCode, out var found) ? found : Color.White;
        if (effectType == StatusEffectType.PerkEphemeralEndurance)
            glow.FadeIn(color, startTime: 0, totalGlowDuration: 2, fadeIn: .3f, transparency: 1);
        else
            glow.FadeInAndOut(color, startTime: 0, totalGlowDuration: 2, fadeIn: .3f, fadeOut: 1, transparency: 1);
    }

    /// <summary>Removes the glow of an effect; null removes any.</summary>
    public void HideBarVFX(StatusEffectType? effectType = null)
    {
        if (currentGlowEffect == null || (effectType != null && effectType != currentGlowEffect))
            return;
        currentGlowEffect = null;
        glow.RemoveGlow();
    }

    /// <summary>Flashes when stamina is too low for a card.</summary>
    public void Refuse()
    {
        if (currentGlowEffect != StatusEffectType.PerkEphemeralEndurance)
            glow.FadeInAndOut(World.Screen.Painter.FindColor("error") ?? Color.White,
                startTime: 0, totalGlowDuration: .45f, fadeIn: .1f, fadeOut: .3f, transparency: 1);
    }

    protected override void OnFrame()
    {
        if (player == null)
            return;
        var stamina = player.BattleController.CurrentStamina;
        barGlowImage.Value = bar.Value = (float)stamina;
        glow.Update(Clock.Delta);
        if ((int)stamina != shown)
            staminaValue.Text = $"{shown = (int)stamina}";
        var isFull = stamina >= player.BattleController.MaxStamina;
        if (isFull && !wasFull)
            InterfaceSounds.Play("StaminaMax");
        wasFull = isFull;
    }
}
