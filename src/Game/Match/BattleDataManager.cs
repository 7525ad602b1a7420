using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Match;

/// <summary>The data of one battle: the fighters, the arena, the rounds so far, and the server's reply to the end request.</summary>
public sealed class BattleDataManager(MatchmakingData match, BattleScene scene)
{
    readonly List<BattleRoundResult> rounds = [], opponentRounds = [];
    BattleScore? score;

    public MatchmakingData MatchmakingData => match;
    public BattleScene Scene => scene;
    public BattleResult Result { get; } = new();
    public bool IsRoundStartRequested { get; private set; }

    /// <summary>The end request is sent and not answered yet.</summary>
    public bool IsAwaitingResult { get; private set; }

    /// <summary>The reply to an end request that failed.</summary>
    public Response? Refusal { get; private set; }

    /// <summary>Set by the kind of battle from the reply to its end request; null where nothing is won.</summary>
    public BattleRewards? Rewards { get; set; }

    /// <summary>The player's XP and rank before the reply to the end request changed them.</summary>
    public long XpBeforeBattle { get; private set; } = CurrentPlayer.Profile.XP;
    public PVPRank? RankBeforeBattle { get; private set; }

    /// <summary>The player was disconnected because the connection was too weak for too long.</summary>
    public bool IsForceDisconnected { get; set; }

    public int RoundCount => rounds.Count;
    public BattleRoundResult LastRoundResult => rounds[^1];
    public bool BattleFinished => score is { IsFinished: true };

    /// <summary>After a victory in two rounds, the execution that belongs to the card of the last hit.</summary>
    public GameDataExecution? WinnerExecution => rounds.Count != 2 || Result.WinState == BattleWinState.Draw ? null
        : FindExecution((Result.WinState == BattleWinState.Win ? rounds : opponentRounds)[^1].FinalHitCardId);

    /// <param name="cardID">Of the last hit; null when no card ended the round.</param>
    public static GameDataExecution? FindExecution(string? cardID) =>
        cardID != null && GameData.Current.GetGameDataCardById(cardID) is { WeaponType: { } weapon } card
            ? GameData.Current.GetGameDataExecutionByWeaponType(weapon, card.Rarity) : null;

    /// <summary>Counts the rounds of a fight from now on.</summary>
    public void Follow(MainGameplayManager gameplay)
    {
        score = gameplay.Score;
        gameplay.RoundEnded += OnRoundFinished;
    }

    /// <summary>Tells the server once that both games are ready to fight.</summary>
    public void SendStartRoundRequest()
    {
        if (IsRoundStartRequested)
            return;
        IsRoundStartRequested = true;
        CurrentPlayer.Send(new StartRoundRequest(match.RoomId));
    }

    /// <summary>Sends the battle's end request. The result screen waits for the reply, and a refusal restarts the game.</summary>
    public void Send<T>(GameRequest<T> request, Action<T>? succeeded = null) where T : class
    {
        XpBeforeBattle = CurrentPlayer.Profile.XP;
        RankBeforeBattle = CurrentPlayer.Profile.GetPVPRank();
        IsAwaitingResult = true;
        CurrentPlayer.Send(request, response =>
        {
            IsAwaitingResult = false;
            if (response.IsSuccess)
                succeeded?.Invoke(response.ModelData);
            else
                Refusal = response;
        });
    }

    public void OnRoundFinished(BattleRoundResult round, BattleRoundResult opponentRound)
    {
        rounds.Add(round);
        opponentRounds.Add(opponentRound);
        round.AddTo(Result);
    }
}
