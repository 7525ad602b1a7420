namespace Quenvar.Lirra.Sharing;

/// <summary>Records the screen as a video. The game has no recorder of its own.</summary>
public abstract class BaseRecorder
{
    public abstract bool IsAvailable { get; }
    public abstract bool IsRecording { get; }
    public abstract bool IsShareReady { get; }

    public abstract void Start();
    public abstract void Stop();
    public abstract void Share();
    public abstract void Discard();
}

/// <summary>
/// The start and stop buttons of a recorder; a stopped recording is shared once ready. Without one both hide.
/// Only the gallery shows it.
/// </summary>
public sealed class RecordController : Component
{
    [Element] Button startButton = null!;
    [Element] Button stopButton = null!;
    bool sharePending;

    public BaseRecorder? Recorder { get; set; }

    bool CanStart => Recorder is { IsAvailable: true, IsRecording: false };
    bool IsRecording => Recorder is { IsRecording: true };

    protected override void OnWake()
    {
        startButton.Clicked += StartRecord;
        stopButton.Clicked += () => StopRecord();
        OnFrame();
    }

    public void StartRecord()
    {
        if (!Check.That(CanStart, $"start recording while not ready, isAvailable: {Recorder?.IsAvailable}, isRecording: {IsRecording}"))
            return;
        Recorder!.Start();
        sharePending = false;
    }

    public void StopRecord(bool discard = false)
    {
        if (!Check.That(IsRecording, "stop recording while not recording"))
            return;
        Recorder!.Stop();
        if (discard)
            Recorder.Discard();
        sharePending = !discard;
    }

    protected override void OnFrame()
    {
        if (sharePending && Recorder is { IsShareReady: true })
        {
            sharePending = false;
            Recorder.Share();
        }
        startButton.Visible = CanStart;
        stopButton.Visible = IsRecording;
    }

    protected override void OnDestroy()
    {
        if (IsRecording)
            StopRecord(discard: true);
        else
            Recorder?.Discard();
    }
}
