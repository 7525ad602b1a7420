using System.Collections;
using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Common;
using Quenvar.Lirra.Startup;

namespace Quenvar.Lirra.Match;

// From the first round back to the main menu.
public sealed partial class BattleController
{
    const float BannerDuration = 3, RoundResultDuration = 2;

    IEnumerator FightRound()
    {
        Enter(StateType.BattleRound, GameStates.BattleRound);
        var gameplay = Loop.Gameplay;
        if (online == null)
            gameplay.SetSeed(Random.Shared.Next(), Random.Shared.Next(), Random.Shared.Next());
        else
            yield return online.ShareSeeds();
        gameplay.InitRound();
        var hud = DialogManager.Show<BattleDialog>();
        // Nobody sees it before it knows the round.
        yield return Wait.Until(() => hud.IsActive);
        hud.Init(NameOf(data.MatchmakingData.PlayerData), NameOf(data.MatchmakingData.OpponentData));
        hud.ShowGameMessageRound(data.RoundCount + 1);
        yield return Wait.Seconds(BannerDuration);
        hud.HideGameMessage();
        var round = data.RoundCount;
        gameplay.SendStartRoundSignal();
        yield return Wait.While(() => data.RoundCount == round);
        hud.Close();
        yield return Wait.While(() => gameplay.Master.PlayerBattleState.IsAttacking || gameplay.Slave.PlayerBattleState.IsAttacking);
    }

    IEnumerator ShowRoundResult()
    {
        Enter(StateType.BattleRoundResult, GameStates.BattleRoundResult);
        var dialog = DialogManager.Show<RoundResultDialog>(dialog => dialog.Init(data.LastRoundResult, data.BattleFinished));
        var closeTime = Clock.Time + RoundResultDuration;
        if (data.BattleFinished)
        {
            data.OnBattleFinished();
            yield return Wait.Seconds(dialog.BattleResultDelay);
            dialog.ShowBattleResultIcon();
            if (data.WinnerExecution != null)
            {
                Loop.Sounds.StopPlayingMusic();
                Loop.Sounds.PlayPreExecutionSound();
            }
            yield return Wait.Until(() => data.ResultResponse != null);
        }
        yield return Wait.Until(() => Clock.Time > closeTime);
        dialog.Close();
    }

    IEnumerator ShowResult()
    {
        Enter(StateType.BattleResult, GameStates.BattleResult);
        if (data.ResultResponse is { IsSuccess: false } refusal)
        {
            // What the server thinks of this player is not what the game shows; only a new start sets that right.
            var message = LirraDialogHelper.ShowResponseError(refusal, GameRestart.RestartGame);
            yield return new WaitDialogClosed(message);
            yield break;
        }
        Loop.Sounds.FadeMusicVolume();
        yield return PlayFinale();
        Loop.Sounds.StopPlayingMusic();
        var next = new YieldTrigger();
        var dialog = DialogManager.Show<BattleResultDialog>(dialog => dialog.Init(GetContent()));
        dialog.NextClicked += battleAgain =>
        {
            AutoStartMatchmaking = battleAgain;
            next.Finish();
        };
        yield return next;
    }

    /// <summary>What the winner does before the figures come; the player may have seen it before.</summary>
    IEnumerator PlayFinale()
    {
        if (data.Result.WinState == BattleWinState.Draw)
        {
            online?.SendWinnerEmote("");
            yield break;
        }
        var (winner, finale) = (data.Result.WinState == BattleWinState.Win ? Loop.Mine : Loop.Enemy, new BattleFinale(Loop));
        if (data.WinnerExecution is { } execution)
        {
            yield return Skippable(finale.PlayExecution(winner, execution));
            Loop.Sounds.StopPreExecutionSound();
        }
        var emote = GetWinnerEmote(winner == Loop.Mine);
        if (online != null)
            // The winner chooses, and both see the same.
            yield return online.Meet(winner == Loop.Mine ? emote?.ID : null, chosen => emote = GameData.Current.GetGameDataEmoteById(chosen ?? "") ?? emote);
        online?.SendWinnerEmote(emote?.ID ?? "");
        if (emote != null)
            yield return Skippable(finale.PlayEmote(winner, emote));
    }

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
        string[] emotes = isMine ? [.. CurrentPlayer.Data.Emotes.Where(emote => emote.IsActive).Select(emote => emote.CosmeticID)] : GameData.Current.GameConfig.AIEmotes;
        return emotes.Length == 0 ? null : GameData.Current.GetGameDataEmoteById(emotes[Random.Shared.Next(emotes.Length)]);
    }

    BattleResultContent GetContent()
    {
        var (result, rewards, profile) = (data.Result, data.Rewards, CurrentPlayer.Profile);
        var rank = profile.GetPVPRank();
        return new(result.WinState)
        {
            RoundsWon = result.RoundsWins, RoundsLost = result.RoundsLost, DamageDone = result.DamageDone, DamageAvoided = result.DamageAvoided,
            Rewards = rewards == null ? null : new(rewards.SoftCurrency, rewards.PVPRating),
            Rank = rank == null || rewards == null ? null : new(rank, GameData.Current.PvpRanks.FirstOrDefault(row => row.Rank == rank.Rank + 1), profile.PVPRating, rewards.PVPRating),
            CanFightAgain = rewards != null, CanGetStronger = rewards != null && CurrentPlayer.Data.IsTutorialSetFinished(TutorialSetType.Quest1, GameData.Current),
        };
    }
}
