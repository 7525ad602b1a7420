using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Match;

/// <summary>The books of one battle: who fights, how each round went, and what the end brought.</summary>
public sealed class BattleDataManager(BattleType type, MatchmakingData match)
{
    readonly List<BattleRoundResult> rounds = [], opponentRounds = [];

    public MatchmakingData MatchmakingData => match;

    /// <summary>The first fight of all. It stays one when its lessons are over.</summary>
    public bool IsFirstLesson { get; } = TutorialManager.Instance.IsInitialBattleTutorial();
    public BattleResult Result { get; } = new();
    public bool IsRoundStartRequested { get; private set; }

    /// <summary>The answer to the battle's end, good or bad.</summary>
    public Response? ResultResponse { get; private set; }

    /// <summary>The battle is reported, or needs no report; the player is up to date.</summary>
    public bool ResultDataReceived { get; private set; }

    /// <summary>What the player was when the battle ended: it may have made more of him.</summary>
    public long XpBeforeBattle { get; private set; }
    public PVPRank? RankBeforeBattle { get; private set; }

    /// <summary>The player had to leave because his line was too bad for too long.</summary>
    public bool IsForceDisconnected { get; set; }

    /// <summary>Only in a tournament.</summary>
    public TournamentScoringController? Scoring { get; set; }

    /// <summary>Among friends nothing is won or lost.</summary>
    public BattleRewards? Rewards => ResultResponse switch
    {
        Response<EndPVPMatchData> { IsSuccess: true } ranked when IsRanked => ranked.ModelData.Rewards,
        Response<EndCampaignMatchData> { IsSuccess: true } story => story.ModelData,
        Response<EndTournamentMatchData> { IsSuccess: true } tournament => tournament.ModelData.Rewards,
        _ => null,
    };
    bool IsRanked => type is BattleType.PVP or BattleType.Singleplayer;

    public int RoundCount => rounds.Count;
    public BattleRoundResult LastRoundResult => rounds[^1];

    /// <summary>A draw counts for both sides, so that there are three rounds at most. With a boss there is only one.</summary>
    public bool BattleFinished => type == BattleType.BossFight ? RoundCount > 0 : Result.RoundsWins + Result.RoundsDraw >= 2 || Result.RoundsLost + Result.RoundsDraw >= 2;

    /// <summary>The last blow of a clear victory: its card names the execution.</summary>
    public GameDataExecution? WinnerExecution => rounds.Count != 2 || Result.WinState == BattleWinState.Draw ? null
        : FindExecution((Result.WinState == BattleWinState.Win ? rounds : opponentRounds)[^1].FinalHitCardId);

    /// <param name="cardID">Of the last blow; none when nobody fell by a card.</param>
    public static GameDataExecution? FindExecution(string? cardID) =>
        cardID != null && GameData.Current.GetGameDataCardById(cardID) is { WeaponType: { } weapon } card ? GameData.Current.GetGameDataExecutionByWeaponType(weapon, card.Rarity) : null;

    /// <summary>Where the story, the tournament or the host is, else the arena of the lower of both ranks. Both fighters find the same.</summary>
    public BattleScene GetScene()
    {
        var chapter = type == BattleType.Campaign ? CurrentPlayer.CampaignManager.GetSelectedChapter() : null;
        var place = chapter != null ? chapter.Data.Scene ?? chapter.EpisodeNode.Data.Scene
            : match.TournamentId != "" ? GameData.Current.TournamentDataLiveOps.FirstOrDefault(tournament => tournament.TournamentID == match.TournamentId)?.Scene
            : type == BattleType.CustomMatch ? LobbyRoom.GetHost(match.Data.Values)?.User.GetPVPRank()?.Scene
            : match.Data.Values.Select(fighter => fighter.User.GetPVPRank()).OfType<PVPRank>().MinBy(rank => rank.Rank)?.Scene;
        var scenes = GameData.Current.BattleScenes;
        return scenes.FirstOrDefault(scene => scene.Scene == place) ?? scenes[(uint)StateTrail.GetStableHash(match.RoomId) % scenes.Length];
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

    /// <summary>Reports the battle; the player is up to date as soon as <see cref="ResultDataReceived"/>.</summary>
    public void OnBattleFinished()
    {
        (XpBeforeBattle, RankBeforeBattle) = (CurrentPlayer.Profile.XP, CurrentPlayer.Profile.GetPVPRank());
        if (IsFirstLesson)
            ResultDataReceived = true;
        else if (type == BattleType.Campaign && CurrentPlayer.CampaignManager.GetSelectedChapter() is { } chapter)
            Send(new EndCampaignMatchRequest(chapter.ChapterID, chapter.EpisodeNode.EpisodeID, CurrentPlayer.PresetManager.ActivePreset.WeaponType, Result),
                reply => Equip(reply.UnlockBackground));
        else if (type == BattleType.BossFight && CurrentPlayer.BossFightManager is { CurrentBoss: { } boss } fight)
            Send(new EndBossFightMatchRequest(boss.Id, Result.DamageDone), fight.UpdateData);
        else if (type == BattleType.FriendlyPVP)
            Send(new EndFriendlyMatchRequest(match.OpponentId, (int)Result.WinState));
        else if (type == BattleType.TournamentPVP)
            Send(new EndTournamentMatchRequest(match.RoomId, Result, Scoring?.PlayerTotalScore ?? 0));
        else
            SendEndPVPRequest();
    }

    void SendEndPVPRequest()
    {
        Check.That(IsRanked || type == BattleType.CustomMatch, $"Battle type not supported: {type}");
        var opponent = match.OpponentData.AIBattleData;
        Send(new EndPVPMatchRequest(Result)
        {
            IsAI = opponent == null ? 0 : 1, IsCustomMatch = type == BattleType.CustomMatch ? 1 : 0, IsForceDisconnected = IsForceDisconnected ? 1 : 0,
            AIPVPRating = opponent?.PVPRating,
            IsPractice = opponent == null ? null : SinglePlayerManager.Instance.IsPracticeMatch ? 1 : 0,
            RoomID = SinglePlayerManager.Instance.IsTutorialAI ? null : match.RoomId,
        }, reply => Equip(reply.UnlockBackground));
    }

    void Send<T>(GameRequest<T> request, Action<T>? succeeded = null) where T : class => CurrentPlayer.Send(request, response =>
    {
        (ResultResponse, ResultDataReceived) = (response, true);
        if (response.IsSuccess)
            succeeded?.Invoke(response.ModelData);
    });

    /// <summary>A new picture for the menus shows at once, unless the player's own is rarer.</summary>
    static void Equip(PlayerBackground? unlocked)
    {
        if (unlocked != null && (CurrentPlayer.Data.GetActiveBackground() is not { } active || RarityOf(unlocked) >= RarityOf(active)))
            CurrentPlayer.Send(new ActivateCosmeticRequest(unlocked.CosmeticID));

        static int RarityOf(PlayerBackground background) => GameData.Current.GetGameDataBackgroundById(background.CosmeticID)?.Rarity.RarityLevel ?? 0;
    }
}
