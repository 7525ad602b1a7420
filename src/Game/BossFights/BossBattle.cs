using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.BossFights;

public static class BossBattleStart
{
    /// <summary>Starts the battle against the boss that <see cref="BossFightManager.EnterBattle"/> has chosen.</summary>
    public static void StartBossFightFlow(this BattleController controller)
    {
        var boss = BossFightManager.Instance.CurrentBoss;
        if (Check.That(boss?.AIData != null, "Boss data can not be null"))
            controller.StartFlow(new BossBattle(boss!));
    }
}

/// <summary>One round against a clan's boss, who begins with the health that earlier battles have left.</summary>
sealed class BossBattle(BossInfo boss) : BattleKind
{
    public override BattleType Type => BattleType.BossFight;

    static BossFightManager Fight => BossFightManager.Instance;

    /// <summary>True when the round ended with both fighters alive.</summary>
    static bool IsTimeOut => !Loop.Mine.Player.BattleController.IsDead && !Loop.Enemy.Player.BattleController.IsDead;

    public override IEnumerator FindOpponent()
    {
        Opponent = new ComputerOpponent(SinglePlayerManager.CreateBossAI(boss.AIData!));
        yield break;
    }

    public override BattleSetup Configure(BattleSetup setup) => setup with { IsPVE = true, IsBossFight = true, BossHP = boss.CurrentHP };

    public override IEnumerator Introduce(IntroducedFighter mine, IntroducedFighter enemy)
    {
        Loop.PlayAmbience();
        yield return new BattleIntroductionController(Loop).PlayBoss();
        Loop.Sounds.PlayBossFightMusic();
    }

    public override void InitRoundResult(RoundResultDialog dialog) => dialog.Init(Data.LastRoundResult, Data.BattleFinished, IsTimeOut);
    public override void SendEndRequest() => Data.Send(new EndBossFightMatchRequest(boss.Id, Data.Result.DamageDone), Fight.UpdateData);

    public override void OnFinaleStarted()
    {
        base.OnFinaleStarted();
        Loop.Sounds.StopPlayingMusic();
    }

    internal override void LogEnd(BattleReport report) => LirraAnalyticsBossBattle.Instance.LogBossBattleEnd(report, boss);

    public override BattleResultContent DescribeResult(BattleResultContent content)
    {
        var result = Fight.CurrentBattleResult ?? new();
        var name = GameData.Current.GetAIEquipmentData(result.AiNumber)?.Name.Get() ?? "";
        var clan = Clans.ClanSystem.Instance.PlayerClan?.Data;
        return content with
        {
            Boss = new(name, result.DamageDealt, result.RemainingHP, Fight.BattleAttempt,
                BossFightManager.CurrentEventData?.MaxBattleAttempt ?? 0)
            {
                ClanScore = Fight.CurrentClanRecord.ClanScore, IsTimeOut = IsTimeOut, IsTooLate = result.IsTooLate(),
                ClanName = clan?.Name ?? "", ClanBadge = Clans.ClanBadge.SymbolOf(clan?.Badge),
            },
        };
    }

    public override void OnGoingHome() => Fight.IsAutoOpenDialog = true;
}
