namespace Quenvar.Lirra.Showcase;

/// <summary>From the first picture to the main menu. A known player passes neither terms, title nor character creation.</summary>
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
            foreach (var step in CreateCharacter())
                yield return step;
        }
        yield return Home();
        yield return Station("main-menu");
    }

    static IEnumerable<Step> CreateCharacter()
    {
        yield return Opened<CharacterSelectionDialog>();
        yield return Station("character-choice");
        yield return Press("femaleButton");
        yield return Pause(1.1);
        yield return Station("character-chosen");
        yield return Press("actionButton");
        yield return Press("swordAndShieldToggle");
        yield return Pause(1.7);
        yield return Station("character-creation");
        yield return Press("actionButton");
        yield return Type("inputField", "Edda Pike");
        yield return Station("character-name");
        yield return Press("actionButton");
        yield return Opened<MainMenuDialog>();
    }
}
