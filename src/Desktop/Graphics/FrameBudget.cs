using System.Diagnostics;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// What one frame has time for. New data on the graphics card takes longest: whatever needs some asks here first, and comes in a later
/// frame if there is no time left.
/// </summary>
/// <param name="start">The timestamp at which the frame began.</param>
sealed class FrameBudget(long start, FrameBudget? last = null)
{
    /// <summary>What a frame may take before it leaves work that can wait to later frames.</summary>
    static readonly TimeSpan longFrame = TimeSpan.FromMilliseconds(50);

    /// <summary>For uploading models, of all stages together.</summary>
    static readonly TimeSpan uploadLimit = TimeSpan.FromMilliseconds(5);

    /// <summary>New data had to wait when it last came up before this frame.</summary>
    readonly bool hasWaited = last?.waits ?? last?.hasWaited ?? false;

    /// <summary>New data has to wait in this frame; null if there was none yet.</summary>
    bool? waits;

    /// <summary>False if something that belongs into the picture is left to a later frame.</summary>
    public bool IsComplete { get; set; } = true;

    /// <summary>The frame already takes long.</summary>
    public bool IsLong => Stopwatch.GetElapsedTime(start) >= longFrame;

    /// <summary>Runs while models are uploaded.</summary>
    public Stopwatch Uploads { get; } = new();
    public bool HasTimeForUpload => Uploads.Elapsed < uploadLimit;

    /// <summary>The uploads have taken so long that what follows from them comes in the next frame.</summary>
    public bool HasUploadedMuch => Uploads.Elapsed > uploadLimit / 2;

    /// <summary>This frame has created a texture to draw into. A second one would take too long.</summary>
    public bool HasNewTarget { get; set; }

    /// <summary>
    /// Whether new data has to wait for a later frame, because this one already takes long. Never twice in a row, so that slow machines
    /// get on.
    /// </summary>
    public bool HasToWait()
    {
        if (waits != true)
            waits = !hasWaited && Stopwatch.GetElapsedTime(start) > longFrame / 2;
        IsComplete &= !waits.Value;
        return waits.Value;
    }
}
