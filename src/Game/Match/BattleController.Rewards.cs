using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Quests;
using Quenvar.Lirra.Ranks;
using Quenvar.Lirra.SettingsManagement;

namespace Quenvar.Lirra.Match;

// What a battle has brought, and how the player hears of it.
public sealed partial class BattleController
{
    BattleResultContent GetContent()
    {
        var (result, rewards) = (data.Result, data.Rewards);
        var isLadder = IsPVP && rewards != null;
        return new(result.WinState)
        {
            RoundsWon = result.RoundsWins, RoundsLost = result.RoundsLost, DamageDone = result.DamageDone, DamageAvoided = result.DamageAvoided,
            Rewards = isLadder ? new(rewards!.SoftCurrency, rewards.PVPRating)
                : Type == BattleType.TournamentPVP && rewards != null ? new(rewards.SoftCurrency, rewards.PointsEarned, IsTournament: true) : null,
            Rank = isLadder && data.RankBeforeBattle is { } rank ? new(rank, GameData.Current.GetPVPRankByValue(rank.Rank + 1), CurrentPlayer.Profile.PVPRating, rewards!.PVPRating) : null,
            Boss = IsBossFight ? GetBossFightOutcome() : null,
            Challenges = Type == BattleType.Campaign ? GetChallenges() : [],
            CanFightAgain = isLadder, CanGetStronger = isLadder && CurrentPlayer.Data.IsTutorialSetFinished(TutorialSetType.Quest1, GameData.Current),
        };
    }

    /// <summary>Somebody who has come this far may like the game; he is asked once, when he is home.</summary>
    void AskForRating()
    {
        var settings = SettingsManager.Instance;
        if (IsPVP && data.RankBeforeBattle?.Rank == GameData.Current.GameConfigLive.RateUsPopupRank
            && settings.RateUsState == RateUsPopupState.None)
            settings.RateUsState = RateUsPopupState.AutoShow;
    }

    /// <summary>Those of the chapter, with a mark for each that was ever met.</summary>
    static ChallengeInfo[] GetChallenges() => CurrentPlayer.CampaignManager.GetSelectedChapter() is not { } chapter ? [] :
    [
        .. from id in chapter.Data.ChallengeIDs
           let challenge = GameData.Current.GetCampaignChallengeDataByID(id)
           where challenge != null
           select new ChallengeInfo(challenge.Description.Get(), CurrentPlayer.Data.CompletedChapters.Find(chapter.ChapterID)?.Challenges.Contains(id) == true),
    ];

    /// <summary>What the battle has made of the player, one thing after the other. Where nothing changed nothing shows.</summary>
    IEnumerator PlayRewardingSequence(BattleResultDialog result)
    {
        var (xpBefore, before, profile) = (data.XpBeforeBattle, data.RankBeforeBattle, CurrentPlayer.Profile);
        var canLevelUp = GameData.Current.GetPlayerLevelByXP(xpBefore)?.PlayerLevel < GameData.Current.MaxPlayerLevel;
        if (profile.XP > xpBefore && canLevelUp)
            yield return Show<QuestClaimXPRewardDialog>(result, dialog => dialog.Init(profile.XP - xpBefore));
        if (before != null && profile.GetPVPRank() is { } after && after.Rank != before.Rank)
            yield return Show<RankProgressDialog>(result, dialog => dialog.Init(before, after));
        if (Type == BattleType.Campaign)
            yield return ShowCampaignReward(result);
    }

    /// <summary>The first screen takes the place of the result.</summary>
    static WaitDialogClosed Show<T>(BattleResultDialog result, Action<T> prepare) where T : LirraDialog
    {
        if (result is { IsAlive: true, IsClosing: false })
        {
            result.Close();
            Loop.StopAmbience();
        }
        return new(DialogManager.Show(prepare));
    }

    IEnumerator ShowCampaignReward(BattleResultDialog result)
    {
        var campaign = CurrentPlayer.CampaignManager;
        // Back to the map, unless the player has another wish.
        campaign.IsAutoOpenDialog = true;
        if (data.Rewards is { } rewards && (rewards.RewardObjects.Count > 0 || rewards.GetCurrencyRewardsDict().Count > 0))
            yield return Show<RewardDialog>(result, dialog =>
            {
                dialog.Init(rewards);
                dialog.SetShowCampaignReward();
            });
        if (campaign.IsPlayCurrentChapterAgain)
            yield return PlayChapterAgain(campaign);
        if (!campaign.IsAutoOpenNextChapterDialog)
            campaign.SetSelectedChapter("");
    }

    /// <summary>From the end of a battle right into the next one, if the player can pay for it.</summary>
    IEnumerator PlayChapterAgain(CampaignManager campaign)
    {
        campaign.IsPlayCurrentChapterAgain = false;
        var chapter = campaign.GetSelectedChapter()!.ChapterID;
        LoadingOverlay.ShowLoading();
        CampaignManager.StartCampaignMatchBattleRequest(chapter, isPaid =>
        {
            LoadingOverlay.LoadingFinish();
            if (!isPaid)
            {
                GoToMainMenu();
                return;
            }
            CleanUp(isInMenu: false);
            StartCampaignBattleFlow(chapter);
        });
        // Whatever the answer, it ends this battle.
        yield return Wait.While(static () => true);
    }
}
