namespace Quenvar.Engine;

/// <summary>
/// Draws other objects at its own place in the drawing order, so that they show and take the pointer above whatever covers them.
/// They stay in their parents and layouts. A list around a lifted object does not scroll by it.
/// </summary>
public sealed class Lift : Graphic
{
    SceneObject[] lifted = [];

    public IReadOnlyList<SceneObject> Objects
    {
        get => lifted;
        set
        {
            foreach (var node in lifted)
                node.IsLifted = false;
            lifted = [.. value];
            foreach (var node in lifted)
                node.IsLifted = true;
        }
    }

    protected internal override void OnDisable() => Objects = [];

    protected internal override void Draw(DrawPass pass)
    {
        foreach (var node in lifted)
            if (node is { IsAlive: true, ActiveInHierarchy: true })
                pass.DrawLifted(node);
    }
}
