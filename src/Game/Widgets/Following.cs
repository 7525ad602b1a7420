namespace Quenvar.Lirra.Widgets;

/// <summary>Keeps its object level with the centre of another rectangle, on one axis or both.</summary>
public sealed class UIFollower : Component
{
    public Rect? Following { get; set; }
    public bool IsFollowX { get; set; }
    public bool IsFollowY { get; set; }

    protected override void OnLateFrame()
    {
        if (Following != null)
            Rect.Shift += (Following.Center - Rect.Center) * new Vector2(IsFollowX ? 1 : 0, IsFollowY ? 1 : 0);
    }
}

/// <summary>Keeps its object's size a share of the parent's, within limits. A zero means no share or no limit for that axis.</summary>
public sealed class ContentSizeInPercents : Component
{
    /// <summary>1 is the parent's whole width or height.</summary>
    public Vector2 Share { get; set; }

    public Vector2 Min { get; set; }
    public Vector2 Max { get; set; }

    protected override void OnEnable() => OnFrame();

    protected override void OnFrame()
    {
        var wanted = Vector2.Max(Object.Parent!.Rect.Size * Share, Min);
        if (Share.X > 0)
            Rect.Width = Max.X > 0 ? Math.Min(wanted.X, Max.X) : wanted.X;
        if (Share.Y > 0)
            Rect.Height = Max.Y > 0 ? Math.Min(wanted.Y, Max.Y) : wanted.Y;
    }
}
