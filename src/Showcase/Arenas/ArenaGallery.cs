/*
 * Builds one arena, places two idle fighters in it and hands its stage to the world. Choose sets
 * up everything and must run before the first frame, because the frame loop advances the fight it
 * creates.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>An arena with two fighters in guard, in the widest view of a fight. Words: its name.</summary>
[GalleryEntry("arena")]
sealed class ArenaGallery : Component, IGalleryChoice
{
    FightStage fight = null!;
    FighterModel[] fighters = [];

    public void Choose(IReadOnlyList<string> words)
    {
        var studio = FighterStudio.Instance;
        // The words are joined by spaces, so a name of several words works; with none, the first
        // arena is taken.
        fight = new(studio.Arenas.Build(words.Count == 0 ? studio.Arenas.Names.First() : string.Join(' ', words), studio.Quality),
            studio.Effects, World.Quality);
        fighters = [studio.Fighter("sword", studio.Quality), studio.Fighter("swordAndShield", studio.Quality)];
        for (var i = 0; i < fighters.Length; i++)
        {
            // Puts the fighters at -1.3 and 1.3, with the second turned to face the first.
            fighters[i].Place(i * 2.6f - 1.3f, looksLeft: i == 1);
            fighters[i].Animator.Play("Idle");
            fight.Add(fighters[i]);
        }
        var stage = World.Stage = fight.Stage;
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(0, 1.35f, 7.4f), new(0, 1.55f, 0), 40);
    }

    protected override void OnFrame()
    {
        foreach (var fighter in fighters)
            fighter.Animator.Update(Clock.Delta);
        fight.Advance(Clock.Delta);
    }
}
