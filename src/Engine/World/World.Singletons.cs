/*
 * Keeps a place per singleton class in each world, made on first request, so that worlds side by
 * side do not share instances.
 */
namespace Quenvar.Engine;

public sealed partial class World
{
    readonly Dictionary<Type, object> singletons = [];

    internal SingletonPlace<T> Singleton<T>() where T : Component
    {
        if (!singletons.TryGetValue(typeof(T), out var place))
            singletons[typeof(T)] = place = new SingletonPlace<T>();
        // The cast holds because a place is only ever stored under its own T.
        return (SingletonPlace<T>)place;
    }

    /// <summary>The instance of one singleton class in this world.</summary>
    internal sealed class SingletonPlace<T> where T : Component
    {
        public T? Instance { get; set; }
        public bool IsQuitting { get; set; }
    }
}
