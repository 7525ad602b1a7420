/*
 * Defines three stops of a tour, from the terms to the main menu. The first two are on the way
 * only while no player file exists.
 */
namespace Quenvar.Lirra.Showcase;

sealed class TermsStation() : TourStation(10, "terms")
{
    public override bool IsOnTheWay => !PlayerFile.Exists;
    public override IEnumerator Walk() => Find("agreeButton");
}

sealed class TitleStation() : TourStation(20, "title")
{
    public override bool IsOnTheWay => !PlayerFile.Exists;

    public override IEnumerator Walk()
    {
        yield return Press("agreeButton");
        yield return Wait.Until(() => World.Stage != null);
        yield return Find("startGameButton");
    }
}

sealed class MainMenuStation() : TourStation(30, "main-menu")
{
    public override IEnumerator Walk()
    {
        // Without a player file the title still waits for its button.
        if (!PlayerFile.Exists)
            yield return Press("startGameButton");
        yield return Find("avatarTrigger");
    }
}
