using Quenvar.Lirra.Campaign;

namespace Quenvar.Lirra.Dialogs;

// Opens the campaign's dialogs.
public static partial class LirraDialogHelper
{
    public static ChapterSelectDialog ShowChapterSelectDialog() => DialogManager.Show<ChapterSelectDialog>(dialog => dialog.Init());

    public static PurchaseEnergyDialog ShowPurchaseEnergyDialog() => DialogManager.Show<PurchaseEnergyDialog>();

    public static PurchaseEnergyDialog ShowNotEnoughEnergyDialog(int energyCost, string episodeID, string chapterID)
    {
        LirraAnalyticsCampaign.Instance.LogNotEnoughEnergy(energyCost, episodeID, chapterID);
        return ShowPurchaseEnergyDialog();
    }

    /// <summary>True when the player can pay for a chapter; otherwise a refill is offered.</summary>
    public static bool CheckEnergy(ChapterNodeData chapter)
    {
        if (CurrentPlayer.IsEnoughCurrency(chapter.Data.EnergyRequired, CurrencyID.CampaignEnergy))
            return true;
        ShowNotEnoughEnergyDialog(chapter.Data.EnergyRequired, chapter.EpisodeNode.EpisodeID, chapter.ChapterID);
        return false;
    }
}
