namespace Quenvar.Lirra.Match;

/// <summary>Decides, for as long as a battle against a person runs, what a lost connection on either side means.</summary>
sealed class DisconnectHandler : IDisposable
{
    readonly OnlineMatch online;
    readonly BattleKind kind;
    readonly DateTime begin = BackendService.Instance.ServerDateTime;

    public DisconnectHandler(OnlineMatch online, BattleKind kind)
    {
        this.online = online;
        this.kind = kind;
        online.OpponentDisconnected += OnOpponentDisconnected;
        online.PlayerDisconnected += OnPlayerDisconnected;
    }

    BattleDataManager Data => kind.Data;

    public void Dispose()
    {
        online.OpponentDisconnected -= OnOpponentDisconnected;
        online.PlayerDisconnected -= OnPlayerDisconnected;
    }

    void OnOpponentDisconnected()
    {
        if (Data.BattleFinished || (kind.HasSubstitute && Data.IsRoundStartRequested))
        {
            Data.Result.OpponentReplaced = !Data.BattleFinished;
            online.GoOnAlone();
            return;
        }
        Data.Result.OpponentDisconnected = true;
        Interrupt("opponent-disconnected");
    }

    void OnPlayerDisconnected()
    {
        // The result stands; the finale just does not wait for the other game.
        if (Data.BattleFinished)
        {
            online.GoOnAlone();
            return;
        }
        Data.Result.PlayerDisconnected = true;
        Data.IsForceDisconnected = online.Quality.IsDisconnectFromBadConnection;
        Interrupt(!Data.IsRoundStartRequested ? "player-disconnected"
            : Data.IsForceDisconnected ? "kick-disconnected" : online.WasAwayTooOften ? "away-disconnected" : "player-disconnected");
    }

    /// <summary>Ends a match that cannot go on. One that has begun is reported to the server.</summary>
    void Interrupt(string reason)
    {
        var hasBegun = Data.IsRoundStartRequested;
        if (hasBegun)
            kind.SendEndRequest();
        var controller = BattleController.Instance;
        controller.GoToMainMenu();
        controller.StartRoutine(Explain($"battle/connection/disconnect/{reason}{(hasBegun ? "" : "-before-battle")}-description"));
    }

    /// <summary>Tells the player why the match has ended, and what the server has counted.</summary>
    IEnumerator Explain(string message)
    {
        yield return LoadingOverlay.During(Wait.While(() => Data.IsAwaitingResult));
        // If the match does not count, a mail from the server says why.
        var text = MatchMailAutoOpen.Take(begin) ?? $"{message.Get()} {DescribeRewards()}".Trim();
        var popup = LirraDialogHelper.ShowMessage("misc/common/disconnected".Get(), text);
        popup.DialogID = $"{popup.DialogID}_{message}";
        popup.ExitStatus = DialogExitStatus.Completed;
        popup.BeginVisit(previousDialogID: Data.MatchmakingData.RoomId);
    }

    /// <summary>Empty where nothing is won or lost.</summary>
    string DescribeRewards() => kind.DescribeResult(new(BattleWinState.Lose)).Rewards is not { Score: not 0 } rewards ? ""
        : $"battle/connection/disconnect/{(rewards.IsTournament ? "points" : "rating")}".Format(rewards.Score.ToChange());
}
