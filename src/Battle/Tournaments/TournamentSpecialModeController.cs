/*
 * Turns a tournament's list of modes into multipliers, extra stamina costs and an optional health
 * loss at intervals. The constructor looks up each mode's type and applies it; from then on these
 * values stay fixed, and the lookups answer with a neutral 1 or 0 where no mode applies. Only the
 * clock of the health loss moves during a battle. OnNewRound has to run before the first update of
 * a round, because it sets the time of the first loss.
 */
using System.Globalization;

namespace Quenvar.Lirra.Battle;

/// <summary>
/// How a tournament changes the rules of its battles, for both fighters alike. Each kind of mode takes effect once; what
/// cannot be read is reported and left out, the same on both machines.
/// </summary>
public sealed class TournamentSpecialModeController : ITournamentSpecialMode
{
    readonly Dictionary<CardType, int> extraStaminaCostByCardType = [];
    readonly Dictionary<WeaponType, FP> damageMultiplierByWeaponType = [];
    HPReducer? hpReducer;

    public TournamentSpecialModeController(GameData data, IEnumerable<TournamentSpecialModeLiveops> modes)
    {
        // Copied first, so the sequence is enumerated once. Modes keeps the entries that are not
        // applied as well.
        Modes = [.. modes];
        HashSet<SpecialModeType> applied = [];
        // A type is marked only after Apply succeeds, so when the first of two modes of one type
        // cannot be read, the second still gets its turn. Once one has worked, later ones of that
        // type are skipped, even a WeaponDamageMultiplier for another weapon. An ID without game
        // data fails the pattern and is passed over.
        foreach (var mode in Modes)
            if (data.GetTournamentSpecialModeDataByID(mode.SpecialModeID)?.SpecialModeType is { } type && !applied.Contains(type) &&
                Apply(type, mode))
                applied.Add(type);
    }

    public IReadOnlyList<TournamentSpecialModeLiveops> Modes { get; }
    public FP StaminaRegenRateMultiplier { get; private set; } = FP.One;
    public FP DamageMultiplier { get; private set; } = FP.One;
    public FP SupportEfficiencyMultiplier { get; private set; } = FP.One;

    /// <summary>
    /// Can be negative, since the reducing modes store their cost with a minus sign.
    /// </summary>
    public int GetExtraStaminaCost(PlayerBattleCard card) =>
        card.CardType is { } type ? extraStaminaCostByCardType.GetValueOrDefault(type) : 0;

    public FP GetWeaponDamageMultiplier(PlayerBattleCard card) =>
        card.GameData.WeaponType is { } weapon && damageMultiplierByWeaponType.TryGetValue(weapon, out var multiplier)
            ? multiplier : FP.One;

    public void OnNewRound() => hpReducer?.Reset();
    public void UpdateTransactionalLogic(MainGameplayManager gameplay, FP deltaTime) => hpReducer?.Update(gameplay, deltaTime);

    /// <summary>
    /// Returns true only if the mode took effect. Each false return leaves the settings as they
    /// were, which lets the constructor try a later mode of the same type.
    /// </summary>
    bool Apply(SpecialModeType type, TournamentSpecialModeLiveops mode)
    {
        // UnusableCardType changes nothing here and leaves before its value is read, so it does
        // not reach the exception at the end. The other types need a readable SpecialValue1.
        if (type == SpecialModeType.UnusableCardType || !TryRead(mode, mode.SpecialValue1, out var value))
            return false;
        if (type == SpecialModeType.StaminaRegenMultiplier)
            StaminaRegenRateMultiplier = value;
        else if (type == SpecialModeType.AttackDamageMultiplier)
            DamageMultiplier = value;
        else if (type == SpecialModeType.SupportCardEfficiencyMultiplier)
            SupportEfficiencyMultiplier = value;
        else if (type == SpecialModeType.WeaponDamageMultiplier)
            return WeaponType.FromString(mode.SpecialValue2) is { } weapon && damageMultiplierByWeaponType.TryAdd(weapon, value);
        else if (type == SpecialModeType.ReduceHPAtInterval)
        {
            // Here the first value is the interval and the second the share of health. An interval
            // of zero would never move the next reduction ahead of the clock, and health would
            // fall at each update.
            if (!TryRead(mode, mode.SpecialValue2, out var share) || !Check.That(value.Raw > 0, $"{mode.LiveOpsID}: no interval"))
                return false;
            hpReducer = new(value, share);
        }
        else if (type == SpecialModeType.ExtraStaminaCost || type == SpecialModeType.ReduceStaminaCost)
            AddExtraStaminaCost(CardType.FromString(mode.SpecialValue2),
                type == SpecialModeType.ExtraStaminaCost ? (int)value : -(int)value);
        else if (type == SpecialModeType.ExtraStaminaCostAllCard)
            AddExtraStaminaCost(null, (int)value);
        else if (type == SpecialModeType.ExtraCardStaminaAttackCard || type == SpecialModeType.ReduceCardStaminaAttackCard)
            AddExtraStaminaCost(CardType.Attack, type == SpecialModeType.ExtraCardStaminaAttackCard ? (int)value : -(int)value);
        else
            throw new ArgumentOutOfRangeException(nameof(type), type, null);
        return true;
    }

    static bool TryRead(TournamentSpecialModeLiveops mode, string text, out FP value)
    {
        // The result is filled in even if the check below fails, so callers may use it only after
        // a true return. The check accepts a leading sign and a decimal point, regardless of the
        // machine's culture: "-1.5" passes, while "1,5" and "1e3" do not.
        value = FP.Parse(text);
        return Check.That(
            decimal.TryParse(text, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out _),
            $"{mode.LiveOpsID}: \"{text}\" is no number");
    }

    /// <param name="cardType">None for all.</param>
    void AddExtraStaminaCost(CardType? cardType, int cost)
    {
        // Costs from different modes add up. An ExtraStaminaCost of 2 for attack cards and a
        // ReduceCardStaminaAttackCard of 1 leave attacks with 1 extra.
        foreach (var type in cardType == null ? CardType.Members! : [cardType])
            extraStaminaCostByCardType[type] = extraStaminaCostByCardType.GetValueOrDefault(type) + cost;
    }

    /// <summary>Takes a share of both fighters' health at fixed times of the round, but never the last point.</summary>
    sealed class HPReducer(FP interval, FP share)
    {
        FP currentTime;
        FP nextReductionTime;

        /// <summary>
        /// The first loss comes one full interval into the round, not at its start.
        /// </summary>
        public void Reset() => (currentTime, nextReductionTime) = (FP.Zero, interval);

        public void Update(MainGameplayManager gameplay, FP deltaTime)
        {
            // Takes at most one share per call. The next time advances from the planned time and
            // not from the clock, so overshoot does not build up: with an interval of 10, a loss
            // taken at 10.02 is still followed by one due at 20.
            currentTime += deltaTime;
            if (currentTime < nextReductionTime)
                return;
            DeductHP(gameplay.Master);
            DeductHP(gameplay.Slave);
            nextReductionTime += interval;
        }

        void DeductHP(PlayerController player)
        {
            var body = player.BattleController;
            // The share is of maximum health, capped so that 1 point remains. With MaxHP 200 and a
            // share of 0.05 the loss is 10; at 6 health it is 5, and at 1 it is 0 and nothing is
            // deducted.
            var loss = FPMath.Min(body.MaxHP * share, body.CurrentHP - 1);
            if (loss.Raw > 0)
                body.ReduceHP(loss, BattleTransactionSource.TournamentSpecialMode);
        }
    }
}
