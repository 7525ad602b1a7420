namespace Quenvar.Lirra.BattleUI;

/// <summary>An icon for each status that a fighter shows now.</summary>
public sealed class StatusEffectIconPanel : Component
{
    readonly Dictionary<StatusEffectType, StatusEffectIcon> icons = [];
    readonly Stack<StatusEffectIcon> spare = [];

    /// <param name="visibleTime">Seconds of the game's time; 0 until it is hidden.</param>
    public void ShowIcon(StatusEffectType statusEffect, float visibleTime = 0)
    {
        HideIcon(statusEffect);
        if (StatusEffectIcon.FindSymbol(statusEffect) == null)
            return;
        if (!spare.TryPop(out var icon))
        {
            icon = World.Layouts.Build<StatusEffectIcon>(Object);
            icon.Expired += HideIcon;
        }
        icon.Object.SetLast();
        icon.Show(statusEffect, visibleTime);
        icons[statusEffect] = icon;
    }

    public void HideIcon(StatusEffectType statusEffect)
    {
        if (!icons.Remove(statusEffect, out var icon))
            return;
        icon.Visible = false;
        spare.Push(icon);
    }

    public void Clear()
    {
        foreach (var effect in icons.Keys.ToArray())
            HideIcon(effect);
    }
}
