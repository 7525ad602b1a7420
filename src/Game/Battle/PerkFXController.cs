using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows the effects of perks that act at a moment: when an attack begins, a block holds or a hit steals health.</summary>
sealed class PerkFXController
{
    readonly PlayerController player;
    readonly BattleFXController effects;
    readonly List<StatusEffectType> hiddenWithAttack = [], hiddenWithBlock = [];

    public PerkFXController(PlayerController player, BattleFXController effects)
    {
        this.player = player;
        this.effects = effects;
        var states = player.PlayerBattleState;
        states.AttackState.AttackStarted += OnAttackStarted;
        states.AttackWhileBlockState.AttackStarted += OnAttackStarted;
        states.AttackState.AttackHit += OnAttackHit;
        states.AttackWhileBlockState.AttackHit += OnAttackHit;
        states.DefenseState.AttackHit += OnAttackHit;
        states.GotHit += OnGotHit;
        player.CardUseStarted += OnCardUseStarted;
        player.CardUseEnded += OnCardUseEnded;
        player.Gameplay.RoundInit += hiddenWithAttack.Clear;
        player.Gameplay.RoundInit += hiddenWithBlock.Clear;
        player.Gameplay.RoundStart += () =>
        {
            if (player.PerkController.OwnPerks.Any(perk => GameData.Current.GetStatus(perk.GameData) == StatusEffectType.PerkMirroredFate))
                effects.ShowAura(StatusEffectType.PerkMirroredFateOnStart, false);
        };
    }

    static bool IsActive(PlayerController player, StatusEffectType type) =>
        player.PerkController.AppliedPerks.Any(perk => perk.IsActive && GameData.Current.GetStatus(perk.GameData) == type);

    void ShowWhile(List<StatusEffectType> hiddenLater, StatusEffectType type)
    {
        effects.ShowAura(type, false);
        hiddenLater.Add(type);
    }

    void OnAttackStarted()
    {
        if (IsActive(player, StatusEffectType.PerkLastResort))
            ShowWhile(hiddenWithAttack, StatusEffectType.PerkLastResortAttackStart);
        if (player.BattleController.IsUsingUnstoppableAttack())
            ShowWhile(hiddenWithAttack, StatusEffectType.UnstoppableAttackStart);
    }

    void OnCardUseStarted(PlayerBattleCard card)
    {
        if (card.ActionsConfig.DefenseCategory == CardDefenseCategory.Block && IsActive(player, StatusEffectType.PerkUnyielding))
            ShowWhile(hiddenWithBlock, StatusEffectType.PerkUnyieldingBlockStart);
    }

    void OnCardUseEnded(PlayerBattleCard card, bool isInterrupted, bool isSuccessDefense)
    {
        var ending = card.IsAttack ? hiddenWithAttack
            : card.ActionsConfig.DefenseCategory == CardDefenseCategory.Block ? hiddenWithBlock : [];
        foreach (var type in ending)
            effects.HideAura(type);
        ending.Clear();
    }

    void OnAttackHit(BattleHitInfo hit)
    {
        if (player.PerkController.EffectValues.IsStealHP)
            effects.ShowAura(StatusEffectType.PerkVampiricIntentionsHit, true);
    }

    /// <summary>Shows the first effect that applies.</summary>
    void OnGotHit(BattleHitInfo hit)
    {
        var look = IsActive(player.Other, StatusEffectType.PerkAssaulter) ? StatusEffectType.PerkAssaulterGotHit
            : hiddenWithBlock.Count > 0 ? StatusEffectType.PerkUnyieldingGotHit
            : hit.IsPerkDamageReduced && (int)hit.FinalDamage > 0 && IsActive(player, StatusEffectType.PerkBraceUp)
                ? StatusEffectType.PerkBraceUpGotHit : null;
        if (look != null)
            effects.ShowAura(look, true);
    }
}
