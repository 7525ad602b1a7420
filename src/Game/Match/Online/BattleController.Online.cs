using System.Collections;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Framework;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Common;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Sound;
using Quenvar.Lirra.Startup;
using Quenvar.Localization;

namespace Quenvar.Lirra.Match;

// What is different when the opponent is a person.
public sealed partial class BattleController
{
    MatchmakingService? search;

    /// <summary>None when the computer is the opponent.</summary>
    OnlineMatch? online;
    MatchmakingData? onlineMatch;

    OnlineMatch Relay => Object.Get<OnlineMatch>() ?? CreateOnlineMatch();

    /// <summary>Finds a person for a ranked match; the computer helps out when nobody comes.</summary>
    public void StartOnlineFlow() => StartFlow(BattleType.PVP, Fight(FindPerson()));

    IEnumerator FindPerson()
    {
        Enter(StateType.Matchmaking, GameStates.BattleMatchmaking);
        var dialog = DialogManager.Show<MatchmakingDialog>(dialog =>
        {
            dialog.Init(PlayerLook, FighterCast.Find("greatWeapon"), ConnectionQuality.None);
            dialog.CancelRequested += CancelMatchMaking;
        });
        dialog.CanCancel = false;
        online = Relay;
        yield return ConnectRelay();
        if (online.IsConnected)
            yield return Search(dialog);
        dialog.CanCancel = CanAbort = false;
        if (search?.Error is { } refusal)
        {
            GoToMainMenu();
            LirraDialogHelper.ShowResponseError(refusal);
            yield break;
        }
        var notice = SoundManager.Instance.Play(SoundIDs.Notify.Path);
        onlineMatch = search?.MatchmakingData;
        if (onlineMatch != null)
            yield return online.Join(onlineMatch, moves.Value);
        if (online.HasOtherRules)
        {
            GoToMainMenu();
            LirraDialogHelper.ShowMessage("battle/matchmaking/error-title".Get(), "battle/matchmaking/other-rules".Get());
            yield break;
        }
        if (!online.IsReady)
            yield return TakeComputer();
        yield return Wait.While(() => SoundManager.Instance.GetSoundTypeIDByPlayID(notice) != null);
    }

    /// <summary>Waits for a person, and no longer than a player likes to when the computer has an equal for him.</summary>
    IEnumerator Search(MatchmakingDialog dialog)
    {
        var config = GameData.Current.GameConfig;
        var patience = Clock.RealTime + float.Lerp(config.AIMatchmakingSuggestTimeMin, config.AIMatchmakingSuggestTimeMax, Random.Shared.NextSingle());
        var hasSubstitute = SinglePlayerManager.Instance.AIMatchmaking.GetSameBracketAIs().Length > 0;
        search = new();
        search.CanAbortChanged += () => dialog.CanCancel = CanAbort = search.CanAbort;
        search.Enqueue("none");
        yield return Wait.Until(() => search.MatchmakingData != null || search.Error != null || (hasSubstitute && search.CanAbort && Clock.RealTime > patience));
        if (search.MatchmakingData != null || search.Error != null)
            yield break;
        var isAnswered = false;
        search.Dequeue(_ => isAnswered = true);
        yield return Wait.Until(() => isAnswered);
    }

    IEnumerator TakeComputer()
    {
        LeaveOnlineMatch();
        Type = BattleType.Singleplayer;
        SinglePlayerManager.Instance.SetAI(SinglePlayerManager.Instance.AIMatchmaking.GetSameBracketAI(true), isPracticeMatch: false, isCancelAllowed: false);
        yield return RegisterMatch();
    }

    OnlineMatch CreateOnlineMatch()
    {
        var match = Object.Add<OnlineMatch>();
        match.OpponentDisconnected += OnOpponentDisconnected;
        match.PlayerDisconnected += () =>
        {
            if (data.BattleFinished)
                return;
            data.Result.PlayerDisconnected = true;
            Interrupt(match.Quality.IsDisconnectFromBadConnection ? "kick-disconnected" : "player-disconnected");
        };
        return match;
    }

    void OnOpponentDisconnected()
    {
        // Before the fight has a place, the search goes on by itself.
        if (online == null || CurrentStateType == StateType.Matchmaking || onlineMatch!.Observer)
            return;
        // Among friends the computer is no substitute.
        if (Type == BattleType.PVP ? data.IsRoundStartRequested : data.BattleFinished)
        {
            online.GoOnAlone();
            return;
        }
        data.Result.OpponentDisconnected = true;
        Interrupt("opponent-disconnected");
    }

    /// <summary>Ends a match that cannot go on, and says why.</summary>
    void Interrupt(string reason)
    {
        var hasBegun = data.IsRoundStartRequested;
        if (hasBegun)
            data.OnBattleFinished();
        GoToMainMenu();
        LirraDialogHelper.ShowMessage("misc/common/disconnected".Get(), $"battle/connection/disconnect/{reason}{(hasBegun ? "" : "-before-battle")}-description".Get());
    }

    void LeaveOnlineMatch()
    {
        search?.Dispose();
        online?.Leave();
        (search, online, onlineMatch) = (null, null, null);
    }
}
