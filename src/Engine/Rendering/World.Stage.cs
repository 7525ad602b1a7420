namespace Quenvar.Engine;

public sealed partial class World
{
    /// <summary>The 3D place that fills the window behind the interface; null when there is none.</summary>
    public Stage? Stage { get; set; }
}
