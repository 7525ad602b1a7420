namespace Quenvar.Lirra.Battle;

/// <summary>
/// Counts the points that a tournament gives for deeds, through all rounds of a battle. It only listens, so that both
/// machines count alike. Make it before the first round.
/// </summary>
public sealed class TournamentScoringController
{
    delegate void Watch(PlayerController player, TournamentRuleLiveops rule, Action reward);

    static readonly Dictionary<ScoringRuleType, Watch> handlers = new()
    {
        [ScoringRuleType.UseKnockdownAttack] = (player, _, reward) =>
            player.Other.AnimationController.AnimationEventTriggered += (item, _) => RewardIf(
                item.EventType == AnimationEventType.KnockdownStart && player.Gameplay.IsRoundActive, reward),
        [ScoringRuleType.UseSupportCard] = (player, _, reward) =>
            player.PlayerBattleState.SupportState.SupportSuccess += card => RewardIf(!card.ActionsConfig.CancelAllowed, reward),
        [ScoringRuleType.SuccessfulParry] = (player, _, reward) =>
            player.PlayerBattleState.DefenseState.DefenseSuccess += category => RewardIf(category == CardDefenseCategory.Parry, reward),
        [ScoringRuleType.UseMultipleHitAttack] = (player, _, reward) => OnHit(player, hit => hit.HitCount > 1, reward),
        // Any round without damage taken counts, even a drawn or lost one.
        [ScoringRuleType.WinFlawlessRound] = (player, _, reward) =>
            player.Gameplay.RoundEnded += (_, _) => RewardIf(!player.BattleController.WasHit, reward),
        [ScoringRuleType.AttackHit] = (player, _, reward) => OnHit(player, _ => true, reward),
        [ScoringRuleType.AttackHitWeaponType] = (player, rule, reward) =>
        {
            if (WeaponType.FromString(rule.Param1) == player.PlayerBattleData.Weapon)
                OnHit(player, _ => true, reward);
        },
    };

    readonly Dictionary<PlayerController, int> playerScores = [];

    public TournamentScoringController(MainGameplayManager gameplay, IEnumerable<TournamentRuleLiveops> rules)
    {
        foreach (var rule in rules)
        {
            if (gameplay.Setup.Data.GetTournamentRuleDataByID(rule.RuleID)?.RuleType is not { } type)
                continue;
            foreach (var player in new[] { gameplay.MyController, gameplay.EnemyController })
                handlers[type](player, rule, () => OnScoreRewarded(player, rule.ScoreGiven));
        }
    }

    /// <summary>The new total of the fighter on this machine.</summary>
    public event Action<int>? PlayerScoreChanged;

    public int PlayerTotalScore { get; private set; }
    public int GetPlayerScore(PlayerController player) => playerScores.GetValueOrDefault(player);

    static void RewardIf(bool isEarned, Action reward)
    {
        if (isEarned)
            reward();
    }

    /// <summary>A block that the attack ignores is no block.</summary>
    static void OnHit(PlayerController player, Func<BattleHitInfo, bool> counts, Action reward) =>
        player.Other.PlayerBattleState.GotHit += hit => RewardIf(hit.BlockResult != BlockResultType.Blocked && counts(hit), reward);

    void OnScoreRewarded(PlayerController player, int points)
    {
        playerScores[player] = GetPlayerScore(player) + points;
        if (!player.IsMyController)
            return;
        PlayerTotalScore += points;
        PlayerScoreChanged?.Invoke(PlayerTotalScore);
    }
}
