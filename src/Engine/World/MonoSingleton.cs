using Quenvar.Engine;

namespace Quenvar.Utilities;

/// <summary>A service that lives on a scene object and survives scene loads.</summary>
public abstract class MonoSingleton : Component
{
    /// <summary>False for singletons that survive a restart of the game.</summary>
    public bool DestroyOnGameRestart { get; set; } = true;

    /// <summary>Drops the instance; the next use makes a fresh one.</summary>
    public abstract void Destroy();
}

/// <summary>The component of type <typeparamref name="T"/> that serves the current session, made on first use.</summary>
public abstract class MonoSingleton<T> : MonoSingleton where T : MonoSingleton<T>, new()
{
    /// <summary>Null after the instance was destroyed other than by <see cref="Destroy"/>, as happens when the program ends.</summary>
    public static T Instance
    {
        get
        {
            var place = World.Current.Singleton<T>();
            if (place.IsQuitting)
                return null!;
            if (place.Instance is not { IsAlive: true })
                place.Instance = World.Current.Find<T>(includeInactive: true) ?? World.Current.Create(typeof(T).Name).Add<T>();
            return place.Instance;
        }
    }

    public static bool HasInstance => Session.HasCurrent && Session.Current.World is World world
        && world.Singleton<T>().Instance is { IsAlive: true };

    public override void Destroy()
    {
        World.Singleton<T>().Instance = null;
        Object.Destroy();
    }

    protected internal override void OnWake()
    {
        var place = World.Singleton<T>();
        if (place.Instance is { IsAlive: true } first && first != this)
            Object.Destroy();
        Object.KeepOnLoad();
        place.IsQuitting = false;
    }

    protected internal override void OnDestroy()
    {
        if (World.Singleton<T>() is var place && place.Instance == this)
            place.IsQuitting = true;
    }
}
