/*
 * Walks through the campaign's screens by script, as a player would. Prepare sets the progress in
 * the account, and Walk yields one step at a time: press something, wait for what it opens, and
 * mark a station. The order matters, because a press relies on the dialog that the steps before it
 * have opened. CampaignJourney stays in the menus, while ChapterJourney goes on through a whole
 * battle.
 */
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Cinematics;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>From the play modes to the map, a chapter's detail, the energy refill and the episode list.</summary>
sealed class CampaignJourney() : Journey("campaign")
{
    /// <summary>
    /// The map being on top is not enough: it must also have finished its refresh before its nodes
    /// are pressed.
    /// </summary>
    static Step MapAtRest() => Until(() => DialogManager.Instance.GetTopDialog() is ChapterSelectDialog { FinishRefresh: true });

    /// <summary>
    /// Completes 1-01 to 1-04, so the walk can open 1-05 as the next chapter.
    /// </summary>
    public override void Prepare(Account player) => player.CompleteChapters(4);

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("SelectModeButton");
        yield return Opened<SelectModeDialog>();
        yield return Station("select-mode");
        yield return Press("campaignBanner");
        yield return Opened<CutscenesPlayerDialog>();
        yield return Pause(1);
        yield return Station("episode-film");
        // Leaves the film, after which the map is awaited.
        yield return Press(Key.Escape);
        yield return MapAtRest();
        yield return Station("campaign-map");
        yield return Press("chapter 1-05");
        yield return Opened<ChapterDetailDialog>();
        yield return Pause(1);
        yield return Station("chapter-detail");
        yield return Press<ChallengeInfoItem>();
        yield return Opened<CardInfoDialog>();
        yield return Press(Key.Escape);
        yield return Opened<ChapterDetailDialog>();
        // Waits for the player's data and not for a dialog: the inventory is opened once the
        // active preset has sword and shield.
        yield return Until(() => CurrentPlayer.PresetManager.ActivePreset.WeaponType == WeaponType.SwordAndShield);
        yield return Press("editCharacterButton");
        yield return Opened<InventoryDialog>();
        yield return Press(Key.Escape);
        yield return Opened<ChapterDetailDialog>();
        yield return Station("chapter-other-preset");
        yield return Press("storyButton");
        yield return Opened<ChapterStoryDialog>();
        yield return Station("chapter-story");
        yield return Press("closeButton");
        yield return Opened<ChapterDetailDialog>();
        // Picks the button by its currency, since the type alone does not tell which one is meant.
        yield return Press<CurrencyButton>(button => button.Currency == CurrencyID.CampaignEnergy.Value);
        yield return Opened<PurchaseEnergyDialog>();
        yield return Station("energy");
        yield return Press("YesButton");
        // The purchase must have reached the profile before Escape leaves the dialog.
        yield return Until(() => CurrentPlayer.Profile.ExtraEnergy > 0);
        yield return Press(Key.Escape);
        yield return Press("zoomOutButton");
        yield return MapAtRest();
        yield return Station("campaign-whole-map");
        yield return Press("episodeButton");
        yield return Press("infoButton");
        yield return Opened<CampaignInfoDialog>();
        yield return Station("campaign-info");
    }
}

/// <summary>The first chapter from the map, and the way on to the second. The computer plays both sides.</summary>
sealed class ChapterJourney() : BattleJourney("chapter")
{
    /// <summary>
    /// A count of 0 replaces the completed chapters with an empty list, so the walk starts at the
    /// first one.
    /// </summary>
    public override void Prepare(Account player) => player.CompleteChapters(0);

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("StoryModeButton");
        yield return Opened<CutscenesPlayerDialog>();
        yield return Press(Key.Escape);
        // Chooses a node by whether it can be opened, not by name.
        yield return Press<ChapterNodeButton>(node => node.CanOpen);
        yield return Press("PlayButton");
        // Holds until the cinematic is on top and more than 1.5 seconds in; with another dialog on
        // top the pattern simply fails.
        yield return Until(() => DialogManager.Instance.GetTopDialog() is CinematicDialog { Director.Time: > 1.5f });
        yield return Press("showSkipButton");
        yield return Station("cinematic");
        yield return Press("skipButton");
        yield return Opened<StorytellingDialog>();
        yield return Pause(1);
        yield return Station("chapter-opening");
        yield return Press("skipButton");
        yield return RoundBegun();
        // Runs when the step after RoundBegun is asked for, so the battle is there by then. From
        // here the computer plays the player's side as well.
        BattleLoop.Instance.Gameplay.MyController.EnableAI(true, AIDifficulty.Hard.Value, seed: 1);
        yield return CardsPlayed(2);
        yield return Station("chapter");
        yield return Result();
        yield return Station("chapter-result");
        yield return Press("resultNextButton");
        // A lost chapter has no rewards and leads to the map at once.
        yield return Until(() => World.FindButton("NextChapterButton") != null || World.ActiveScene.Name == GameScenes.MainMenu);
        // The wait above ends on either outcome. After a loss the journey stops here, without the
        // stations for rewards and the next chapter.
        if (World.ActiveScene.Name == GameScenes.MainMenu)
            yield break;
        yield return Station("chapter-rewards");
        yield return Press("NextChapterButton");
        yield return Opened<ChapterDetailDialog>();
        yield return Station("chapter-next");
    }
}
