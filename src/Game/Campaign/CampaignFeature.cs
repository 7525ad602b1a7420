using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Campaign;

/// <summary>The locations of the campaign, and the report of a battle that is given up by closing the game.</summary>
sealed class CampaignFeature : GameFeature<CampaignFeature>
{
    protected override void OnSignedIn()
    {
        AddLocation(GameLocation.CampaignSelect, _ => LirraDialogHelper.ShowChapterSelectDialog());
        AddLocation(GameLocation.PurchaseEnergy, _ => LirraDialogHelper.ShowPurchaseEnergyDialog());
    }

    protected override void OnAppQuit()
    {
        // Analytics still count an aborted battle as running, although the player has left it.
        if (BattleController.HasInstance && BattleController.Instance.Type == BattleType.Campaign)
            LirraAnalyticsCampaign.Instance.LogCampaignBattleEnded(CampaignResult.GaveUp, null);
    }
}

/// <summary>Returns to the map after a chapter.</summary>
sealed class CampaignAutoOpen() : AutoOpen(order: 110)
{
    public override bool TryOpen()
    {
        var campaign = CurrentPlayer.CampaignManager;
        if (!campaign.IsAutoOpenDialog)
            return false;
        campaign.OpenChapterSelectDialog();
        campaign.ReturnTo(ChapterDestination.MainMenu);
        return true;
    }
}

/// <summary>Opens the campaign map.</summary>
public sealed class StoryModeButton : MenuButton
{
    protected override void OnClicked()
    {
        var campaign = CurrentPlayer.CampaignManager;
        var required = campaign.EpisodeNodes[0].Data.LevelRequired;
        if (CurrentPlayer.Profile.Level < required)
            LirraDialogHelper.ShowMessage("mainmenu/dialog/select-mode-lock-header".Get(),
                "mainmenu/dialog/select-mode-lock-message".Format(required));
        else if (PresetDialogHelper.SaveValidBattlePreset())
            campaign.OpenChapterSelectDialog();
    }
}

/// <summary>Opens the choice of play modes. Its badge counts boss fight rewards, since the menu may show the tournament.</summary>
public sealed class SelectModeButton : MenuButton
{
    static BossFightManager Bosses => BossFightManager.Instance;

    public override int GetNotificationCount() => Bosses.ClaimableRewardAmount;

    protected override void OnWake()
    {
        base.OnWake();
        Follow(Refresh, Bosses.PhaseChanged, Bosses.CurrentEventUpdated);
        Follow(() => Bosses.RequestEventInfo(), Bosses.PhaseChanged);
    }

    protected override void OnStart()
    {
        Bosses.RequestEventInfo();
        foreach (var mode in ModeSelect.Members!)
            RemoteSpriteService.Instance.Fetch(mode.PictureURL);
    }

    protected override void OnClicked()
    {
        if (PresetDialogHelper.SaveValidBattlePreset())
            DialogManager.Show<SelectModeDialog>();
    }
}
