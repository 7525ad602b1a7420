namespace Quenvar.Engine;

/// <summary>
/// Draws other objects at its own place in the drawing order, so that they show and take the pointer above whatever covers them.
/// They stay in their parents and layouts. A list around a lifted object does not scroll by it.
/// </summary>
public sealed class Lift : Graphic
{
    public SceneObject[] Objects
    {
        get;
        set
        {
            foreach (var node in field)
                node.IsLifted = false;
            field = value;
            foreach (var node in field)
                node.IsLifted = true;
        }
    } = [];

    protected internal override void OnDisable() => Objects = [];

    protected internal override void Draw(DrawPass pass)
    {
        foreach (var node in Objects)
            if (node is { IsAlive: true, ActiveInHierarchy: true })
                pass.DrawLifted(node);
    }
}
