/*
 * Signing in is all that Show does; Choose plays the scene and starts a coroutine that advances
 * its director to the requested second.
 */
using Quenvar.Lirra.Cinematics;

namespace Quenvar.Lirra.Showcase;

/// <summary>A cinematic; a number among the entry's words is the second at which it starts.</summary>
abstract class CinematicGallery(CinematicScene scene) : DialogGallery, IGalleryChoice
{
    protected override void Show() => GalleryPlayer.SignIn();

    public void Choose(IReadOnlyList<string> words) =>
        StartRoutine(Seek(CinematicManager.Instance.Play(scene)!.Director, words is [var word] && int.TryParse(word, out var at) ? at : 0));

    static IEnumerator Seek(CinematicDirector director, int seconds)
    {
        yield return Wait.Until(() => director.Time >= 0);
        // Missing, several or non-numeric words give 0, which the wait above has already reached,
        // so nothing is advanced.
        while (director.Time < seconds)
            director.Advance(.1f);
    }
}

[GalleryEntry("cinematic-intro")]
sealed class IntroGallery() : CinematicGallery(CinematicScene.Intro);

[GalleryEntry("cinematic-outro")]
sealed class OutroGallery() : CinematicGallery(CinematicScene.Outro);
