using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Campaign;

public static class CampaignBattleStart
{
    /// <summary>Fights a chapter that <see cref="CampaignManager.StartCampaignMatchBattleRequest"/> has paid for.</summary>
    public static void StartCampaignBattleFlow(this BattleController controller, string chapterID) =>
        controller.StartFlow(new CampaignBattle(chapterID));
}

/// <summary>The battle of a campaign chapter: with challenges, auto-play, and rewards from which it can be played again.</summary>
sealed class CampaignBattle(string chapterID) : BattleKind
{
    public override BattleType Type => BattleType.Campaign;
    public override bool IsTutorialRound => TutorialManager.Instance.IsFirstChapterBattleTutorial();

    static CampaignManager Campaign => CurrentPlayer.CampaignManager;
    ChapterNodeData Chapter => field ??= Campaign.GetChapterNodeByID(chapterID)!;

    public override IEnumerator FindOpponent()
    {
        Campaign.SetSelectedChapter(chapterID);
        var opponent = SinglePlayerManager.CreateAI(GameData.Current.GetAIEquipmentData(Chapter.Data.AINumber));
        Opponent = new ComputerOpponent(opponent with { IsCampaignAI = true });
        yield break;
    }

    public override PVPScene? ChooseScene(MatchmakingData match) => Chapter.Data.Scene ?? Chapter.EpisodeNode.Data.Scene;
    public override BattleSetup Configure(BattleSetup setup) => setup with { IsPVE = true };

    /// <summary>The campaign shows no ranks.</summary>
    public override IEnumerator Introduce(IntroducedFighter mine, IntroducedFighter enemy)
    {
        yield return base.Introduce(mine with { Rank = null }, enemy with { Rank = null });
        Loop.Enemy.Effects.ShowSmoke();
    }

    public override void InitHud(BattleDialog hud)
    {
        var (panel, autoPlay) = (hud.AutoPlayPanel, Campaign.AutoPlay);
        panel.Show(autoPlay.UpdateAutoPlayStatus(Loop.Gameplay), autoPlay.IsAutoPlayOn);
        panel.Toggled += () => panel.Show(AutoPlayStatus.Usable, autoPlay.ToggleAutoPlay());
    }

    public override void SendEndRequest()
    {
        var weapon = CurrentPlayer.PresetManager.ActivePreset.WeaponType;
        Data.Send(new EndCampaignMatchRequest(chapterID, Chapter.EpisodeNode.EpisodeID, weapon, Data.Result), reply =>
        {
            Data.Rewards = reply;
            Equip(reply.UnlockBackground);
        });
    }

    /// <summary>The chapter's challenges, with a mark for each that was ever met.</summary>
    public override BattleResultContent DescribeResult(BattleResultContent content)
    {
        var completed = CurrentPlayer.Data.CompletedChapters.Find(chapterID);
        return content with
        {
            Challenges =
            [
                .. from id in Chapter.Data.ChallengeIDs
                   let challenge = GameData.Current.GetCampaignChallengeDataByID(id)
                   where challenge != null
                   select new ChallengeInfo(challenge.Description.Get(), completed?.Challenges.Contains(id) == true),
            ],
        };
    }

    public override IEnumerator ShowRewards()
    {
        yield return base.ShowRewards();
        // Back to the map, unless a button of the reward dialog says otherwise.
        Campaign.IsAutoOpenDialog = true;
        if (Data.Rewards is { } rewards && (rewards.RewardObjects.Count > 0 || rewards.GetCurrencyRewardsDict().Count > 0))
            yield return ShowAfterResult<RewardDialog>(dialog =>
            {
                dialog.Init(rewards);
                dialog.SetShowCampaignReward();
            });
        if (Campaign.IsPlayCurrentChapterAgain)
            yield return PlayAgain();
    }

    /// <summary>Goes straight into the same chapter, if the player can pay for it.</summary>
    IEnumerator PlayAgain()
    {
        Campaign.IsPlayCurrentChapterAgain = false;
        CampaignManager.StartCampaignMatchBattleRequest(chapterID, isPaid =>
        {
            if (isPaid)
                Controller.ContinueWith(new CampaignBattle(chapterID));
            else
                Controller.GoToMainMenu();
        });
        // Never completes: either reply ends this battle.
        yield return LoadingOverlay.During(Wait.While(static () => true));
    }

    public override void OnGoingHome()
    {
        if (!Campaign.IsAutoOpenNextChapterDialog)
            Campaign.SetSelectedChapter("");
    }
}
