namespace Quenvar.Lirra.Battle;

/// <summary>
/// A simple computer player for testing the rules: walks up to the opponent, plays cards within reach, and answers some attacks in time. It
/// uses only what a player can see, and has a random generator of its own.
/// </summary>
public sealed class SparringPlayer
{
    const int StepsPerSecond = 50;

    readonly PlayerController self;
    readonly Randomize random = new();
    readonly int skill;
    PlayerBattleCard? answer;
    int answerFrame;
    int restUntil;

    /// <param name="skill">The percentage of attacks that it answers.</param>
    public SparringPlayer(PlayerController self, int seed, int skill = 50)
    {
        this.self = self;
        this.skill = skill;
        random.SetSeed(seed);
        // Attacks soon after a successful defence.
        self.PlayerBattleState.DefenseState.DefenseSuccess += _ => restUntil = Frame + random.Next(5, 25);
        self.Other.CardUseStarted += OnEnemyCard;
        self.Gameplay.RoundStart += () =>
        {
            answer = null;
            restUntil = random.Next(10, 40);
        };
    }

    int Frame => self.Gameplay.CurrentNetworkFrame;
    FP Distance => self.Gameplay.BattleRange.GetPlayersDistance();

    /// <summary>The cards that can be played now.</summary>
    IEnumerable<PlayerBattleCard> Playable => self.Deck.HandCards.Where(card =>
        card != self.Deck.GetNextCard() && card.BattleStaminaCost <= self.BattleController.CurrentStamina);

    /// <summary>Decides the input of the coming step.</summary>
    public void Update()
    {
        if (!self.Gameplay.IsRoundActive || !self.PlayerBattleState.IsReadyForInput)
            return;
        if (answer != null)
        {
            self.SetMovementDirection(BattleMovementType.None);
            if (Frame < answerFrame)
                return;
            if (Playable.Contains(answer))
                self.SendCard(answer);
            answer = null;
        }
        else if (Frame >= restUntil && !(self.PlayerBattleState.DefenseState.IsBlockActive && self.Other.PlayerBattleState.IsHitting))
        {
            Act();
        }
    }

    void Act()
    {
        var cards = Playable.Where(card => card.IsAttack ? IsReaching(self, card) : IsUseful(card)).ToArray();
        if (cards.Length > 0)
        {
            self.SetMovementDirection(BattleMovementType.None);
            self.SendCard(cards[random.Next(0, cards.Length)]);
            restUntil = Frame + random.Next(10, 90 - skill / 2);
        }
        else
        {
            var isTired = self.BattleController.CurrentStamina < 3;
            self.SetMovementDirection(!isTired ? BattleMovementType.Forward
                : Distance < FP.Ratio(26, 10) ? BattleMovementType.Backward : BattleMovementType.None);
            restUntil = Frame + 5;
        }
    }

    /// <summary>Whether the first hit would reach the opponent even if the opponent keeps retreating.</summary>
    public static bool IsReaching(PlayerController fighter, PlayerBattleCard card)
    {
        var (animation, move) = (fighter.AnimationController, card.ActionsConfig.AttackType!.AnimationState);
        var reach = animation.GetAttackRange(move) + BattleRange.DefaultRange + animation.GetTravel(move) * FP.Ratio(9, 10);
        var isBackingAway = fighter.Other is { MoveDirection: BattleMovementType.Backward, PlayerBattleState.MoveState.IsRunning: true };
        return fighter.Gameplay.BattleRange.GetPlayersDistance()
            + (isBackingAway ? animation.GetEventTime(move, AnimationEventType.HitStart) * 2 : FP.Zero) <= reach;
    }

    /// <summary>A support card needs distance; a healing card also needs missing health.</summary>
    bool IsUseful(PlayerBattleCard card) =>
        card.CardType == CardType.Support && Distance > 2 && !self.Other.PlayerBattleState.IsAttacking &&
        (!card.IsHealCard || self.BattleController.CurrentHP < self.BattleController.MaxHP * FP.Ratio(7, 10));

    /// <summary>Plans a defence so that it holds when the first blow lands.</summary>
    void OnEnemyCard(PlayerBattleCard card)
    {
        if (!card.IsAttack || random.Next(0, 100) >= skill)
            return;
        var enemy = self.Other.AnimationController;
        var move = card.ActionsConfig.AttackType!.AnimationState;
        if (enemy.GetEvent(move, AnimationEventType.HitStart) is not { } blow)
            return;
        var defenses = Playable.Where(defense => defense.IsDefense &&
            (card.ActionsConfig.Dodgeable || defense.ActionsConfig.DefenseCategory != CardDefenseCategory.Dodge)).ToArray();
        if (defenses.Length == 0)
            return;
        answer = defenses[random.Next(0, defenses.Length)];
        var noise = (100 - skill) / 8;
        var reaction = random.Next(9, 16);
        var delay = (int)((blow.Time - GetLead(self, answer)) * StepsPerSecond) + random.Next(-noise, noise + 1);
        answerFrame = Frame + Math.Max(reaction, delay);
    }

    /// <summary>Seconds from the choice of a defence until it surely holds.</summary>
    public static FP GetLead(PlayerController fighter, PlayerBattleCard card)
    {
        var (animation, move) = (fighter.AnimationController, card.ActionsConfig.DefenseType!.AnimationState);
        if (card.ActionsConfig.DefenseCategory == CardDefenseCategory.Parry)
            return animation.GetEventTime(move, AnimationEventType.ParryMidpoint) + FP.Ratio(1, 10);
        if (card.ActionsConfig.DefenseCategory == CardDefenseCategory.Dodge)
            return (animation.GetEventTime(move, AnimationEventType.DodgeStart)
                + animation.GetEventTime(move, AnimationEventType.DodgeEnd)) * FP.Half;
        return card.IsStepBack ? FP.Half : FP.Ratio(35, 100);
    }
}
