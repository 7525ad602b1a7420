namespace Quenvar.Lirra.Showcase;

/// <summary>One clip at full speed, over and over. Words: its name, weapon set.</summary>
[GalleryEntry("clip")]
sealed class ClipGallery : Component, IGalleryChoice
{
    const float Pause = .5f;

    FighterModel fighter = null!;
    Clip clip = null!;
    MoveTimes? times;

    public void Choose(IReadOnlyList<string> words)
    {
        var motion = FighterMotion.Load(ContentFiles.Folder);
        var set = words.ElementAtOrDefault(1) ?? "sword";
        clip = motion.Find(set, words.ElementAtOrDefault(0) ?? "HeavyStrike")
            ?? throw new ArgumentException($"{set} has no clip {words[0]}.");
        times = motion.Times(set, clip.Name);
        fighter = new(new FigureBuilder(ContentFiles.PathOf("look")).Build(FighterCast.Find(set), Quality.Low), motion, set);
        fighter.Animator.Play(clip.Name);
        var stage = new Stage { Background = new(0x3E, 0x3A, 0x54), HasVignette = true };
        stage.Models.Add(fighter.Model);
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(.6f, 1, 6.4f), new(.6f, 1.05f, 0), 32);
        World.Stage = stage;
    }

    protected override void OnFrame()
    {
        var animator = fighter.Animator;
        if (clip.LoopsFrom is null && animator.Time > clip.Length + Pause)
        {
            animator.Place(0);
            animator.Play(clip.Name);
        }
        var time = clip.LoopsFrom is null ? Math.Min(animator.Time, clip.Length) : animator.Time;
        animator.Travel = MotionCheck.Travelled(time, clip, times);
        animator.Update(Clock.Delta);
    }
}
