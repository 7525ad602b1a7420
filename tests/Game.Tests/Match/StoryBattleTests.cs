using Quenvar.GameState;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class StoryBattleTests
{
    [Fact]
    public void A_chapter_pays_and_is_fought_again_from_its_end()
    {
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").WaitFor("BattleButton");
        var (controller, player, chapter) = (BattleController.Instance, CurrentPlayer.Data, GameData.Current.CampaignChapterDataArray[0]);
        var (energy, gold) = (player.User.GetTotalEnergy(), player.User.SoftCurrency);
        CampaignManager.StartCampaignMatchBattleRequest(chapter.ChapterID, _ => controller.StartCampaignBattleFlow(chapter.ChapterID));
        game.Hurry(() => controller.CurrentStateType == StateType.BattleResult, isWinning: true);
        Assert.Equal((energy - chapter.EnergyRequired, chapter.XpReward), (player.User.GetTotalEnergy(), player.User.XP));
        Assert.True(player.User.SoftCurrency >= gold + chapter.RewardAmount && player.CompletedChapters.Has(chapter.ChapterID));

        game.Press("resultNextButton").Press("playAgainButton");
        gold = player.User.SoftCurrency;
        game.Hurry(() => controller.CurrentStateType == StateType.BattleRound)
            .Hurry(() => controller.CurrentStateType == StateType.BattleResult);
        Assert.Equal((energy - 2 * chapter.EnergyRequired, chapter.XpReward, gold),
            (player.User.GetTotalEnergy(), player.User.XP, player.User.SoftCurrency));
        game.Press("resultNextButton").Opened<CutscenesPlayerDialog>();
        Assert.Equal(GameStates.MainMenu, GameStateManager.Instance.CurrentStateID);
    }

    [Fact]
    public void A_boss_keeps_his_wounds_and_costs_an_attempt()
    {
        using var game = new TestGame();
        // A fresh set at night: no resident's battle comes between.
        game.Server.Clock.Now = game.Server.Clock.Now.Date.AddDays(1).AddHours(1);
        game.Play(Life.InClan, account => new ClanEventScenes(game.Server, account).ClearSets(1, minutesAgo: 90));
        var fight = BossFightManager.Instance;
        LirraDialogHelper.ShowBossFightDialog();
        game.Until(() => fight.CurrentBossArray.Count > 0);
        var (boss, attempts) = (fight.CurrentBossArray.MaxBy(one => one.CurrentHP)!, fight.BattleAttempt);
        var whole = boss.CurrentHP;
        fight.EnterBattle(boss.Id);
        game.Hasten(() => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });
        var gameplay = BattleLoop.Instance.Gameplay;
        Assert.Equal((true, whole), (gameplay.Setup.IsBossFight, (int)gameplay.EnemyController.BattleController.CurrentHP));
        gameplay.MyController.EnableAI(true, AIDifficulty.Impossible.Value, seed: 1);
        game.Hasten(() => BattleController.Instance.CurrentStateType == StateType.BattleResult);
        var dealt = fight.CurrentBattleResult!.DamageDealt;
        Assert.True(dealt > 0);
        Assert.Equal((whole - dealt, attempts - 1), (fight.GetBossDataById(boss.Id)!.CurrentHP, fight.BattleAttempt));
        game.Press("resultNextButton").Opened<BossFightDialog>();
        // Whoever clicks on sees this screen before he can start another fight.
        Assert.Null(game.World.FindButton("battleButton"));
        game.Press("battleButton");
    }

    /// <summary>The opponent of a lesson has no room, and the lesson counts once, however often it is fought.</summary>
    [Fact]
    public void A_lesson_pays_once()
    {
        using var game = new TestGame().SignIn();
        var end = new EndPVPMatchRequest(new() { RoundsWins = 2 }) { IsAI = 1 };
        Assert.False(game.Ask(end).IsSuccess);
        game.Ask(new CreateTutorialSetRequest(TutorialSetType.PvpBattleTutorial.Value));
        Assert.Equal([true, false], new[] { game.Ask(end), game.Ask(end) }.Select(answer => answer.ModelData.DataUpdated));
    }
}
