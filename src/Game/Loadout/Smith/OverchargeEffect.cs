/*
 * Animates an overcharge in two phases, which Play runs one after the other as a routine. Charge
 * draws the embers inward, Play then sets colours and symbols by the outcome, and Release throws
 * the same icons outward with a strength that scales the flash, ring, glow and distance. Both
 * phases work out each pose from the tween's share alone and keep no state between frames.
 */
namespace Quenvar.Lirra.Loadout;

/// <summary>
/// Embers spiral into the overcharged piece. With a new perk ("success") it bursts in gold and throws them far; without one ("fail")
/// it answers with a violet ring.
/// </summary>
public sealed class OverchargeEffect : Component
{
    /// <summary>
    /// GoldenAngle is in radians, about 137.5 degrees; multiplied by an ember's index, it spreads
    /// the embers round the circle without lining them up.
    /// </summary>
    const float ChargeTime = 1.1f, Radius = 560, GoldenAngle = 2.39996f;
    const int Embers = 28;

    [Element] Panel scrim = null!;
    [Element] Panel glow = null!;
    [Element] Panel ring = null!;
    [Element] Panel flash = null!;
    [Element] EquipmentHolder equipmentHolder = null!;
    [Element] SceneObject embers = null!;

    /// <summary>Shows the effect, and hides it again when the routine ends or another screen stops it.</summary>
    public IEnumerator Play(PlayerEquipment equipment, bool isSuccess)
    {
        equipmentHolder.SetPlayerEquipment(equipment);
        equipmentHolder.Interactable = false;
        Icon[] icons = [.. Enumerable.Range(0, Embers).Select(CreateEmber)];
        Visible = true;
        try
        {
            yield return this.Tween(ChargeTime, Ease.Linear, share => Charge(icons, share));
            (glow.Style, ring.Tint) = isSuccess ? ("rewardGlow/Legendary", new Color(255, 219, 125)) : (glow.Style, new(185, 138, 255));
            foreach (var icon in icons)
                icon.Symbol = isSuccess ? "sparkle" : icon.Symbol;
            yield return this.Tween(isSuccess ? 1 : .7f, Ease.OutCubic, share => Release(icons, share, strength: isSuccess ? 1 : .45f));
        }
        finally
        {
            // OverchargeEquipmentDialog ignores Back while the effect is visible, so it must not
            // stay visible after a stop.
            Visible = false;
        }
    }

    Icon CreateEmber(int index)
    {
        var icon = embers.Create("Ember").Add<Icon>();
        icon.Symbol = CurrencyID.OverchargeCurrency.Symbol;
        icon.Size = 32 + index % 4 * 12;
        icon.Rect.AnchorMin = icon.Rect.AnchorMax = new(.5f);
        return icon;
    }

    void Charge(Icon[] icons, float share)
    {
        scrim.Alpha = share * 6;
        glow.Rect.Scale = new(.3f + .7f * share);
        ring.Alpha = 0;
        flash.Alpha = 0;
        equipmentHolder.Rect.Scale = new(1 - .1f * share);
        // The shake grows with the square of the share, up to 2.5 either way, and ends off zero;
        // Release sets the piece straight.
        equipmentHolder.Rect.Rotation = 2.5f * share * share * MathF.Sin(share * 60);
        // Delays take up to 0.4 of the share and each flight 0.6, so all embers arrive in time:
        // the first flies from 0 to 0.6, the last from about 0.39 to 0.99.
        foreach (var (index, icon) in icons.Index())
        {
            // Each ember sets out a little after the one before it.
            var progress = Math.Clamp((share - .4f * index / Embers) / .6f, 0, 1);
            // Turning by 2 radians on the way bends the path into a spiral. Alpha falls to 0 at
            // the centre, which hides the jump to distance 150 when Release begins.
            Place(icon, index * GoldenAngle + 2 * progress, Radius * (1 - Ease.In.At(progress)),
                Math.Min(progress * 5, (1 - progress) * 8));
        }
    }

    void Release(Icon[] icons, float share, float strength)
    {
        // Squaring makes the weak flash much fainter: a strength of 0.45 starts it at about 0.2
        // instead of 1.
        flash.Alpha = strength * strength * (1 - share);
        ring.Alpha = 1 - share;
        ring.Rect.Scale = new(.3f + 2.2f * strength * share);
        glow.Rect.Scale = new(1 + strength * share);
        equipmentHolder.Rect.Scale = new(1 + .4f * strength * (1 - share));
        equipmentHolder.Rect.Rotation = 0;
        foreach (var (index, icon) in icons.Index())
            Place(icon, index * GoldenAngle, 150 + strength * share * (380 + index % 5 * 110), 3 * (1 - share));
    }

    static void Place(Icon icon, float angle, float distance, float alpha)
    {
        icon.Rect.Shift = distance * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        icon.Alpha = alpha;
    }
}
