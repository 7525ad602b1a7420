/*
 * Plays the rounds of a battle and what follows the last one. FightRound sets up a round, starts
 * it and ends once data counts it as finished; ShowRoundResult then shows the outcome and, when
 * the battle is decided, waits for the result data. ShowResult relies on that data: it plays the
 * finale, opens the result dialog and goes on to the rewards. The routines share data and Loop,
 * which must have been filled by the introduction.
 */
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Match;

// From the first round back to the main menu.
public sealed partial class BattleController
{
    const float BannerDuration = 3, RoundResultDuration = 2;

    /// <summary>Nothing covers the fighters before one has seen the last blow and what it did.</summary>
    const float LastLook = 1;

    IEnumerator FightRound()
    {
        Enter(StateType.BattleRound, GameStates.BattleRound);
        var gameplay = Loop.Gameplay;
        // Against the computer three local random numbers will do; online the seeds are shared
        // first. Either way they are set before InitRound.
        if (online == null)
            gameplay.SetSeed(Random.Shared.Next(), Random.Shared.Next(), Random.Shared.Next());
        else
            yield return online.ShareSeeds();
        var isLesson = data.IsFirstLesson || TutorialManager.Instance.IsFirstChapterBattleTutorial();
        gameplay.InitRound(isLesson);
        var hud = DialogManager.Show<BattleDialog>();
        // Nobody sees it before it knows the round.
        yield return Wait.Until(() => hud.IsActive);
        hud.Init(NameOf(data.MatchmakingData.PlayerData), NameOf(data.MatchmakingData.OpponentData), showTimer: !isLesson);
        ShowAutoPlay(hud.AutoPlayPanel);
        ShowCompany(hud);
        // Only the opening round of the first lesson goes without a banner. RoundCount holds the
        // finished rounds, so 0 is shown as round 1.
        if (data.RoundCount > 0 || !data.IsFirstLesson)
        {
            hud.ShowGameMessageRound(data.RoundCount + 1);
            yield return Wait.Seconds(BannerDuration);
            hud.HideGameMessage();
        }
        // Remembered before the start signal, so that even a round that ends at once is noticed:
        // with 1 remembered, the wait ends when the count becomes 2.
        var round = data.RoundCount;
        gameplay.SendStartRoundSignal();
        yield return Wait.While(() => data.RoundCount == round);
        hud.Close();
        // A blow that is still under way is played to its end before the last look begins.
        yield return Wait.While(() => gameplay.Master.PlayerBattleState.IsAttacking || gameplay.Slave.PlayerBattleState.IsAttacking);
        yield return Wait.Seconds(LastLook);
    }

    IEnumerator ShowRoundResult()
    {
        Enter(StateType.BattleRoundResult, GameStates.BattleRoundResult);
        var dialog = DialogManager.Show<RoundResultDialog>(dialog =>
        {
            dialog.Init(data.LastRoundResult, data.BattleFinished || data.IsFirstLesson, IsTimeOut);
            if (data.IsFirstLesson && !data.BattleFinished)
                dialog.ShowTutorialWinPanel();
        });
        // Fixed before the waits below, so they count towards the two seconds. Opened at 10, the
        // dialog stays until just after 12; if the result data comes only at 15, it closes then.
        var closeTime = Clock.Time + RoundResultDuration;
        if (data.BattleFinished)
        {
            data.OnBattleFinished();
            if (TutorialManager.Instance.Checkpoint != TutorialCheckpoint.CombatCharacterComplete)
            {
                yield return Wait.Seconds(dialog.BattleResultDelay);
                dialog.ShowBattleResultIcon();
            }
            if (data.WinnerExecution != null)
            {
                Loop.Sounds.StopPlayingMusic();
                Loop.Sounds.PlayPreExecutionSound();
            }
            // ShowResult reads the response and the rewards, so the round result stays open until
            // they are there.
            yield return Wait.Until(() => data.ResultDataReceived);
        }
        yield return Wait.Until(() => Clock.Time > closeTime);
        dialog.Close();
    }

