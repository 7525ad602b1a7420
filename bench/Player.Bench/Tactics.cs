/*
 * Holds three ways of playing on top of Tactic, which calls Act only while the fighter is free and
 * no defence waits or holds. ClumsyTactic acts at random and pauses often, ThoughtfulTactic looks
 * for openings and plans its defences, and UnguardedTactic follows one of 36 fixed combinations
 * without defending. They keep their timing as frame numbers up to which something holds, and set
 * these back or anew in OnRound.
 */
using Quenvar.Numerics;

namespace Quenvar.Bench;

/// <summary>A newcomer: reacts after 350 ms, defends against one attack in five, and does something useful half of the time.</summary>
sealed class ClumsyTactic(PlayerController self, int seed) : Tactic(self, seed)
{
    /// <summary>
    /// In steps of 20 ms: a reaction of 360 ms, and up to 160 ms too early or too late.
    /// </summary>
    const int Reaction = 18, Error = 8;

    int restUntil;

    protected override void OnRound() => Rest(20);

    protected override void OnEnemyCard(PlayerBattleCard card)
    {
        if (Random.Next(5) == 0)
            Defend(card, Reaction, Error);
    }

    /// <summary>
    /// The rest only holds back this method. A planned defence is played by the base class even
    /// during it.
    /// </summary>
    protected override void Act()
    {
        if (Now < restUntil)
            return;
        var isUseful = Random.Next(2) == 0;
        var supports = Playable.Where(card => card.CardType == CardType.Support && Distance > 2 && !(card.IsHealCard && IsHealthy));
        // Half of the time it wants a useful card, a quarter of the time any card it can pay for,
        // and otherwise none. With nothing to pick it walks.
        if (Pick(isUseful ? Blows.Concat(supports) : Random.Next(2) == 0 ? Playable : []) is { } card)
        {
            Play(card);
            Rest(18);
            return;
        }
        Walk(isUseful ? BattleMovementType.Forward : (BattleMovementType)Random.Next(3));
        restUntil = Now + (isUseful ? 10 : Random.Next(10, 30));
    }

    /// <summary>
    /// The limit is exclusive, so a rest lasts at most 59 steps, or 1.18 seconds.
    /// </summary>
    void Rest(int least) => restUntil = Now + Random.Next(least, 60);
}

/// <summary>
/// Defends after 200 ms with what holds, strikes into openings, or else from where a step back comes too late, and keeps stamina for a
/// defence.
/// </summary>
sealed class ThoughtfulTactic : Tactic
{
    const int Reaction = 10, Error = 1;

    static readonly FP enoughStamina = 5;
    /// <summary>
    /// Used for how far the opponent gets away. A wind-up of 0.6 s leaves him 0.3 s after he has
    /// seen it, so the blow must reach 0.6 further than the present distance.
    /// </summary>
    static readonly FP walkingSpeed = 2;

    /// <summary>Seconds until the opponent steps back.</summary>
    static readonly FP sight = FP.Ratio(3, 10);

    /// <summary>
    /// The frame until which the opponent counts as open after a successful defence or a hit.
    /// </summary>
    int openUntil;

    public ThoughtfulTactic(PlayerController self, int seed) : base(self, seed)
    {
        // A successful defence gives 0.9 seconds to strike back.
        self.PlayerBattleState.DefenseState.DefenseSuccess += _ => openUntil = Now + 45;
        // A hit that is not blocked sets the opening to half a second from now, even if a longer
        // one was running. A blocked one leaves it as it was.
        self.HitLanded += hit => openUntil = hit.BlockResult == BlockResultType.Blocked ? openUntil : Now + 25;
    }

    protected override void OnRound() => openUntil = 0;

    protected override void OnEnemyCard(PlayerBattleCard card)
    {
        if (Random.Next(100) < 92)
            Defend(card, Reaction, Error, isWise: true);
    }

    /// <summary>
    /// The first branch that fits wins, so the order is the priority: escape a blow, break a
    /// defence, use an opening, support from afar, draw an attack, recover stamina, and only then
    /// attack unprovoked. That last attack must leave at least 1 stamina.
    /// </summary>
    protected override void Act()
    {
        var state = Enemy.PlayerBattleState;
        var isOpen = Now < openUntil || (state.IsAttacking && !state.IsHitting)
            || state.SupportState.IsRunning || state.GetHitState.IsRunning;
        if (!isOpen && state.IsHitting)
            Walk(BattleMovementType.Backward);
        else if (!isOpen && state.DefenseState is { IsRunning: true, DefenseCategory: var category })
            PlayOr(Blows.FirstOrDefault(card => IsBreaking(card, category)), BattleMovementType.None);
        else if (isOpen && GetQuickest(Blows) is { } blow)
            Play(blow);
        else if (Distance > FP.Ratio(26, 10) && Playable.FirstOrDefault(card => card.CardType == CardType.Support
            && !(card.IsHealCard && IsHealthy)) is { } support)
            Play(support);
        else if (!Hand.Any(card => card.IsAttack) && Stamina > enoughStamina)
            PlayCheapest();
        else if (Stamina < enoughStamina)
            Walk(IsCornered ? BattleMovementType.None : BattleMovementType.Backward);
        else
            PlayOr(GetQuickest(Blows.Where(card => Stamina - card.BattleStaminaCost >= 1 && IsSure(card))), BattleMovementType.Forward);
    }

