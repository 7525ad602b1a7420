using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Tournaments;

public static class TournamentBattleStart
{
    /// <summary>Looks for an opponent in the tournament that is open now.</summary>
    public static void StartTournamentBattleFlow(this BattleController controller) => controller.StartFlow(new TournamentBattle());
}

/// <summary>A match under a tournament's special modes, for the points of its rules. The server chooses a person or a resident.</summary>
sealed class TournamentBattle : BattleKind
{
    TournamentScoringController scoring = null!;
    long clanScore;

    public override BattleType Type => BattleType.TournamentPVP;
    public override bool HasSubstitute => true;

    /// <summary>The match names it, so that both games take the same.</summary>
    TournamentDataLiveOps? Tournament =>
        Opponent!.Rules.TournamentDataLiveOps.FirstOrDefault(row => row.TournamentID == Opponent.Match.TournamentId);

    public override IEnumerator FindOpponent()
    {
        var search = OpponentSearch.Open();
        var queue = new MatchmakingService(isTournament: true);
        yield return search.Find(queue);
        Opponent = search.Opponent;
        if (Opponent == null)
            Controller.Abort(queue.MatchmakingData == null ? "battle/connection/no-relay" : "battle/connection/disconnect/description");
    }

    public override PVPScene? ChooseScene(MatchmakingData match) => Tournament?.Scene;

    public override BattleSetup Configure(BattleSetup setup)
    {
        var modes = Tournament?.SpecialModesID.Select(setup.Data.GetTournamentSpecialModeLiveOpsByID) ?? [];
        return setup with { SpecialMode = new TournamentSpecialModeController(setup.Data, modes.OfType<TournamentSpecialModeLiveops>()) };
    }

    public override void OnFightCreated(MainGameplayManager gameplay) =>
        scoring = new(gameplay, Tournament?.GetTournamentRulesLiveOps(gameplay.Setup.Data) ?? []);

    public override void InitHud(BattleDialog hud) => hud.Show(scoring);

    public override void SendEndRequest() =>
        Data.Send(new EndTournamentMatchRequest(Data.MatchmakingData.RoomId, Data.Result, scoring.PlayerTotalScore),
            reply => (Data.Rewards, clanScore) = (reply.Rewards, reply.ClanTotalScore));

    internal override void LogEnd(BattleReport report)
    {
        var earned = Data.Rewards?.PointsEarned ?? 0;
        var score = (TournamentManager.Instance.CurrentTournamentInfo?.PersonalStat.PlayerScore ?? 0) + earned;
        LirraAnalyticsBattle.Instance.LogBattleEnd(report, ("personalScore", score), ("scoreChange", earned), ("clanScore", clanScore));
    }

    /// <summary>A clan that is not registered has no score, and no page.</summary>
    public override BattleResultContent DescribeResult(BattleResultContent content) => content with
    {
        Rewards = Data.Rewards is { } rewards ? new(rewards.SoftCurrency, rewards.PointsEarned, IsTournament: true) : null,
        Clan = clanScore > 0 && ClanSystem.Instance.PlayerClan?.Data is { } clan
            ? new(clan.Name, ClanBadge.SymbolOf(clan.Badge), clanScore) : null,
    };

    public override void OnGoingHome() => TournamentManager.Instance.IsAutoOpenDialog = true;
}
