using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>From the play modes to the map, a chapter's detail, the energy refill and the episode list.</summary>
sealed class CampaignJourney() : Journey("campaign")
{
    static Step MapAtRest() => Until(() => DialogManager.Instance.GetTopDialog() is ChapterSelectDialog { FinishRefresh: true });

    public override void Prepare(Account player) => player.CompleteChapters(4);

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("SelectModeButton");
        yield return Opened<SelectModeDialog>();
        yield return Station("select-mode");
        yield return Press("campaignBanner");
        yield return MapAtRest();
        yield return Station("campaign-map");
        yield return Press("chapter 1-05");
        yield return Opened<ChapterDetailDialog>();
        yield return Pause(1);
        yield return Station("chapter-detail");
        yield return Press("storyButton");
        yield return Opened<ChapterStoryDialog>();
        yield return Station("chapter-story");
        yield return Press("closeButton");
        yield return Opened<ChapterDetailDialog>();
        yield return Press<CurrencyButton>(button => button.Currency == CurrencyID.CampaignEnergy.Value);
        yield return Opened<PurchaseEnergyDialog>();
        yield return Station("energy");
        yield return Press("YesButton");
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
