using Quenvar.Engine;

namespace Quenvar.Pooling;

/// <summary>Copies of one template: some rented, the others waiting below the pool's root.</summary>
sealed class Pool
{
    const float ExpirationCheckIntervalS = 0.5f;

    readonly string name;
    readonly Func<SceneObject, PoolObject> make;
    readonly SceneObject root;
    readonly Queue<PoolObject> availableObjects = [];
    readonly List<PoolObject> rentedObjects = [];
    PoolOptions options;
    float expirationTimeout;

    public Pool(string name, Func<SceneObject, PoolObject> make, SceneObject parent, PoolOptions options)
    {
        this.name = name;
        this.make = make;
        this.options = options;
        root = parent.Create("Pool_" + name);
        Populate(options.InitialSize);
    }

    public bool CanRent => availableObjects.Count > 0 || rentedObjects.Count < options.MaximumSize;

    int MaxGrowCount => options.MaximumSize - rentedObjects.Count - availableObjects.Count;
    double Now => root.World.Clock.UnscaledTime;

    void Populate(int count)
    {
        if (!Check.That(count >= 0 && count <= MaxGrowCount, "Pool size out of bounds!"))
            return;
        for (var i = 0; i < count; i++)
        {
            var copy = make(root);
            copy.PoolName = copy.Object.Name = name;
            Enqueue(copy);
        }
    }

    void Enqueue(PoolObject copy)
    {
        copy.ExpirationTimestamp = Now + options.PooledExpiration;
        if (options.AutoActivate)
            copy.SetActive(false);
        copy.Object.SetParent(root, options.WorldPositionStays);
        availableObjects.Enqueue(copy);
    }

    public PoolObject? Rent(SceneObject? parent)
    {
        if (availableObjects.Count == 0)
            Grow();
        if (!availableObjects.TryDequeue(out var copy))
            return null;
        copy.Object.SetParent(parent, options.WorldPositionStays);
        copy.ExpirationTimestamp = Now + options.RentingExpiration;
        if (options.AutoActivate)
            copy.SetActive(true);
        rentedObjects.Add(copy);
        copy.OnRented();
        return copy;
    }

    void Grow()
    {
        ForgetDestroyed();
        var rented = rentedObjects.Count;
        Check.That(rented < options.MaximumSize, "Already rented maximum amount of objects!");
        Check.That(
            options.GrowStrategy != GrowStrategy.None || rented < options.InitialSize,
            "Already rented initial amount of objects, grow disabled!");
        var wanted = options.GrowStrategy switch
        {
            GrowStrategy.Incremental => 1,
            GrowStrategy.Double => Math.Max(1, 2 * rented),
            _ => 0,
        };
        Populate(Math.Min(wanted, MaxGrowCount));
    }

    /// <summary>Takes a copy back. One that is not rented stays where it is: queued twice, it would serve two at once.</summary>
    public void Return(PoolObject copy)
    {
        if (!Check.That(rentedObjects.Remove(copy), "Object is not rented, invalid object!"))
            return;
        copy.OnReturned();
        if (availableObjects.Count < options.MaximumSize)
            Enqueue(copy);
        else
            copy.Object.Destroy();
    }

    public void Resize(int newMaximumSize)
    {
        if (!Check.That(newMaximumSize > 0, "Resizing pool to <= 0 does not make sense!"))
            return;
        while (availableObjects.Count > newMaximumSize)
            availableObjects.Dequeue().Object.Destroy();
        options = options with { MaximumSize = newMaximumSize, InitialSize = Math.Min(options.InitialSize, newMaximumSize) };
    }

    /// <summary>Twice a second takes back one copy and destroys one at most, so that expiry never costs a frame.</summary>
    public void UpdateExpiration()
    {
        expirationTimeout -= root.World.Clock.Delta;
        if (expirationTimeout >= 0)
            return;
        expirationTimeout = ExpirationCheckIntervalS;
        ForgetDestroyed();
        if (options.ForceReturn && rentedObjects.Find(copy => copy.ExpirationTimestamp < Now) is { } overdue)
            Return(overdue);
        if (availableObjects.TryPeek(out var oldest) && oldest.ExpirationTimestamp < Now)
            availableObjects.Dequeue().Object.Destroy();
    }

    /// <summary>Removes copies that were destroyed together with their parent.</summary>
    void ForgetDestroyed() => rentedObjects.RemoveAll(copy => !copy.IsAlive);

    public void Clear(bool clearRented)
    {
        foreach (var copy in availableObjects)
            copy.Object.Destroy();
        availableObjects.Clear();
        if (!clearRented)
            return;
        foreach (var copy in rentedObjects)
            copy.Object.Destroy();
        rentedObjects.Clear();
    }

    public void Destroy()
    {
        Clear(clearRented: true);
        root.Destroy();
    }
}
