using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Plays storyboards over its rectangle. Each play raises Ended or Failed, unless it is stopped.</summary>
public sealed class StoryboardPlayer : Graphic
{
    /// <summary>The maximum seconds that a film pauses for pictures that are not rendered yet.</summary>
    const float MaxWait = 30;

    readonly Dictionary<string, SpritePicture> pictures = [];
    Storyboard? board;
    AudioSource? sound;
    bool isPrepared;
    float waited;

    public string Url { get; set; } = "";
    public AudioBus? Bus { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>Finds a sound by its name; if it returns null, the sound is loaded as an asset.</summary>
    public Func<string, SoundClip?>? FindSound { get; set; }
    public bool IsPlaying { get; private set; }
    public double Time { get; private set; }

    /// <summary>How far the first shot has got; from 1 on it is over.</summary>
    public float FirstShotShare => board == null ? 0 : (float)Time / board.Shots[0].Seconds;

    public event Action? Ended;
    public event Action<string>? Failed;

    public void Play()
    {
        Stop();
        (IsPlaying, isPrepared, Time, waited) = (true, false, 0, 0);
    }

    /// <summary>Stops the film without raising an event.</summary>
    public void Stop()
    {
        IsPlaying = false;
        sound?.Stop();
    }

    protected internal override void OnDisable() => Stop();

    protected internal override void OnFrame()
    {
        if (!IsPlaying || World.IsPaused)
            return;
        if (!isPrepared)
        {
            Prepare();
            return;
        }
        Advance(Clock.UnscaledDelta);
        if (Time < board!.Shots.Sum(shot => shot.Seconds))
            return;
        Stop();
        Ended?.Invoke();
    }

    /// <summary>Advances the time, but pauses at the end of a shot until the picture of the next one is rendered.</summary>
    void Advance(float seconds)
    {
        var start = 0f;
        foreach (var shot in board!.Shots)
        {
            if (Time <= start && Time + seconds > start && waited < MaxWait
                && World.RenderedPictures?.Invoke(shot.Picture) == BitmapPicture.Empty)
            {
                (Time, waited) = (start, waited + seconds);
                return;
            }
            start += shot.Seconds;
        }
        Time += seconds;
    }

    void Prepare()
    {
        isPrepared = true;
        board = World.Assets.TryLoad<Storyboard>(Url);
        if (board is not { Shots.Count: > 0 })
        {
            Stop();
            Failed?.Invoke($"There is no film at \"{Url}\"");
            return;
        }
        // Starts rendering the pictures, in the order in which they show.
        foreach (var shot in board.Shots)
            World.RenderedPictures?.Invoke(shot.Picture);
        if (board.Sound.Length > 0)
        {
            sound ??= Object.GetOrAdd<AudioSource>();
            sound.Sound = FindSound?.Invoke(board.Sound) ?? World.Assets.TryLoad<SoundClip>(board.Sound);
            (sound.Bus, sound.Volume) = (Bus, Volume);
            sound.Play();
        }
    }

    protected internal override void Draw(DrawPass pass)
    {
        if (!IsPlaying || !isPrepared || board == null)
            return;
        pass.Clip();
        var start = 0f;
        StoryboardShot? before = null;
        foreach (var shot in board.Shots)
        {
            var at = (float)Time - start;
            if (at < shot.Seconds)
            {
                var opacity = shot.Fade > 0 ? Math.Clamp(at / shot.Fade, 0, 1) : 1;
                if (before != null && opacity < 1)
                    Draw(pass, before, 1, 1);
                Draw(pass, shot, at / shot.Seconds, opacity);
                return;
            }
            start += shot.Seconds;
            before = shot;
        }
    }

    void Draw(DrawPass pass, StoryboardShot shot, float share, float opacity)
    {
        if (shot.Picture.Length == 0)
            return;
        if (!pictures.TryGetValue(shot.Picture, out var picture))
            pictures[shot.Picture] = picture = new(shot.Picture);
        var (from, to) = (shot.From, shot.To ?? shot.From);
        var zoom = float.Lerp(from[2], to[2], share);
        var middle = Vector2.Lerp(new(from[0], from[1]), new(to[0], to[1]), share);
        Alpha = opacity;
        // Painted once at the size of the view, and enlarged by the graphics card.
        pass.AddScaled(this, World.RenderedPictures?.Invoke(shot.Picture) ?? picture, pass.Size / 2 - middle * pass.Size * zoom, zoom);
        Alpha = 1;
    }
}
