using Quenvar.DeviceManagement;
using Quenvar.Engine;

namespace Quenvar.Pooling;

/// <summary>Lends copies of templates by the name of their pool, for lists and grids that make and drop many.</summary>
public sealed class PoolManager : MonoSingleton<PoolManager>
{
    readonly Dictionary<string, Pool> pools = [];

    /// <param name="make">Makes a copy of the template below the given object.</param>
    public void CreatePool(string poolName, Func<SceneObject, PoolObject> make, PoolOptions options)
    {
        if (Check.That(!IsPoolExist(poolName), $"Pool {poolName} already created!"))
            pools[poolName] = new(poolName, make, Object, options);
    }

    public void CreatePoolIfNotExists(string poolName, Func<SceneObject, PoolObject> make, PoolOptions options)
    {
        if (!IsPoolExist(poolName))
            CreatePool(poolName, make, options);
    }

    public bool IsPoolExist(string poolName) => pools.ContainsKey(poolName);

    /// <summary>A copy below the given object; null when the pool is exhausted.</summary>
    public PoolObject? RentObject(string poolName, SceneObject? parent = null) => Find(poolName)?.Rent(parent);
    public bool CanRent(string poolName) => Find(poolName)?.CanRent ?? false;

    public void ReturnObject(PoolObject? poolObject)
    {
        if (!Check.That(poolObject is { IsAlive: true }, "PoolObject is already destroyed!"))
            return;
        if (Check.That(pools.TryGetValue(poolObject!.PoolName, out var pool), $"Associated pool {poolObject.PoolName} does not exist!"))
        {
            pool!.Return(poolObject);
            return;
        }
        poolObject.OnReturned();
        poolObject.Object.Destroy();
    }

    public void ResizePool(string poolName, int maximumSize) => Find(poolName)?.Resize(maximumSize);

    /// <summary>Destroys all copies, the rented ones too; the pool stays.</summary>
    public void ClearPool(string poolName) => Find(poolName)?.Clear(clearRented: true);

    public void DestroyPool(string poolName)
    {
        Find(poolName)?.Destroy();
        pools.Remove(poolName);
    }

    protected override void OnWake()
    {
        base.OnWake();
        MemoryWatch.LowMemory += OnLowMemory;
    }

    protected override void OnDestroy()
    {
        MemoryWatch.LowMemory -= OnLowMemory;
        base.OnDestroy();
    }

    protected override void OnFrame()
    {
        foreach (var pool in pools.Values)
            pool.UpdateExpiration();
    }

    void OnLowMemory() => World.Post(() =>
    {
        foreach (var pool in pools.Values)
            pool.Clear(clearRented: false);
    });

    Pool? Find(string poolName) =>
        Check.That(pools.TryGetValue(poolName, out var pool), $"Pool {poolName} does not exist!") ? pool : null;
}
