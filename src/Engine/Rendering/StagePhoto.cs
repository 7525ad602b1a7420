using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>A still picture of a stage that somebody waits for: cut out of its ground, with smooth edges.</summary>
public sealed record StagePhoto(Stage Stage, int Width, int Height, Action<ImageData> Taken)
{
    /// <summary>As the window shows the stage instead: opaque, with its ground, bloom and grade.</summary>
    public bool IsAsSeen { get; init; }
}

/// <summary>Shows all that stands on a stage as a relief of one metal.</summary>
/// <param name="Tones">Five colours from the depth to the glint, as written in hex (0..1).</param>
/// <param name="Rim">The colour of the fire on the right edges.</param>
public sealed record StageRelief(Vector3[] Tones, Vector3 Rim);

public sealed partial class World
{
    /// <summary>Taken in this order by the window, one in a frame.</summary>
    public Queue<StagePhoto> Photos { get; } = new();

    /// <summary>
    /// Finds rendered pictures by their paths: none for those that the painter has, an empty one while one is being made.
    /// </summary>
    public Func<string, Picture?>? RenderedPictures { get; set; }
}
