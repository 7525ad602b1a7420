using System.Text.Json.Serialization;
using Quenvar.Json;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Ads;

/// <summary>A short film as authored: an arena, two actors, and the beats of its timeline.</summary>
sealed record ShortFilm(
    [property: JsonPropertyName("id")] string ID,
    [property: JsonPropertyName("arena")] string Arena,
    [property: JsonPropertyName("cast")] NPC[] Cast,
    [property: JsonPropertyName("beats")] FilmBeat[] Beats)
{
    public static IReadOnlyList<ShortFilm> All { get; } = AuthoredFile.Read<ShortFilm[]>(ContentFiles.PathOf("films/Shorts.json"));

    public string Title => $"ads/film/{ID}/title".Get();
    public string PosterURL => $"pictures/film-{ID}.png";

    public static ShortFilm? Find(string id) => All.FirstOrDefault(film => film.ID == id);
}

/// <param name="Left">A clip for the left actor; <paramref name="Right"/> for the other.</param>
/// <param name="Line">The number of a subtitle among the film's texts.</param>
/// <param name="Shot">A cut: where the camera looks along the ground, its distance, and its degrees around that point.</param>
/// <param name="Effect">A burst between the actors.</param>
sealed record FilmBeat(
    [property: JsonPropertyName("at")] float At,
    [property: JsonPropertyName("left")] string? Left,
    [property: JsonPropertyName("right")] string? Right,
    [property: JsonPropertyName("line")] int? Line,
    [property: JsonPropertyName("shot")] float[]? Shot,
    [property: JsonPropertyName("effect")] string? Effect,
    [property: JsonPropertyName("sound")] string? Sound);

/// <summary>Plays a short film with a countdown and a skip button. The server measures the viewing time from the start request.</summary>
public sealed class FilmDialog : LirraDialog
{
    const float HalfDistance = .85f, EyeHeight = 1.2f, DegreesPerSecond = 2.5f;

    [Element] StageView view = null!;
    [Element] SceneObject loading = null!;
    [Element] Label titleText = null!;
    [Element] Label countdownText = null!;
    [Element] Label subtitles = null!;
    [Element] ProgressBar progress = null!;
    [Element] Button skipButton = null!;

    ShortFilm film = null!;
    ShowResult result = ShowResult.Skipped;
    FightStage arena = null!;
    FighterModel[] actors = [];
    FilmBeat? shot;

    internal static void Show(ShortFilm film, string offerID, Action<ShowResult> ended) => DialogManager.Instance.Ask(
        new StartFilmRequest(offerID), _ => DialogManager.Show<FilmDialog>(dialog =>
        {
            dialog.film = film;
            dialog.DialogClosed += _ => ended(dialog.result);
        }), explain: _ =>
        {
            ended(ShowResult.Failed);
            return true;
        });

    protected override void OnCreated()
    {
        titleText.Text = film.Title;
        skipButton.Clicked += OnBackButton;
    }

    protected override void OnStart() => StartRoutine(Play(), failed: _ => End(ShowResult.Failed));

    IEnumerator Play()
    {
        var studio = FighterStudio.Instance;
        var building = studio.BuildArena(film.Arena);
        var dressing = Task.WhenAll(film.Cast.Select(person => studio.Make(Person.LookOf(person))));
        yield return Wait.Until(() => building.IsCompleted && dressing.IsCompleted);
        arena = building.Result;
        actors = dressing.Result;
        foreach (var (side, actor) in actors.Index())
            AddActor(actor, isRight: side == 1);
        view.Stage = arena.Stage;
        view.Visible = true;
        loading.SetActive(false);

        var beats = new Queue<FilmBeat>(film.Beats);
        var length = (float)StartFilmRequest.Length.TotalSeconds;
        var start = Clock.UnscaledTime;
        for (var time = 0f; time < length; time = (float)(Clock.UnscaledTime - start))
        {
            while (beats.TryPeek(out var beat) && beat.At <= time)
                PlayBeat(beats.Dequeue());
            Advance(time);
            countdownText.Text = $"{MathF.Ceiling(length - time)}";
            progress.Max = length;
            progress.Value = time;
            yield return null;
        }
        End(ShowResult.Finished);
    }

    void AddActor(FighterModel actor, bool isRight)
    {
        arena.Add(actor);
        actor.Place(isRight ? HalfDistance : -HalfDistance, looksLeft: isRight);
        PlayClip(actor, "IdleUI_m");
        actor.Animator.Ended += _ =>
        {
            if (!actor.Animator.IsDown)
                PlayClip(actor, "Idle");
        };
    }

    void PlayBeat(FilmBeat beat)
    {
        PlayClip(actors[0], beat.Left);
        PlayClip(actors[1], beat.Right);
        if (beat.Shot != null)
            shot = beat;
        if (beat.Line is { } line)
            subtitles.Text = $"ads/film/{film.ID}/{line}".Get();
        if (beat.Effect != null)
            arena.Effects.Burst(beat.Effect, new(0, EyeHeight, 0));
        if (beat.Sound != null)
            InterfaceSounds.Play(beat.Sound);
    }

    /// <summary>Emotes are played with empty hands.</summary>
    static void PlayClip(FighterModel actor, string? clip)
    {
        if (clip != null && Check.That(actor.Animator.Play(clip, blend: .15f), $"A short film names the unknown clip {clip}"))
            actor.Figure.ShowsWeapon = !clip.StartsWith("Emote", StringComparison.Ordinal);
    }

    /// <summary>The camera drifts around the point of its shot.</summary>
    void Advance(float time)
    {
        foreach (var actor in actors)
            actor.Animator.Update(Clock.UnscaledDelta);
        arena.Advance(Clock.UnscaledDelta);
        if (shot?.Shot is not [var x, var distance, var degrees])
            return;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees - MathF.CopySign(DegreesPerSecond, degrees) * (time - shot.At)));
        var camera = arena.Stage.Camera;
        camera.Target = new(x, EyeHeight, 0);
        camera.Position = new(x + sin * distance, EyeHeight, cos * distance);
        camera.FieldOfView = 30;
    }

    void End(ShowResult outcome)
    {
        if (IsClosing)
            return;
        result = outcome;
        Close();
    }
}
