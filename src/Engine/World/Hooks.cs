/*
 * Keeps the components whose class overrides one hook and calls them in turn while they are
 * running and started. Reflection finds the overrides, and its answers are cached per class and
 * hook name for all lists.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Quenvar.Engine;

/// <summary>The components that override one hook, called in the order in which they were made.</summary>
sealed class HookList(string method, Action<Component> call)
{
    static readonly ConcurrentDictionary<(Type, string), bool> overrides = new();

    readonly List<Component?> components = [];
    bool hasGaps;

    public void Add(Component component)
    {
        if (overrides.GetOrAdd((component.GetType(), method), static key => key.Item1
                .GetMethod(key.Item2, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component)))
            components.Add(component);
    }

    public void Remove(Component component)
    {
        var index = components.IndexOf(component);
        if (index < 0)
            return;
        // A hook may remove components while Run is looping, so the slot is only emptied; later
        // ones keep their index until the next Run closes the gap.
        components[index] = null;
        hasGaps = true;
    }

    public void Run()
    {
        if (hasGaps)
            components.RemoveAll(component => component == null);
        hasGaps = false;
        var count = components.Count;
        for (var i = 0; i < count; i++)
            if (components[i] is { IsRunning: true, IsStarted: true } component)
                World.Call(component, call);
    }
}
