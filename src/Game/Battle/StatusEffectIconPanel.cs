using Quenvar.Pooling;

namespace Quenvar.Lirra.BattleUI;

/// <summary>An icon for each status that a fighter shows now.</summary>
public sealed class StatusEffectIconPanel : Component
{
    readonly Dictionary<StatusEffectType, StatusEffectIcon> icons = [];

    /// <param name="visibleTime">Seconds of the game's time; 0 until it is hidden.</param>
    public void ShowIcon(StatusEffectType statusEffect, float visibleTime = 0)
    {
        HideIcon(statusEffect);
        if (StatusEffectIcon.FindSymbol(statusEffect) == null || StatusEffectManager.RentIcon(Object) is not { } icon)
            return;
        icon.Expired += HideIcon;
        icon.Show(statusEffect, visibleTime);
        icons[statusEffect] = icon;
    }

    public void HideIcon(StatusEffectType statusEffect)
    {
        // An icon shown after the end of a round was destroyed with that round's dialog.
        if (icons.Remove(statusEffect, out var icon) && icon.IsAlive)
            PoolManager.Instance.ReturnObject(icon);
    }

    public void Clear()
    {
        foreach (var effect in icons.Keys.ToArray())
            HideIcon(effect);
    }
}
