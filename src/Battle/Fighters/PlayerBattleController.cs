/*
 * Turns everything that happens to a fighter during a step into queued transactions and applies
 * them together in ProcessPendingTransactions. That method changes health, stamina and poise in
 * queue order, announces the net change of health and then passes the strongest event on to the
 * fighter's state. Hits enter the same queue through GetHit, called by the opponent's Attack.
 * Reset must run before a round, since it loads the stats on which all maximums depend. Poise has
 * two waiting times, measured from timestamps in which zero means that nothing is waiting.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>
/// Health, stamina and poise of one fighter. All changes are queued as transactions, which each step applies in one place.
/// </summary>
public sealed partial class PlayerBattleController
{
    /// <summary>
    /// Lies below zero, so the test for an uninterrupted attack fails until an attack has ended
    /// normally.
    /// </summary>
    static readonly FP never = FP.MinValue;

    readonly PlayerController player;
    readonly List<BattleActionTransaction> pendingTransactions = new(16);
    /// <summary>
    /// Set by GetHit for each hit that is neither blocked nor dodged, even while poise damage is
    /// off, so such a hit also restarts the refill wait.
    /// </summary>
    FP lastGetHitTimestamp;
    FP poiseBreakTimestamp;

    public PlayerBattleController(PlayerController player)
    {
        this.player = player;
        player.AnimationController.AnimationEventTriggered += OnAnimationEvent;
        // An attack that runs to its end stores its time; an interruption wipes it, including the
        // time of an earlier complete attack.
        player.PlayerBattleState.AttackState.AttackEnded += () => LastUninterruptedAttackTime = Gameplay.Time;
        player.PlayerBattleState.AttackInterrupted += () => LastUninterruptedAttackTime = never;
    }

    /// <summary>Health has changed in this step. Carries the last heal or damage.</summary>
    public event Action<BattleActionTransaction>? HPChanged;
    public event Action<FP, BattleTransactionSource>? PoiseChanged;

    /// <summary>Poise broke, for the effect that shows it.</summary>
    public event Action? PoiseBroken;

    public PlayerStats Stats { get; private set; }
    public FP MaxHP => Stats.MaxHP;
    public FP MaxPoise => Stats.POISE;
    public FP CurrentHP { get; private set; }

    /// <summary>How far health has been above its maximum this round.</summary>
    public FP ExtraMaxHP { get; private set; }
    public FP MaxStamina => Data.GameConfig.StaminaMaxFP;
    public FP CurrentStamina { get; private set; }
    public FP CurrentPoise { get; private set; }
    public bool IsMidAir { get; private set; }

    /// <summary>Something took health this round; only then can a fighter be dead.</summary>
    public bool WasHit { get; private set; }
    /// <summary>
    /// Health can reach zero without death, when a returned loan of health takes it and no damage
    /// came before.
    /// </summary>
    public bool IsDead => WasHit && CurrentHP.Raw <= 0;
    public bool IsKnockedDown => player.PlayerBattleState.GetHitState.IsKnockedDown;
    public BattleTransactionSource KillingSource { get; private set; }
    public string? LastKillingAttackCardId { get; private set; }
    public FP LastUninterruptedAttackTime { get; private set; }
    public bool IsLastAttackUninterrupted => LastUninterruptedAttackTime.Raw > 0;
    public bool IsPoiseRecovering => poiseBreakTimestamp.Raw > 0;

    /// <summary>Divides the delays after which poise refills; a tutorial fight shortens them.</summary>
    public int PoiseRefillSpeedMultiplier { get; set; } = 1;

    /// <summary>
    /// The multiplier is a divisor and must not be zero. A delay of 6 seconds with a multiplier of
    /// 2 becomes 3.
    /// </summary>
    FP PoiseRecoverDelay => Data.GameConfig.PoiseRecoverDelay / PoiseRefillSpeedMultiplier;
    FP PoiseRefillDuration => Data.GameConfig.PoiseRefillDuration / PoiseRefillSpeedMultiplier;
    PlayerBattleController Other => player.Other.BattleController;
    MainGameplayManager Gameplay => player.Gameplay;
    GameData Data => Gameplay.Setup.Data;

    public void Reset()
    {
        // Comes first, because MaxHP and MaxPoise below read Stats.
        UpdateStats();
        // A given boss health applies only to the fighter that is not the local one; the local
        // fighter starts at full health.
        CurrentHP = Gameplay.Setup.BossHP is { } bossHP && !player.IsMyController ? bossHP : MaxHP;
        ExtraMaxHP = FP.Zero;
        CurrentStamina = Gameplay.Setup.InitialStamina is { } stamina ? (int)stamina : Data.GameConfigLive.StaminaStartFP;
        CurrentPoise = MaxPoise;
        IsMidAir = false;
        WasHit = false;
        KillingSource = BattleTransactionSource.None;
        LastKillingAttackCardId = null;
        AttackHitInfo = null;
        lastHitInfo = null;
        comboIndex = 0;
        lastGetHitTimestamp = FP.Zero;
        poiseBreakTimestamp = FP.Zero;
        LastUninterruptedAttackTime = never;
        pendingTransactions.Clear();
    }

    /// <summary>Base stats, raised and lowered by effects and perks, each a whole number.</summary>
    public void UpdateStats()
    {
        // Additions are shares of the base: 100 ATK with additions of 0.15 gives 115. Current
        // health and poise are not adjusted when their maximums change.
        var stats = player.PlayerBattleData.Stats;
        var additions = player.StatusEffectController.StatsAddition + player.PerkController.EffectValues.ExtraPlayerStats;
        Stats = additions == PlayerStats.Zero ? stats.Floor() : (stats + stats * additions).Floor();
    }

    /// <summary>Queues a change. A dead fighter ignores it.</summary>
    public void AddTransaction(in BattleActionTransaction transaction)
    {
        // Death is checked when a change is queued, not when it is applied, so a change queued
        // before the killing blow still counts. GetHit adds to the list directly and passes by
        // this check.
        if (!IsDead)
            pendingTransactions.Add(transaction);
    }

    /// <summary>
    /// A positive change heals and a negative one hurts. With checkMaxHP, a heal stops at the
    /// maximum; without it, health may rise above.
    /// </summary>
    public void ModifyHP(FP change, BattleTransactionSource source, bool checkMaxHP) =>
        AddTransaction(new(source) { ChangingHP = change, CheckMaxHP = checkMaxHP });

    public void ReduceHP(FP damage, BattleTransactionSource source) => ModifyHP(-damage, source, false);

    /// <summary>
    /// Marked as a return, so it skips the kill limit, the damage statistics and the ExtraHP
    /// deduction, and does not make the fighter count as hit.
    /// </summary>
    public void TakeBackHP(FP lent) => AddTransaction(new(BattleTransactionSource.StatusEffect) { ChangingHP = -lent, IsReturn = true });

    /// <summary>Heals a share of the maximum and returns how much that is.</summary>
    public FP AddHPPercentage(FP percentOfMaxHP, BattleTransactionSource source, bool checkMaxHP)
    {
        // The returned amount is what was asked for, before any cap: 10% of 2000 returns 200 even
        // if only 50 health was missing.
        var amount = MaxHP * percentOfMaxHP;
        ModifyHP(amount, source, checkMaxHP);
        return amount;
    }

    public void ModifyStamina(FP change, BattleTransactionSource source) => AddTransaction(new(source) { ChangingStamina = change });

    /// <summary>Sets stamina at once, for the set-up of a computer opponent or a tutorial fight.</summary>
    public void SetStamina(FP stamina) => CurrentStamina = stamina;

    public void OnGrabbed(CardGetHitType? grabGetHitType) =>
        AddTransaction(new(BattleTransactionSource.Battle) { GrabGetHitType = grabGetHitType });

    public void OnAttackDeflected(HitDirection offBalanceDirection) =>
        AddTransaction(new(BattleTransactionSource.Battle) { AttackDeflected = true, OffBalanceDirection = offBalanceDirection });

    /// <summary>Applies all that the step has queued and lets the fighter react.</summary>
    public void ProcessPendingTransactions()
    {
        // Kept to compare after the loop, so that listeners hear one net change for the step.
        var oldHP = CurrentHP;
        BattleHitInfo? hit = null;
        CardGetHitType? grab = null;
        BattleActionTransaction damage = default, heal = default, deflection = default;
        bool isBreaking = false, isInterrupting = false;
        var extraHP = player.StatusEffectController.GetEffect<ExtraHP>();
        // Count is read again on each turn, so a transaction that a listener adds during the loop
        // is still handled in this pass. A foreach would fail on such a change.
        for (var i = 0; i < pendingTransactions.Count; i++)
        {
            var transaction = pendingTransactions[i];
            if (transaction.ChangingHP.Raw < 0)
                damage = transaction;
            else if (transaction.ChangingHP.Raw > 0)
                heal = transaction;
            ApplyHP(transaction, extraHP);
            CurrentStamina += transaction.ChangingStamina;
            ApplyPoise(transaction);
            if (transaction.HitInfo != null)
            {
                // With several hits in one step, the last one drives the reaction, but a break or
                // interruption by any of them counts.
                hit = transaction.HitInfo;
                isBreaking |= transaction.BreakDefend;
                isInterrupting |= transaction.InterruptAttack;
            }
            if (transaction.AttackDeflected)
                deflection = transaction;
            grab = transaction.GrabGetHitType ?? grab;
        }
        // Cleared before events and reactions run, so what they queue waits for the next call
        // instead of being thrown away.
        pendingTransactions.Clear();

        // Clamped after the whole queue, so a heal can still offset deadly damage of the same
        // step: 50 health, -80 and +40 end at 10. Stamina is limited only from above.
        CurrentHP = FPMath.Max(CurrentHP, FP.Zero);
        CurrentStamina = FPMath.Min(CurrentStamina, MaxStamina);
        // The direction of the net change picks the transaction to report. Damage and healing that
        // cancel out raise nothing.
        if (CurrentHP != oldHP)
            HPChanged?.Invoke(CurrentHP > oldHP ? heal : damage);
        // Recorded on the opponent, who dealt the blow, while KillingSource belongs to the fighter
        // who died.
        if (hit != null && IsDead)
            Other.LastKillingAttackCardId = hit.Card.GameDataID;
        // Set once per round, from the last damage of the step in which the fighter died.
        if (IsDead && KillingSource == BattleTransactionSource.None)
            KillingSource = damage.Source;
        React(hit, isBreaking, isInterrupting, grab, deflection);
    }

    void ApplyHP(in BattleActionTransaction transaction, ExtraHP? extraHP)
    {
        var change = transaction.ChangingHP;
        if (change.Raw == 0)
            return;
        // A return goes past this branch and is simply subtracted below.
        if (change.Raw < 0 && !transaction.IsReturn)
        {
            // While the opponent may not kill, damage stops at one health: 30 health and -50
            // become -29. Statistics and ExtraHP then receive the reduced amount, so this has to
            // come before them.
            if (!player.Other.IsKillAllowed && CurrentHP + change < 1)
                change = -(CurrentHP - 1);
            WasHit = true;
            player.RoundStatistic.OnDamageTaken(transaction.Source, -change);
            extraHP?.DeductHP(-change);
        }
        else if (transaction.CheckMaxHP && CurrentHP + change > MaxHP)
        {
            // The lower bound of zero keeps a capped heal from taking health away when it is
            // already above the maximum: at 1100 of 1000, the heal adds nothing.
            change = FPMath.Max(MaxHP - CurrentHP, FP.Zero);
        }
        CurrentHP = FPMath.Round(CurrentHP + change);
        // A high-water mark: it does not fall when the extra health is lost again.
        ExtraMaxHP = FPMath.Max(ExtraMaxHP, CurrentHP - MaxHP);
    }

    void ApplyPoise(in BattleActionTransaction transaction)
    {
        if (transaction.ChangingPoise.Raw == 0)
            return;
        // Not clamped, so poise can go below zero; the refill is calculated from the actual value
        // and still ends at the maximum.
        CurrentPoise += transaction.ChangingPoise;
        // Only a hit can break poise. The check for a running break keeps further hits from
        // restarting the recovery delay.
        if (CurrentPoise.Raw <= 0 && transaction.HitInfo != null && poiseBreakTimestamp.Raw == 0)
        {
            poiseBreakTimestamp = transaction.HitInfo.HitTimestamp;
            PoiseBroken?.Invoke();
        }
        PoiseChanged?.Invoke(CurrentPoise, transaction.Source);
    }

    /// <summary>A hit counts before a grab, a grab before a deflection.</summary>
    void React(BattleHitInfo? hit, bool isBreaking, bool isInterrupting, CardGetHitType? grab, in BattleActionTransaction deflection)
    {
        if (hit != null)
        {
            // A deadly hit is passed on as breaking the defence and interrupting the attack,
            // whatever the draws for those said.
            var isDead = IsDead;
            player.StatusEffectController.OnGetHit(hit);
            player.PlayerBattleState.OnGetHit(hit, isDead || isBreaking, isDead || isInterrupting);
            player.RoundStatistic.BreakConsecutiveHit();
        }
        else if (grab != null)
        {
            player.PlayerBattleState.OnGrabbed(grab);
        }
        else if (deflection.AttackDeflected)
        {
            // This fighter's attack was turned away, so it is the opponent who has parried.
            player.PlayerBattleState.OnAttackDeflected(deflection.OffBalanceDirection);
            player.Other.RaiseParried();
        }
    }

    /// <summary>Refills poise completely, some time after it broke or after the last hit that reduced it.</summary>
    public void RefillPoise()
    {
        // Broken and merely reduced poise use separate timestamps and delays. Broken at time 10
        // with a delay of 5, poise refills at the first call from time 15 on.
        if (CurrentPoise.Raw <= 0 && poiseBreakTimestamp.Raw > 0)
        {
            if (Gameplay.Time - poiseBreakTimestamp < PoiseRecoverDelay)
                return;
            // Clearing the timestamp makes the next call fall through to the last branch, so the
            // refill is not queued twice before it is applied.
            poiseBreakTimestamp = FP.Zero;
        }
        else if (CurrentPoise.Raw > 0 && CurrentPoise < MaxPoise && lastGetHitTimestamp.Raw > 0)
        {
            if (Gameplay.Time - lastGetHitTimestamp < PoiseRefillDuration)
                return;
            lastGetHitTimestamp = FP.Zero;
        }
        else
        {
            return;
        }
        // Takes effect when the queue is processed. The amount is fixed now, so poise damage
        // applied in between leaves the fighter below the maximum.
        AddTransaction(new(BattleTransactionSource.PoiseRefill) { ChangingPoise = MaxPoise - CurrentPoise });
    }

    /// <summary>Seconds until broken poise refills.</summary>
    public FP GetPoiseBreakElapsedTime() => poiseBreakTimestamp.Raw > 0 && CurrentPoise.Raw <= 0
        ? PoiseRecoverDelay - (Gameplay.Time - poiseBreakTimestamp) : FP.Zero;

    /// <summary>Seconds until reduced poise refills.</summary>
    public FP GetLastHitElapsedTime() => lastGetHitTimestamp.Raw > 0 && CurrentPoise.Raw > 0 && CurrentPoise < MaxPoise
        ? PoiseRefillDuration - (Gameplay.Time - lastGetHitTimestamp) : FP.Zero;

    void OnAnimationEvent(AnimationEvent item, AnimationInfo? request)
    {
        // The end of the animation also ends the jump, so the flag does not depend on a JumpEnd
        // event.
        if (item.EventType == AnimationEventType.JumpStart)
            IsMidAir = true;
        else if (item.EventType is AnimationEventType.AnimationEnd or AnimationEventType.JumpEnd)
            IsMidAir = false;
    }

    /// <summary>
    /// Lists the values that carry over between steps, including the timestamps and combo index
    /// that decide later refills and damage reductions.
    /// </summary>
    internal void Describe(StateTrail trail)
    {
        trail.Add("HP", CurrentHP);
        trail.Add("MaxHP", MaxHP);
        trail.Add("ATK", Stats.ATK);
        trail.Add("DEF", Stats.DEF);
        trail.Add("Stamina", CurrentStamina);
        trail.Add("Poise", CurrentPoise);
        trail.Add("PoiseBreak", poiseBreakTimestamp);
        trail.Add("LastGetHit", lastGetHitTimestamp);
        trail.Add("LastAttack", LastUninterruptedAttackTime);
        trail.Add("ComboIndex", comboIndex);
        trail.Add("IsMidAir", IsMidAir);
    }

    /// <summary>
    /// Shows raw values beside the readable ones, so differences too small for the readable form
    /// can be seen.
    /// </summary>
    public override string ToString() =>
        $"Current HP : {CurrentHP.Raw}({CurrentHP}) Current Stamina {CurrentStamina.Raw}({CurrentStamina})";
}
