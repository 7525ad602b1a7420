namespace Quenvar.Engine;

/// <summary>Shows a film. Each play is prepared and then ends, or fails.</summary>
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

    /// <summary>Ends the film without a word.</summary>
    void Stop();
}
