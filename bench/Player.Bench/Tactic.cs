using Quenvar.Numerics;

namespace Quenvar.Bench;

/// <summary>
/// A way of playing, as far as it can be put into rules. It sees what a player sees, and decides on one card or one direction whenever its
/// fighter is free. <see cref="All"/> names them.
/// </summary>
abstract class Tactic(PlayerController self, int seed)
{
    protected const int StepsPerSecond = 50;

    public static readonly IReadOnlyDictionary<string, SparringSeat> All = new Dictionary<string, SparringSeat>
    {
        ["clumsy"] = (fighter, seed) => new ClumsyTactic(fighter, seed).Enter(),
        ["average"] = SparringMatch.SimplePlayer(skill: 50),
        ["thoughtful"] = (fighter, seed) => new ThoughtfulTactic(fighter, seed).Enter(),
    };

    /// <summary>A defence that waits for its moment.</summary>
    PlayerBattleCard? answer;
    int answerFrame;

    protected PlayerController Self => self;
    protected PlayerController Enemy => self.Other;
    protected Random Random { get; } = new(seed);
    protected int Now => self.Gameplay.CurrentNetworkFrame;
    protected FP Distance => self.Gameplay.BattleRange.GetPlayersDistance();
    protected FP Stamina => self.BattleController.CurrentStamina;
    protected bool IsHealthy => self.BattleController.CurrentHP > self.BattleController.MaxHP * FP.Ratio(7, 10);
    protected bool IsCornered => self.Gameplay.BattleRange.IsBorderReached(self);

    /// <summary>The cards of the hand without the next one.</summary>
    protected IEnumerable<PlayerBattleCard> Hand => self.Deck.HandCards.Where(card => card != self.Deck.GetNextCard());
    protected IEnumerable<PlayerBattleCard> Playable => Hand.Where(card => card.BattleStaminaCost <= Stamina);
    protected IEnumerable<PlayerBattleCard> Blows => Playable.Where(card => card.IsAttack && SparringPlayer.IsReaching(self, card));

    public Action Enter()
    {
        Enemy.CardUseStarted += OnEnemyCard;
        self.Gameplay.RoundStart += () =>
        {
            answer = null;
            OnRound();
        };
        return Update;
    }

    protected virtual void OnRound()
    {
    }

    protected virtual void OnEnemyCard(PlayerBattleCard card)
    {
    }

    /// <summary>Decides while the fighter is free and no defence waits or holds.</summary>
    protected abstract void Act();

    void Update()
    {
        if (!self.Gameplay.IsRoundActive || !self.PlayerBattleState.IsReadyForInput)
            return;
        if (answer is { } card)
        {
            Walk(BattleMovementType.None);
            if (Now < answerFrame)
                return;
            answer = null;
            if (Playable.Contains(card))
                self.SendCard(card);
        }
        else if (!(self.PlayerBattleState.DefenseState.IsBlockActive && Enemy.PlayerBattleState.IsHitting))
        {
            Act();
        }
    }

    protected void Walk(BattleMovementType way) => self.SetMovementDirection(way);

    protected void Play(PlayerBattleCard card)
    {
        Walk(BattleMovementType.None);
        self.SendCard(card);
    }

    /// <summary>Plays the cheapest card, only to draw another one.</summary>
    protected void PlayCheapest()
    {
        if (Playable.MinBy(card => card.BattleStaminaCost) is { } card)
            Play(card);
    }

    protected T? Pick<T>(IEnumerable<T> items) where T : class =>
        items.ToArray() is { Length: > 0 } all ? all[Random.Next(all.Length)] : null;

    protected static FP GetDamage(PlayerBattleCard card) =>
        card.AttackParams!.Damage * Math.Max(1, card.ActionsConfig.GetHitDistanceRatios.Length);

    /// <summary>Seconds from the choice of an attack to its first blow.</summary>
    public static FP GetWindUp(PlayerController fighter, PlayerBattleCard card) =>
        fighter.AnimationController.GetEventTime(card.ActionsConfig.AttackType!.AnimationState, AnimationEventType.HitStart);

    protected static bool IsBreaking(PlayerBattleCard attack, CardDefenseCategory? defence) =>
        (attack.ActionsConfig.BreakingDefense == defence && attack.AttackParams!.BreakDefenseChance > FP.Half)
        || attack.ActionsConfig.IgnoringDefense == defence
        || (defence == CardDefenseCategory.Dodge && !attack.ActionsConfig.Dodgeable);

    /// <summary>Plans a defence for the first blow of an attack.</summary>
    /// <param name="reaction">The steps that pass before it can be played.</param>
    /// <param name="error">By how many steps it may be played too early or too late.</param>
    /// <param name="isWise">Only one that the attack does not break, and that still comes in time.</param>
    protected void Defend(PlayerBattleCard attack, int reaction, int error, bool isWise = false)
    {
        if (!attack.IsAttack || Distance > TimingPredictor.GetReach(Enemy, attack) + FP.Ratio(3, 10))
            return;
        var blow = GetWindUp(Enemy, attack);
        answer = Pick(Playable.Where(card => card.IsDefense && (isWise
            ? !IsBreaking(attack, card.ActionsConfig.DefenseCategory) && GetStep(card) >= reaction - 2
            : attack.ActionsConfig.Dodgeable || card.ActionsConfig.DefenseCategory != CardDefenseCategory.Dodge)));
        if (answer != null)
            answerFrame = Now + Math.Max(reaction, GetStep(answer) + Random.Next(-error, error + 1));

        int GetStep(PlayerBattleCard card) => (int)((blow - SparringPlayer.GetLead(self, card)) * StepsPerSecond);
    }
}
