namespace Quenvar.Utilities;

/// <summary>Calls a callback only when one is set.</summary>
public static class ActionExtensions
{
    public static void InvokeIfNotNull(this Action? action) => action?.Invoke();
    public static void InvokeIfNotNull<T>(this Action<T>? action, T value) => action?.Invoke(value);
    public static void InvokeIfNotNull<T1, T2>(this Action<T1, T2>? action, T1 first, T2 second) => action?.Invoke(first, second);
    public static void InvokeIfNotNull<T1, T2, T3>(this Action<T1, T2, T3>? action, T1 first, T2 second, T3 third) =>
        action?.Invoke(first, second, third);
    public static T? InvokeIfNotNull<T>(this Func<T>? func) => func == null ? default : func();
}
