using System.Numerics;

namespace Quenvar.Engine;

/// <summary>A pointer target and a pixel at which a press reaches it.</summary>
public readonly record struct Reach(PointerTarget Target, Vector2 Pixel, bool TakesPress);

// For tools and tests that use the pointer as a player does.
public sealed partial class Input
{
    /// <summary>Where a rectangle is tried, as fractions of its size: its middle may be covered by something else.</summary>
    static readonly Vector2[] probes = [new(.5f, .5f), new(.1f, .1f), new(.9f, .9f), new(.1f, .9f), new(.9f, .1f)];

    /// <summary>Everything that would take a press or a drag now, in drawing order.</summary>
    public List<Reach> FindReachable()
    {
        List<Reach> found = [];
        if (IsBlocked)
            return found;
        foreach (var hit in world.Screen.Hits)
        {
            if (hit.Object is not { IsAlive: true, ActiveInHierarchy: true }
                || hit.Object.Get<PointerTarget>() is not { Enabled: true } target
                || target is Control { IsInteractable: false } || !(target.TakesPress || target.TakesDrag)
                || hit.Object.GetInParents<IClickGate>() is { AcceptsClicks: false } || found.Exists(reach => reach.Target == target))
                continue;
            Func<PointerTarget, bool> takes = target.TakesPress ? static other => other.TakesPress : static other => other.TakesDrag;
            found.AddRange(probes.Select(probe => Vector2.Transform(hit.Size * probe, hit.ToPixels))
                .Where(pixel => FindTarget(TopAt(world.Screen.FromPixels(pixel)), takes) == target)
                .Take(1).Select(pixel => new Reach(target, pixel, target.TakesPress)));
        }
        return found;
    }

    /// <summary>Reports a click.</summary>
    public void Tap(Vector2 pixel)
    {
        Press(pixel);
        Release(pixel);
    }

    /// <summary>Reports a key that goes down and up again.</summary>
    public void Tap(Key key, KeyModifiers modifiers = default)
    {
        KeyDown(key, modifiers);
        KeyUp(key);
    }
}
