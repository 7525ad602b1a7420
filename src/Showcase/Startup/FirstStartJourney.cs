/*
 * Walks from the first start to the main menu. Without a player file it passes the terms, the
 * title and the creation of a character; with one it skips these and joins the tutorial at once.
 * Both ways then follow the tutorial until its WeaponChange set is finished.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>From the first picture along the guided road to the main menu. A known player goes on where he was.</summary>
sealed class FirstStartJourney() : TutorialJourney("first-start", null)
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
            // Concat is lazy, so the steps of CreateCharacter begin only after the selection
            // dialog has come to the top.
            foreach (var step in Follow(() => PlayedScreen.TopDialog is CharacterSelectionDialog).Concat(CreateCharacter()))
                yield return step;
        }
        foreach (var step in FollowUntilFinished(TutorialSetType.WeaponChange))
            yield return step;
        yield return Station("main-menu");
    }

    /// <summary>
    /// The same "actionButton" confirms the character, the weapon and the name in turn, so the
    /// order of the steps decides what each press means.
    /// </summary>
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
    }
}
