namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    [JsonPropertyName("boss_fight")] public BossFightAttempts? BossFight { get; set; }
}

/// <summary>Something that a member of a clan does in the running boss fight.</summary>
abstract class BossFightAction<TRequest, TResponse> : GameAction<TRequest, TResponse> where TRequest : GameRequest<TResponse> where TResponse : class
{
    protected sealed override TResponse Answer(TRequest request, Account player)
    {
        var fight = GameData.BossFightGameData.Where(row => row.StartDate <= Now).MaxBy(row => row.StartDate);
        if (player.Data.User.ClanID == "" || fight == null)
            throw new Refused(ErrorCode.NotFound, "refused/no-event");
        var id = $"{player.Data.User.ClanID}/{fight.BossEventID}";
        if (Documents.Find<ClanBossFight>(id) is not { } clan)
        {
            clan = Documents.Add(id, new ClanBossFight());
            clan.Raise(clan.GetSet(fight, GameData), GameData);
        }
        if (player.BossFight?.EventID != fight.BossEventID || player.BossFight.Day < Today)
            player.BossFight = new() { EventID = fight.BossEventID, Day = Today, Left = fight.MaxBattleAttempt, OpenBoss = player.BossFight?.OpenBoss };
        return Answer(request, fight, clan, player);
    }

    protected abstract TResponse Answer(TRequest request, BossFightGameData fight, ClanBossFight clan, Account player);
}

sealed class GetBossFightInfoAction : BossFightAction<RequestBossFightInfo, BossFightInfoResponse>
{
    protected override BossFightInfoResponse Answer(RequestBossFightInfo request, BossFightGameData fight, ClanBossFight clan, Account player) => new()
    {
        BossInfo = new()
        {
            BossEventID = fight.BossEventID, BossSetID = clan.GetSet(fight, GameData).BossSetID, BossSetClearedAmount = clan.ClearedSets,
            RespawnTime = clan.RespawnTime, BattleAttempt = player.BossFight!.Left, BossRemainingHPDict = clan.RemainingHP, BossKilledDict = clan.Killed,
        },
        ClanRecord = new() { ClanScore = clan.Score },
    };
}

sealed class StartBossFightBattleAction : BossFightAction<RequestBossFightStartBattle, BossFightStartBattleResponse>
{
    protected override BossFightStartBattleResponse Answer(RequestBossFightStartBattle request, BossFightGameData fight, ClanBossFight clan, Account player)
    {
        if (fight.GetEventPhase(Now, GameData.GameConfig.BossFightProcessingTime) != BossFightPhase.Start || Now < clan.RespawnTime || player.BossFight!.Left == 0)
            throw new Refused(ErrorCode.BadRequest, "refused/boss-not-now");
        if (clan.RemainingHP.GetValueOrDefault(request.AINumber) is var hp && hp == 0)
            throw new Refused(ErrorCode.NotFound, "refused/boss-down");
        player.BossFight!.Left--;
        player.BossFight!.OpenBoss = request.AINumber;
        return new() { BossRemainingHP = hp };
    }
}

sealed class EndBossFightBattleAction : BossFightAction<EndBossFightMatchRequest, EndBossFightMatchData>
{
    protected override EndBossFightMatchData Answer(EndBossFightMatchRequest request, BossFightGameData fight, ClanBossFight clan, Account player)
    {
        if (player.BossFight!.OpenBoss != request.AINumber)
            throw new Refused(ErrorCode.NotFound);
        player.BossFight!.OpenBoss = null;
        // While he fought, the others may have brought the whole set down, and it stands again only later.
        var result = Now < clan.RespawnTime ? new() { AiNumber = request.AINumber } : clan.Hit(request.AINumber, request.DamageDone, fight, GameData, Now);
        Report(player, new BossDamaged(result.DamageDealt));
        return new() { BattleResult = result, ClanTotalScore = clan.Score, BattleAttempt = player.BossFight!.Left };
    }
}
