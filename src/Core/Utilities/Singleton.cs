namespace Quenvar.Utilities;

/// <summary>A service of which each session has one; a game restart clears it.</summary>
public abstract class Singleton
{
    /// <summary>Drops the instance. Subscriptions to longer-lived objects end here too.</summary>
    public abstract void Clear();

    public static void ClearAllSingleton() => Session.Current.ClearSingletons();

    public static void ClearAllSingletonWithExcludedList(IReadOnlySet<Type> excludedSingletonTypeList) =>
        Session.Current.ClearSingletons(excludedSingletonTypeList);
}

/// <summary>The singleton of type <typeparamref name="T"/>, made on first use. Main thread only.</summary>
public abstract class Singleton<T> : Singleton where T : Singleton<T>, new()
{
    public static T Instance
    {
        get
        {
            var session = Session.Current;
            if (session.Find<T>() is { } found)
                return found;
            var made = new T();
            session.Add(typeof(T), made);
            return made;
        }
    }

    public static bool HasInstance => Session.HasCurrent && Session.Current.Find<T>() != null;

    public override void Clear() => Session.Current.Forget(typeof(T));
}
