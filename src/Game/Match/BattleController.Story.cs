using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

// Fights with a known opponent: of a chapter of the story, or of a whole clan.
public sealed partial class BattleController
{
    readonly AutoPlayController autoPlay = new();

    /// <summary>Fights the opponent of a chapter. <see cref="Campaign.CampaignManager.StartCampaignMatchBattleRequest"/> comes before.</summary>
    public void StartCampaignBattleFlow(string chapterID)
    {
        CurrentPlayer.CampaignManager.SetSelectedChapter(chapterID);
        var opponent = GameData.Current.GetAIEquipmentData(GameData.Current.GetCampaignChapterDataByID(chapterID)!.AINumber);
        SinglePlayerManager.Instance.SetAI(opponent, isPracticeMatch: false, isCancelAllowed: false, isCampaignAI: true);
        StartFlow(BattleType.Campaign, Fight(null));
    }

    /// <summary>Fights the boss that the player has chosen; <see cref="BossFights.BossFightManager.EnterBattle"/> leads here.</summary>
    public void StartBossFightFlow()
    {
        SinglePlayerManager.Instance.SetBossAI(CurrentPlayer.BossFightManager.CurrentBoss?.AIData);
        StartFlow(BattleType.BossFight, Fight(null));
    }

    int? BossHP => IsBossFight ? CurrentPlayer.BossFightManager.CurrentBoss?.CurrentHP : null;

    /// <summary>Neither the boss nor the player fell.</summary>
    bool IsTimeOut => IsBossFight && !Loop.Mine.Player.BattleController.IsDead && !Loop.Enemy.Player.BattleController.IsDead;

    BossFightOutcome GetBossFightOutcome()
    {
        var fight = CurrentPlayer.BossFightManager;
        var result = fight.CurrentBattleResult ?? new();
        var name = GameData.Current.GetAIEquipmentData(result.AiNumber)?.Name.Get() ?? "";
        return new(name, result.DamageDealt, result.RemainingHP, fight.BattleAttempt, fight.CurrentEventData?.MaxBattleAttempt ?? 0)
        {
            ClanScore = fight.ClanScore, IsTimeOut = IsTimeOut, IsTooLate = result.IsTooLate(),
        };
    }

    void ShowAutoPlay(AutoPlayPanel panel)
    {
        panel.Show(autoPlay.UpdateAutoPlayStatus(Loop.Gameplay, Type == BattleType.Campaign), autoPlay.IsAutoPlayOn);
        panel.Toggled += () => panel.Show(AutoPlayStatus.Usable, autoPlay.ToggleAutoPlay());
    }
}
