using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Match;

/// <summary>The books of one battle: who fights, how each round went, and what the end brought.</summary>
public sealed class BattleDataManager(BattleType type, MatchmakingData match)
{
    readonly List<BattleRoundResult> rounds = [], opponentRounds = [];

    public MatchmakingData MatchmakingData => match;
    public BattleResult Result { get; } = new();
    public bool IsRoundStartRequested { get; private set; }

    /// <summary>The answer to the battle's end, good or bad.</summary>
    public Response? ResultResponse { get; private set; }

    /// <summary>Only in the ladder; among friends nothing is won or lost.</summary>
    public BattleRewards? Rewards => ResultResponse is Response<EndPVPMatchData> { IsSuccess: true } response && IsRanked ? response.ModelData.Rewards : null;
    bool IsRanked => type is BattleType.PVP or BattleType.Singleplayer;

    public int RoundCount => rounds.Count;
    public BattleRoundResult LastRoundResult => rounds[^1];

    /// <summary>A draw counts for both sides, so that there are three rounds at most.</summary>
    public bool BattleFinished => Result.RoundsWins + Result.RoundsDraw >= 2 || Result.RoundsLost + Result.RoundsDraw >= 2;

    /// <summary>The last blow of a clear victory: its card names the execution.</summary>
    public GameDataExecution? WinnerExecution => rounds.Count != 2 || Result.WinState == BattleWinState.Draw ? null
        : (Result.WinState == BattleWinState.Win ? rounds : opponentRounds)[^1].FinalHitCardId is { } id && GameData.Current.GetGameDataCardById(id) is { WeaponType: { } weapon } card
        ? GameData.Current.GetGameDataExecutionByWeaponType(weapon, card.Rarity) : null;

    /// <summary>The arena of the lower of both ranks.</summary>
    public BattleScene GetScene()
    {
        var lower = match.Data.Values.Select(fighter => fighter.User.GetPVPRank()).OfType<PVPRank>().MinBy(rank => rank.Rank);
        var scenes = GameData.Current.BattleScenes;
        return scenes.FirstOrDefault(scene => scene.Scene == lower?.Scene) ?? scenes[Random.Shared.Next(scenes.Length)];
    }

    /// <summary>Tells the server that the fighters meet.</summary>
    public void SendStartRoundRequest()
    {
        if (IsRoundStartRequested)
            return;
        IsRoundStartRequested = true;
        CurrentPlayer.Send(new StartRoundRequest(match.RoomId));
    }

    public void OnRoundFinished(BattleRoundResult round, BattleRoundResult opponentRound)
    {
        rounds.Add(round);
        opponentRounds.Add(opponentRound);
        if (round.RoundDraw)
            Result.RoundsDraw++;
        else if (round.RoundWon)
            Result.RoundsWins++;
        else
            Result.RoundsLost++;
        Result.RoundResults.Add(round.RoundDraw ? BattleWinState.Draw : round.RoundWon ? BattleWinState.Win : BattleWinState.Lose);
        Result.DamageHighest = Math.Max(Result.DamageHighest, round.DamageHighest);
        Result.DamageDone += round.DamageDone;
        Result.DamageAvoided += round.DamageAvoided;
        Result.SuccessDodge += round.SuccessDodge;
        Result.SuccessParry += round.SuccessParry;
        Result.LongestConsecutiveHit = Math.Max(Result.LongestConsecutiveHit, round.LongestConsecutiveHit);
        Result.HPRemaining.Add((float)round.RemainingHP / round.MaxHP);
        Result.RoundsFlawless.Add(round.FlawlessVictory ? 1 : 0);
        Result.RoundsTime.Add(round.RoundTime);
        if (!string.IsNullOrEmpty(round.FinalHitCardId))
            Result.FinalHitCards.Add(round.FinalHitCardId);
        foreach (var (card, uses) in round.UsedCards)
            Result.UsedCards[card] = Result.UsedCards.GetValueOrDefault(card) + uses;
    }

    /// <summary>Reports the battle; the player is up to date as soon as <see cref="ResultResponse"/> is there.</summary>
    public void OnBattleFinished()
    {
        if (type == BattleType.FriendlyPVP)
        {
            CurrentPlayer.Send(new EndFriendlyMatchRequest(match.OpponentId, (int)Result.WinState), response => ResultResponse = response);
            return;
        }
        Check.That(IsRanked || type == BattleType.CustomMatch, $"Battle type not supported: {type}");
        var opponent = match.OpponentData.AIBattleData;
        CurrentPlayer.Send(new EndPVPMatchRequest(Result)
        {
            IsAI = opponent == null ? 0 : 1, IsCustomMatch = type == BattleType.CustomMatch ? 1 : 0,
            AIPVPRating = opponent?.PVPRating,
            IsPractice = opponent == null ? null : SinglePlayerManager.Instance.IsPracticeMatch ? 1 : 0,
            RoomID = SinglePlayerManager.Instance.IsTutorialAI ? null : match.RoomId,
        }, response => ResultResponse = response);
    }
}
