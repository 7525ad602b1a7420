namespace Quenvar.Lirra.Showcase;

/// <summary>From the first picture to the main menu. A known player passes neither terms nor title.</summary>
sealed class FirstStartJourney() : Journey("first-start", null)
{
    protected override IEnumerable<Step> Walk()
    {
        if (!PlayerFile.Exists)
        {
            yield return Find("agreeButton");
            yield return Station("terms");
            yield return Press("agreeButton");
            yield return Until(() => World.Stage != null);
            yield return Find("startGameButton");
            yield return Station("title");
            yield return Press("startGameButton");
        }
        yield return Home();
        yield return Station("main-menu");
    }
}