    /// <summary>Whether a blow lands even if the opponent steps back when he sees it.</summary>
    bool IsSure(PlayerBattleCard card) => Enemy.Gameplay.BattleRange.IsBorderReached(Enemy)
        || Distance + FPMath.Max(GetWindUp(Self, card) - sight, 0) * walkingSpeed <= TimingPredictor.GetReach(Self, card);

    void PlayOr(PlayerBattleCard? card, BattleMovementType way)
    {
        if (card != null)
            Play(card);
        else
            Walk(way);
    }

    /// <summary>
    /// Weighs damage against time, with 0.4 s added to the wind-up. Damage 60 after 0.1 s gives 120
    /// and beats damage 100 after 0.6 s, which gives 100. Returns null when there are no blows.
    /// </summary>
    PlayerBattleCard? GetQuickest(IEnumerable<PlayerBattleCard> blows) =>
        blows.MaxBy(card => GetDamage(card) / (FP.Ratio(4, 10) + GetWindUp(Self, card)));
}

/// <summary>
/// Never defends, and plays other cards than attacks only to draw new ones. <see cref="Combinations"/> vary what it strikes with, when it
/// strikes and how it walks in between.
/// </summary>
sealed class UnguardedTactic : Tactic
{
    enum Blow { Any, Quickest, Biggest, Cheapest }
    enum Moment { Always, FullStamina, AfterAttack }
    enum Way { Forward, BackAfterBlow, AwayWithLead }

    /// <summary>
    /// Four blows, three moments and three ways give 36 entries, and the first is named "Any Always
    /// Forward". Each seat creates a new tactic for its fighter, so matches share no state.
    /// </summary>
    public static readonly (string Name, SparringSeat Player)[] Combinations =
    [
        .. from blow in Enum.GetValues<Blow>()
           from moment in Enum.GetValues<Moment>()
           from way in Enum.GetValues<Way>()
           select ($"{blow} {moment} {way}",
               (SparringSeat)((fighter, seed) => new UnguardedTactic(fighter, seed, blow, moment, way).Enter())),
    ];

    readonly Blow blow;
    readonly Moment moment;
    readonly Way way;
    int backUntil, openUntil;
    bool isSpending;

    UnguardedTactic(PlayerController self, int seed, Blow blow, Moment moment, Way way) : base(self, seed)
    {
        (this.blow, this.moment, this.way) = (blow, moment, way);
        // The end of an enemy attack opens 0.4 seconds for the AfterAttack moment. Other cards
        // leave a running opening alone.
        Enemy.CardUseEnded += (card, _, _) => openUntil = card.IsAttack ? Now + 20 : openUntil;
    }

    protected override void OnRound() => (backUntil, openUntil, isSpending) = (0, 0, false);

    protected override void Act()
    {
        // Starts to spend within 1 of full stamina and goes on until less than 2 is left. With a
        // maximum of 10 it starts at 9. A single limit would let it stop again after one card.
        isSpending = Stamina >= Self.BattleController.MaxStamina - 1 || (isSpending && Stamina >= 2);
        // Without an attack in the hand there is nothing to strike with, so drawing comes before
        // all walking.
        if (!Hand.Any(card => card.IsAttack))
        {
            PlayCheapest();
        }
        else if (IsLeaving && !IsCornered)
        {
            // At the border there is no room to retreat, so a cornered fighter goes on to the
            // branches below.
            Walk(BattleMovementType.Backward);
        }
        else if (!IsTime)
        {
            Walk(Distance < 3 ? BattleMovementType.Backward : BattleMovementType.None);
        }
        else if (Choose() is { } card)
        {
            Play(card);
            // Set after each card, but only BackAfterBlow reads it, to retreat for 1.5 seconds.
            backUntil = Now + 75;
        }
        else
        {
            // No attack is both affordable and in reach, or the biggest one is not, so it closes
            // in.
            Walk(BattleMovementType.Forward);
        }
    }

    bool IsTime => moment switch
    {
        Moment.FullStamina => isSpending,
        Moment.AfterAttack => Now < openUntil || Enemy.PlayerBattleState is { IsAttacking: true, IsHitting: false },
        _ => true,
    };

    bool IsLeaving => way switch
    {
        Way.BackAfterBlow => Now < backUntil,
        Way.AwayWithLead => Self.BattleController.CurrentHP > Enemy.BattleController.CurrentHP,
        _ => false,
    };

    /// <summary>
    /// Null when no blow fits. For Biggest, the strongest attack of the whole hand must itself be
    /// playable and in reach; a weaker one is not taken instead.
    /// </summary>
    PlayerBattleCard? Choose() => blow switch
    {
        Blow.Quickest => Blows.MinBy(card => GetWindUp(Self, card)),
        // Waits for the stamina that the biggest one of the hand costs.
        Blow.Biggest => Blows.FirstOrDefault(card => card == Hand.Where(card => card.IsAttack).MaxBy(GetDamage)),
        Blow.Cheapest => Blows.MinBy(card => card.BattleStaminaCost),
        _ => Pick(Blows),
    };
}
