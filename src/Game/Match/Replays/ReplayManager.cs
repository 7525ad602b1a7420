using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>Records matches for the server, and plays recorded ones.</summary>
public sealed class ReplayManager : Singleton<ReplayManager>
{
    ReplayPlayback? playback;
    RoundReplayData[] rounds = [];

    /// <summary>The entry of the match history that is watched.</summary>
    public MatchResult MatchResultData { get; private set; } = new();
    public RoundReplayData RoundReplayData => rounds[CurrentReplayRound];

    /// <summary>From 0.</summary>
    public int CurrentReplayRound { get; private set; }
    public int MaxRound => rounds.Length - 1;
    public bool IsLastRound => CurrentReplayRound >= MaxRound;
    public bool IsReplaying => rounds.Length > 0;
    public bool IsPlayingObserverReplay => IsReplaying && MatchResultData.ReplayType == ReplayType.Observer;
    public bool IsPaused { get; private set; }

    /// <summary>1 is as fast as it was fought.</summary>
    public int Speed { get; private set; } = 1;

    /// <summary>The viewer left the running round for another one.</summary>
    public bool IsAborted { get; private set; }

    /// <summary>The match history opens by itself in the main menu.</summary>
    public bool AutoOpenDialog { get; set; }

    /// <summary>Records a fight and uploads its rounds. Call it before others listen to the end of a round.</summary>
    public ReplayRecorder Record(MainGameplayManager gameplay, MatchmakingData match, ReplayType type, PVPScene scene)
    {
        var recorder = new ReplayRecorder(gameplay, match.PlayerData, match.OpponentData);
        recorder.RoundRecorded += (round, result) =>
            CurrentPlayer.Send(new UploadReplayRequest(match.OpponentId, match.RoomId, round.EarlierRounds.Length, JsonText.Write(round))
            {
                RoundWin = (int)result, ReplayType = type, Scene = scene.ToString(),
                PlayerClanID = match.PlayerData.User.ClanID is { Length: > 0 } clan ? clan : null,
                OpponentClanID = match.OpponentData.User.ClanID is { Length: > 0 } opponentClan ? opponentClan : null,
            }, response => Check.That(response.IsSuccess, $"Replay upload failed: {response.ExceptionMessage}"));
        return recorder;
    }

    /// <summary>Watches a match from its first round.</summary>
    public void StartMatchReplayFlow(MatchReplayData match, MatchResult result)
    {
        var isReproducible = Load(match, result) ? IsReproducible() : null;
        if (isReproducible != true)
        {
            CleanUp();
            var reason = isReproducible == false ? "outdated" : "faulty";
            LirraDialogHelper.ShowMessage($"replay/{reason}/title".Get(), $"replay/{reason}/message".Get());
            return;
        }
        LirraAnalyticsBattle.Instance.LogWatchReplay(match);
        BattleController.Instance.StartFlow(new ReplayFlow(this));
    }

    /// <summary>
    /// False when new game data has changed the rules since, also within one version of the game. Null for a record that no game has made.
    /// </summary>
    bool? IsReproducible()
    {
        try
        {
            return rounds.All(round => ReplayPlayback.IsReproducible(GameData.Current, BattleFlow.Moves, round));
        }
        catch (Exception fault)
        {
            // A watched match was recorded by somebody else's game, which may have sent anything.
            EngineLog.Warning($"The record of a match is faulty: {fault.Message}");
            return null;
        }
    }

    /// <summary>Loads a match. Returns false if it has no rounds that can be played.</summary>
    internal bool Load(MatchReplayData match, MatchResult result)
    {
        try
        {
            rounds = [.. match.Replay.Select(round => Read(round.ReplayData))];
        }
        catch (System.Text.Json.JsonException)
        {
            rounds = [];
        }
        MatchResultData = result;
        CurrentReplayRound = 0;
        AutoOpenDialog = false;
        return IsReplaying && rounds.All(round => round.Players.ContainsKey(result.ReplayOwnerID));
    }

    static RoundReplayData Read(string text)
    {
        var round = JsonText.Read<RoundReplayData>(text);
        if (round?.HasData() != true)
            throw new System.Text.Json.JsonException("A round needs two fighters");
        round.FillNetworkFramesForReplay();
        return round;
    }

    /// <summary>Restores the matchmaking data of the recorded match.</summary>
    internal MatchmakingData GetMatchmakingData()
    {
        var owner = MatchResultData.ReplayOwnerID;
        var fighters = RoundReplayData.Players;
        return new()
        {
            PlayerId = owner, OpponentId = fighters.Keys.First(id => id != owner), RoomId = MatchResultData.RoomID,
            Data = fighters.ToDictionary(fighter => fighter.Key, fighter => fighter.Value.Player),
        };
    }

    internal void InitBattleData(MainGameplayManager gameplay) => playback = new(gameplay, RoundReplayData);

    internal void InitRound()
    {
        IsAborted = false;
        playback!.InitRound(RoundReplayData);
    }

    public void ForwardToNextRound(bool abort) => GoToRound(CurrentReplayRound + 1, abort);
    public void BackwardToPrevRound(bool abort) => GoToRound(CurrentReplayRound - 1, abort);
    public void ResetToFirstRound(bool abort) => GoToRound(0, abort);

    void GoToRound(int round, bool abort)
    {
        if (round < 0 || round > MaxRound)
            return;
        CurrentReplayRound = round;
        if (!abort)
            return;
        SetPause(false);
        IsAborted = true;
        playback!.AbortRound();
    }

    public void TogglePause() => SetPause(!IsPaused);

    public void SetPause(bool isPaused)
    {
        IsPaused = isPaused;
        ApplySpeed();
    }

    public void SetSpeed(int value)
    {
        Speed = value;
        ApplySpeed();
    }

    /// <summary>Applies speed and pause to the clock.</summary>
    internal void ApplySpeed() => BattleController.Instance.World.Clock.Scale = IsPaused ? 0 : Speed;

    public void ExitReplay()
    {
        if (!Check.That(IsReplaying, "This must call in Replay Mode only"))
            return;
        BattleController.Instance.GoToMainMenu();
    }

    public void BackToReplayDialog()
    {
        ExitReplay();
        AutoOpenDialog = true;
    }

    /// <summary>Called at the end of every battle.</summary>
    internal void CleanUp()
    {
        if (!IsReplaying)
            return;
        playback = null;
        rounds = [];
        IsPaused = false;
        IsAborted = false;
        Speed = 1;
    }

    /// <summary>The result of the match for the side that was watched. Rewards and damage are only known of the replay's owner.</summary>
    internal BattleResultContent GetBattleResult(bool isViewSwitched)
    {
        var match = MatchResultData;
        var result = new BattleResultContent(isViewSwitched ? match.WinState.Reverse() : match.WinState)
        {
            RoundsWon = match.CountRounds(!isViewSwitched), RoundsLost = match.CountRounds(isViewSwitched),
            Winner = IsPlayingObserverReplay ? match.WinnerName : null,
        };
        return isViewSwitched ? result : result with
        {
            DamageDone = match.PlayerDamageDone, DamageAvoided = match.PlayerDamageAvoided,
            Rewards = new(match.PlayerSoftCurrencyEarned, match.TrophiesWinPlayer, IsTournament: match.ReplayType == ReplayType.Tournament),
        };
    }
}
