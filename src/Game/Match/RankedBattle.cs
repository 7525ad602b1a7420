using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Quests;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Match;

public static class RankedBattleStart
{
    /// <summary>Starts a ranked match, or the fight that the active tutorial set asks for.</summary>
    /// <param name="skipMatchmaking">A computer opponent comes without the search screen.</param>
    public static void StartMatchmakingFlow(this BattleController controller, bool skipMatchmaking = false) => controller.StartFlow(
        LessonBattles.Find(skipMatchmaking) ?? new RankedBattle(SinglePlayerManager.AIMatchmaking.RandomAIMatch(), skipMatchmaking));
}

/// <summary>A match for rating and gold.</summary>
/// <param name="computer">Null looks for a person, and takes a computer opponent when nobody comes.</param>
class RankedBattle(AIEquipment? computer, bool skipMatchmaking) : BattleKind
{
    readonly int claimableQuestsBefore = DailyQuestManager.GetClaimableCount();

    public override BattleType Type => computer != null || Opponent is ComputerOpponent ? BattleType.Singleplayer : BattleType.PVP;
    public override ReplayType? RecordAs => Opponent is ComputerOpponent ? ReplayType.AIMatch : ReplayType.PVP;
    public override bool HasSubstitute => true;

    /// <summary>The id of the match on the server.</summary>
    protected virtual string? RoomID => Data.MatchmakingData.RoomId;

    public override IEnumerator FindOpponent() => computer == null ? FindPerson() : FindComputer(SinglePlayerManager.CreateAI(computer));

    IEnumerator FindPerson()
    {
        var search = OpponentSearch.Open();
        var config = GameData.Current.GameConfig;
        var timeout = SinglePlayerManager.AIMatchmaking.GetSameBracketAIs().Length == 0 ? double.PositiveInfinity
            : float.Lerp(config.AIMatchmakingSuggestTimeMin, config.AIMatchmakingSuggestTimeMax, Random.Shared.NextSingle());
        yield return search.Find(new(isTournament: false), timeout);
        Opponent = search.Opponent;
        if (Opponent == null)
            yield return Register(SinglePlayerManager.CreateAI(null));
    }

    /// <summary>The opponent is known, and the search is only shown.</summary>
    IEnumerator FindComputer(AIBattleData opponent)
    {
        if (skipMatchmaking)
        {
            yield return Register(opponent);
            yield break;
        }
        yield return PretendToSearch(OpponentSearch.Open());
        var notice = OpponentSearch.Announce();
        yield return Register(opponent);
        yield return notice;
    }

    protected virtual IEnumerator PretendToSearch(OpponentSearch search)
    {
        var live = GameData.Current.GameConfigLive;
        search.CanCancel = true;
        yield return Wait.RealSeconds(
            float.Lerp(live.AIMatchmakingChanceMatchDelayMin, live.AIMatchmakingChanceMatchDelayMax, Random.Shared.NextSingle()));
        search.CanCancel = false;
    }

    /// <summary>Has the server open a match against a computer opponent, and sets <see cref="BattleKind.Opponent"/>.</summary>
    protected virtual IEnumerator Register(AIBattleData opponent)
    {
        Response<StartAIMatchResponse>? response = null;
        var request = new StartAIMatchRequest(opponent.AIName, opponent.PVPRating, opponent.AIEquipment.AINumber);
        CurrentPlayer.Send(request, reply => response = reply);
        yield return Wait.Until(() => response != null);
        if (response!.IsSuccess)
            Opponent = new ComputerOpponent(SinglePlayerManager.GetMatchmakingData(opponent, response.ModelData));
        else
            Controller.Abort(response);
    }

    public override void SendEndRequest()
    {
        var opponent = Data.MatchmakingData.OpponentData.AIBattleData;
        var request = new EndPVPMatchRequest(Data.Result)
        {
            IsAI = opponent == null ? 0 : 1, IsForceDisconnected = Data.IsForceDisconnected ? 1 : 0,
            AIPVPRating = opponent?.PVPRating, IsPractice = opponent == null ? null : 0, RoomID = RoomID,
        };
        Data.Send(request, reply =>
        {
            Data.Rewards = reply.Rewards;
            Equip(reply.UnlockBackground);
        });
    }

    public override BattleResultContent DescribeResult(BattleResultContent content) => Data.Rewards is { } rewards ? content with
    {
        Rewards = new(rewards.SoftCurrency, rewards.PVPRating, LuckyHourMultiplier: rewards.LuckyHourMultiplier),
        Rank = Data.RankBeforeBattle is not { } rank ? null
            : new(rank, GameData.Current.GetPVPRankByValue(rank.Rank + 1), CurrentPlayer.Profile.PVPRating, rewards.PVPRating),
        CanFightAgain = true,
        CanGetStronger = CurrentPlayer.Data.IsTutorialSetFinished(TutorialSetType.Quest1, GameData.Current),
    } : content;

    /// <summary>
    /// After the tutorial, a match that completed a daily quest leads to its reward. At one rank the player is asked, once, to rate
    /// the game.
    /// </summary>
    public override void OnGoingHome()
    {
        if (TutorialManager.IsTutorialFinish() && DailyQuestManager.GetClaimableCount() > claimableQuestsBefore)
            QuestManager.Instance.ShouldShowQuestDialog = true;
        var settings = SettingsManager.Instance;
        if (Data.RankBeforeBattle?.Rank == GameData.Current.GameConfigLive.RateUsPopupRank && settings.RateUsState == RateUsPopupState.None)
            settings.RateUsState = RateUsPopupState.AutoShow;
    }
}
