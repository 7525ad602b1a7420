using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>A request for a still picture of a stage, on a transparent background and with smooth edges.</summary>
public sealed record StagePhoto(Stage Stage, int Width, int Height, Action<ImageData> Taken)
{
    /// <summary>Renders the stage as the window shows it: opaque, with background, bloom and colour grading.</summary>
    public bool IsAsSeen { get; init; }
}

/// <summary>Shows all models of a stage as a relief of one metal.</summary>
/// <param name="Tones">Five colours from the depth to the glint, as written in hex (0..1).</param>
/// <param name="Rim">The colour of the fire on the right edges.</param>
public sealed record StageRelief(Vector3[] Tones, Vector3 Rim);

public sealed partial class World
{
    /// <summary>Taken in this order by the window, at most one in a frame.</summary>
    public Queue<StagePhoto> Photos { get; } = new();

    /// <summary>
    /// Finds rendered pictures by their paths: null for those that the painter has, an empty one while one is being rendered.
    /// </summary>
    public Func<string, Picture?>? RenderedPictures { get; set; }
}