    IEnumerator ShowResult()
    {
        Enter(StateType.BattleResult, GameStates.BattleResult);
        // Only a response that reports failure stops here; without a response the result is shown
        // as usual.
        if (data.ResultResponse is { IsSuccess: false } refusal)
        {
            // What the server thinks of this player is not what the game shows; only a new start sets that right.
            var message = LirraDialogHelper.ShowResponseError(refusal, GameRestart.RestartGame);
            yield return new WaitDialogClosed(message);
            yield break;
        }
        if (TutorialManager.Instance.Checkpoint == TutorialCheckpoint.CombatCharacterComplete)
        {
            Loop.StopAmbience();
            Loop.Mine.Visible = Loop.Enemy.Visible = false;
            yield return PlayFilm(CutsceneIDs.CorvaneOutro);
            yield break;
        }
        Loop.Sounds.FadeMusicVolume();
        if (IsBossFight)
            Loop.Sounds.StopPlayingMusic();
        yield return PlayFinale();
        Loop.Sounds.StopPlayingMusic();
        new BattleFinale(Loop).Pose(data.Result.WinState);
        LirraAnalyticsBattle.Instance.LogBattleEnd(Type, data, Loop.Gameplay.IsSwitchToSingleBattle);
        AskForRating();
        var next = new YieldTrigger();
        var dialog = DialogManager.Show<BattleResultDialog>(dialog => dialog.Init(GetContent()));
        dialog.NextClicked += battleAgain =>
        {
            // Kept beyond this battle: MatchmakingAutoOpen reads it in the main menu and starts
            // the next search.
            AutoStartMatchMaking = battleAgain;
            next.Finish();
        };
        yield return next;
        // The result dialog is still open here; the first reward screen closes it.
        yield return PlayRewardingSequence(dialog);
    }

    /// <summary>A cinematic, to be waited for; one that does not exist takes no time.</summary>
    static IEnumerator PlayFilm(CutsceneIDs film)
    {
        var end = new YieldTrigger();
        CutscenesPlayer.Instance.Play(film, end.Finish);
        yield return end;
    }

    /// <summary>What the winner does before the figures come; the player may have seen it before.</summary>
    IEnumerator PlayFinale()
    {
        if (data.Result.WinState == BattleWinState.Draw)
        {
            online?.SendWinnerEmote("");
            yield break;
        }
        // WinState is seen from this player, so a win makes his own fighter the winner.
        var (winner, finale) = (data.Result.WinState == BattleWinState.Win ? Loop.Mine : Loop.Enemy, new BattleFinale(Loop));
        if (data.WinnerExecution is { } execution)
        {
            yield return Skippable(finale.PlayExecution(winner, execution));
            Loop.Sounds.StopPreExecutionSound();
        }
        var emote = GetWinnerEmote(winner == Loop.Mine);
        // Only the winner's side sends an ID, the other sends null. If nothing comes back, or an
        // ID without an entry, the emote drawn here stays.
        if (online != null)
            // The winner chooses, and both see the same.
            yield return online.Meet(winner == Loop.Mine ? emote?.ID : null, chosen => emote = chosen == null ? emote : GameData.Current.GetGameDataEmoteById(chosen) ?? emote);
        online?.SendWinnerEmote(emote?.ID ?? "");
        if (emote != null)
            yield return Skippable(finale.PlayEmote(winner, emote));
    }

    /// <summary>
    /// Runs a scene as a routine of its own, so that it can be stopped halfway, and returns when it
    /// ends or the player skips it. The dialog is closed here only if it wasn't used.
    /// </summary>
    IEnumerator Skippable(IEnumerator scene)
    {
        var skip = DialogManager.Show<SkipDialog>();
        var playing = StartRoutine(scene);
        yield return Wait.Until(() => skip.Skipped || !playing.IsRunning);
        playing.Stop();
        if (!skip.Skipped)
            skip.Close();
    }

    /// <summary>One of those that the player has chosen, or of the computer's.</summary>
    static GameDataEmote? GetWinnerEmote(bool isMine)
    {
        // For an online opponent this draw from the computer's emotes only stands in until his own
        // choice arrives. An empty list gives null, and PlayFinale then shows no emote.
        string[] emotes = isMine ? [.. CurrentPlayer.Data.Emotes.Where(emote => emote.IsActive).Select(emote => emote.CosmeticID)] : GameData.Current.GameConfig.AIEmotes;
        return emotes.Length == 0 ? null : GameData.Current.GetGameDataEmoteById(emotes[Random.Shared.Next(emotes.Length)]);
    }
}
