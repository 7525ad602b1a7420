namespace Quenvar.Engine;

/// <summary>Plays a film. Each play raises Prepared and then Ended, or Failed.</summary>
public interface IVideoPlayer
{
    string Url { get; set; }
    bool IsPlaying { get; }

    /// <summary>Seconds since the beginning.</summary>
    double Time { get; }

    event Action? Prepared;
    event Action? Ended;
    event Action<string>? Failed;

    void Play();

    /// <summary>Stops the film without raising an event.</summary>
    void Stop();
}
