using Quenvar.Pooling;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The pool of icons for the panels of both fighters. It is filled while a battle loads, not in a frame of the fight.</summary>
static class StatusEffectManager
{
    const string IconPoolName = "StatusEffectIcon";

    static readonly PoolOptions options = new()
    {
        InitialSize = 8, MaximumSize = 64, ForceReturn = false, PooledExpiration = float.PositiveInfinity,
    };

    public static void Preload() => PoolManager.Instance.CreatePoolIfNotExists(
        IconPoolName, parent => parent.World.Layouts.Build<StatusEffectIcon>(parent), options);

    public static StatusEffectIcon? RentIcon(SceneObject parent) =>
        (StatusEffectIcon?)PoolManager.Instance.RentObject(IconPoolName, parent);

    public static void DeletePool()
    {
        if (PoolManager.HasInstance && PoolManager.Instance.IsPoolExist(IconPoolName))
            PoolManager.Instance.DestroyPool(IconPoolName);
    }
}
