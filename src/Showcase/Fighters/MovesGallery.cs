namespace Quenvar.Lirra.Showcase;

/// <summary>
/// A contact sheet with a row for each move, which shows its blows and moments between them. Words: the weapon set, then the first move
/// or several moves to show.
/// </summary>
[GalleryEntry("moves")]
sealed class MovesGallery : Component, IGalleryChoice
{
    const int Rows = 5, Columns = 8;
    const float Width = 2.5f, Height = 2.35f;

    public void Choose(IReadOnlyList<string> words)
    {
        var motion = FighterMotion.Load(ContentFiles.Folder);
        var set = words.ElementAtOrDefault(0) ?? "sword";
        var figure = new FigureBuilder(ContentFiles.PathOf("look")).Build(FighterCast.Find(set), Quality.Low);
        var clips = words.Count > 2 ? motion.Clips(set).Where(clip => words.Contains(clip.Name))
            : motion.Clips(set).SkipWhile(clip => words.Count > 1 && clip.Name != words[1]);
        var stage = new Stage { Background = new(0x5A, 0x5E, 0x74), Light = new() { FogDensity = 0 } };
        foreach (var (row, clip) in clips.Take(Rows).Index())
            foreach (var (column, instant) in Instants(clip, motion.Times(set, clip.Name)).Index())
            {
                var fighter = new FighterModel(figure, motion, set);
                Show(fighter.Animator, clip, motion.Times(set, clip.Name), instant);
                fighter.Model.Place = Matrix4x4.CreateTranslation((column - (Columns - 1) / 2f) * Width - .4f,
                    ((Rows - 1) / 2f - row) * Height, 0);
                stage.Models.Add(fighter.Model);
            }
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(0, 1, 26), new(0, 1.1f, 0), 26.5f);
        World.Stage = stage;
    }

    /// <summary>Plays up to an instant, so that feet and cloth are where a player would see them.</summary>
    static void Show(FighterAnimator animator, Clip clip, MoveTimes? times, float instant)
    {
        const float Step = 1 / 60f;
        animator.Play(clip.Name);
        for (var time = 0f; time < instant; time += Step)
        {
            animator.Travel = MotionCheck.Travelled(time, clip, times);
            animator.Advance(time > 0 ? Step : 0);
        }
        animator.Travel = MotionCheck.Travelled(instant, clip, times);
        animator.Advance(instant - animator.Time);
    }

    static IEnumerable<float> Instants(Clip clip, MoveTimes? times)
    {
        var blows = times?.Hits.Take(Columns / 2).Select(hit => hit / 1000f).ToArray() ?? [];
        var between = Columns - blows.Length;
        return Enumerable.Range(0, between).Select(i => clip.Length * (i + .4f) / between).Concat(blows).Order();
    }
}
