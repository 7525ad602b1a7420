/*
 * Drives a computer fighter through lazy sequences in which each yielded value is the walking
 * direction for one step. Update picks a sequence when the fighter is ready and advances it by one
 * value; OnEnemyCard, ForceCard and a pending moveset replace the running one through Start. The
 * code of a part runs only when the sequence reaches it, so a combo card is chosen from the hand
 * as it is then. OnCardEnded records in successfulCard whether a card worked, and combos depend on
 * that.
 */
namespace Quenvar.Lirra.Battle;

using Steps = IEnumerable<BattleMovementType>;

/// <summary>
/// The decisions of a computer opponent. It follows one pattern at a time: a sequence of walks, pauses and cards, which gives
/// the direction to walk in for each step of the fight.
/// </summary>
public sealed class PatternBehaviour(PlayerController self, AIConfig config, Random random)
{
    /// <summary>
    /// Must match the rate at which CurrentNetworkFrame counts, since ToSteps results are added to
    /// Now.
    /// </summary>
    const int StepsPerSecond = 50;
    const float DefaultPause = 3;

    /// <summary>Seconds until a hand without a useful card is checked again.</summary>
    const float RetryDelay = .4f;

    /// <summary>Seconds without a card after which a hand with nothing useful in it is played anyway.</summary>
    const float StallLimit = 2.5f;

    /// <summary>Metres that a fighter walks backwards in a second, roughly.</summary>
    static readonly FP retreatSpeed = 2;

    readonly CardSelector selector = new(self, config, random);
    readonly TimingPredictor timing = new(self);

    /// <summary>The weight of each pattern; without any in the configuration, all are equal.</summary>
    readonly Dictionary<AIPattern, int> patterns = self.Gameplay.Setup.Data.AIPatterns
        .Where(pattern => config.Patterns.Count == 0 || config.Patterns.ContainsKey(pattern.ID))
        .ToDictionary(pattern => pattern, pattern => config.Patterns.GetValueOrDefault(pattern.ID, 1));

    IEnumerator<BattleMovementType>? current;
    int restUntil;
    bool isPaused;

    /// <summary>The last card, if it worked.</summary>
    PlayerBattleCard? successfulCard;

    int Now => self.Gameplay.CurrentNetworkFrame;
    FP Distance => self.Gameplay.BattleRange.GetPlayersDistance();
    bool IsReady => self.PlayerBattleState.IsReadyForInput;

    bool HasCounterStamina => self.BattleController.CurrentStamina >= config.CounterStaminaBenchmark;

    public void Reset()
    {
        Stop();
        restUntil = 0;
    }

    public void SetPaused(bool value)
    {
        // Update still advances a running sequence during a pause, which is how a card from
        // ForceCard gets played.
        isPaused = value;
        if (isPaused)
            Stop();
    }

    public void ForceCard(PlayerBattleCard card) => Start([Play(() => card)]);

    /// <summary>One step of the fight.</summary>
    public void Update()
    {
        if (IsReady && !isPaused)
            ChoosePattern();
        // The sequence goes on while the fighter is not ready, as Play does its waiting in those
        // steps; only the direction is withheld below.
        if (current?.MoveNext() == false)
            Stop();
        self.SetMovementDirection(IsReady && current != null ? current.Current : BattleMovementType.None);
    }

    void Start(IEnumerable<Steps> parts)
    {
        Stop();
        current = parts.SelectMany(part => part).GetEnumerator();
    }

    void Stop()
    {
        // Disposing runs the finally block of PlayMoveset, so a moveset that is cut short is ended
        // too.
        current?.Dispose();
        current = null;
        successfulCard = null;
    }

    void ChoosePattern()
    {
        // A pending moveset breaks into a running pattern, which is otherwise left to finish.
        // During the rest after a card the fighter only backs off, and only when nearer than
        // RetreatMin.
        if (self.MovesetController?.PendingSet != null)
            Start([PlayMoveset(self.MovesetController)]);
        else if (current != null)
            return;
        else if (Now >= restUntil)
            Start(Follow(RandomUtils.WeightedRandom(patterns, random)));
        else if (Distance < FP.FromFloat(config.RetreatMin))
            Start([GoBack()]);
    }

    /// <summary>Without a pattern it plays one card.</summary>
    IEnumerable<Steps> Follow(AIPattern? pattern)
    {
        var isBegun = false;
        foreach (var action in pattern?.GetActions() ?? [new AICardAction([])])
        {
            yield return action switch
            {
                AIWalkAction walk => Go(walk),
                AIDelayAction delay => Wait(Draw(delay.MinDuration ?? 0, delay.MaxDuration ?? 0)),
                AICardAction { IsCombo: true } card => Play(() => ChooseCombo(card.CardTypes)),
                _ => Play(() => ChooseOpening(((AICardAction)action).CardTypes)),
            };
            if (isBegun || action is not AICardAction)
                continue;
            isBegun = true;
            foreach (var combo in GetCombos())
                yield return combo;
        }
    }

    /// <summary>
    /// The number of combos includes both limits: 1 and 3 give 1, 2 or 3, and a maximum below the
    /// minimum gives the minimum.
    /// </summary>
    IEnumerable<Steps> GetCombos() =>
        Enumerable.Range(0, random.Next(config.ComboDepthMin, Math.Max(config.ComboDepthMin, config.ComboDepthMax) + 1))
            .Select(_ => Play(() => ChooseCombo([])));

    /// <summary>The card that a combo may follow: the last one if it worked, or a successful defence that still runs.</summary>
    PlayerBattleCard? Followed => successfulCard ??
        (self.PlayerBattleState.DefenseState is { IsDefenseSuccess: true, CurrentCard: var card } ? card : null);

    /// <summary>
    /// The stall limit is 2.5 * 50 = 125 steps. ChooseLeastUseful does not look at stamina, so Play
    /// has to compare the cost before it sends the card.
    /// </summary>
    PlayerBattleCard? ChooseOpening(CardType[] types) =>
        selector.ChooseOpening(types) ?? (Now - self.LatestCardUseFrame > ToSteps(StallLimit) ? selector.ChooseLeastUseful() : null);

    PlayerBattleCard? ChooseCombo(CardType[] types) => Followed is { } previous ? selector.ChooseCombo(types, previous) : null;

    public void OnCardEnded(PlayerBattleCard card, bool isInterrupted, bool isSuccessDefense)
    {
        // An attack must have dealt at least 1 damage; without hit info the comparison is with
        // null and gives false.
        var hasWorked = card.IsDefense ? isSuccessDefense
            : !isInterrupted && (!card.IsAttack || self.BattleController.AttackHitInfo?.FinalDamage >= 1);
        successfulCard = hasWorked ? card : null;
    }

    /// <summary>Answers after a human reaction time. Without an answer the fighter backs out of the card's range.</summary>
    public void OnEnemyCard(PlayerBattleCard card)
    {
        if (!IsReady || isPaused)
            return;
        var isThreat = card.IsAttack ? Distance <= TimingPredictor.GetReach(self.Other, card)
            : !card.IsDefense || Distance <= config.CounterRange;
        if (isThreat && HasCounterStamina && selector.ChooseCounter(card) is { } answer)
        {
            var isMeantToWork = random.NextSingle() <= config.DefenseSuccessRate;
            var reaction = Draw(config.MinReactionTime, config.MaxReactionTime);
            // The reaction time is a lower limit: an answer due in 0.2 s with a reaction of 0.35 s
            // waits 0.35 s, which is 17 whole steps.
            var delay = Math.Max((float)timing.GetCounterTime(card, answer, isMeantToWork), reaction);
            Start([Wait(delay), Play(() => answer), .. GetCombos(), GoBack()]);
        }
        else
        {
            Start([GoBack((float)(TimingPredictor.GetRange(self.Other, card) / self.Gameplay.BattleRange.StopRangePercent))]);
        }
    }

    /// <summary>Walks to where the card is useful, plays it, and waits for its end.</summary>
    Steps Play(Func<PlayerBattleCard?> choose)
    {
        while (!IsReady)
            yield return BattleMovementType.None;
        if (choose() is not { } card)
        {
            // The sequence goes on to its next part, but a combo there finds nothing to follow
            // unless a successful defence still runs. Max keeps a longer rest set by an earlier
            // card.
            successfulCard = null;
            restUntil = Math.Max(restUntil, Now + ToSteps(RetryDelay));
            yield break;
        }
        while (IsTooFar(card) is var isTooFar && (isTooFar || !IsReady))
            yield return isTooFar ? BattleMovementType.Forward : BattleMovementType.None;
        if (card.BattleStaminaCost > self.BattleController.CurrentStamina)
            yield break;
        self.SendCard(card);
        // One step passes before IsReady is read again; a state that the sent card has not changed
        // yet would end the wait at once.
        yield return BattleMovementType.None;
        while (!IsReady || IsGuarding)
            yield return BattleMovementType.None;
        // A pause of 0 or less becomes 3 s, or 150 steps. Cards left in the same sequence do not
        // wait for it, since ChoosePattern reads restUntil only when nothing runs.
        var pause = Draw(config.IdleTimeoutMin, config.IdleTimeoutMax);
        restUntil = Now + ToSteps(pause > 0 ? pause : DefaultPause);
    }

    bool IsTooFar(PlayerBattleCard card)
    {
        var range = self.Gameplay.BattleRange;
        if (!card.ActionsConfig.WalkTowardEnemy || range.IsTouching())
            return false;
        // Only the part beyond DefaultRange is scaled. With a reach of 5, a DefaultRange of 1 and
        // a factor of 0.8 this gives 4 * 0.8 + 1 = 4.2. An enemy running away at distance 3.5
        // counts as 4.5 for a card that starts after 0.5 s, so the fighter walks closer first.
        var reach = (TimingPredictor.GetReach(self, card) - BattleRange.DefaultRange) * range.StopRangePercent + BattleRange.DefaultRange;
        var isFleeing = self.Other is { MoveDirection: BattleMovementType.Backward, PlayerBattleState.MoveState.IsRunning: true };
        return Distance + (isFleeing ? TimingPredictor.GetStart(self, card) * retreatSpeed : FP.Zero) > reach;
    }

    /// <summary>Keeps a block while the enemy attacks.</summary>
    bool IsGuarding => self.PlayerBattleState.DefenseState.IsBlockActive && self.Other.PlayerBattleState.IsHitting;

    /// <summary>The cards of a moveset that do not exist are replaced by any.</summary>
    Steps PlayMoveset(SpecialMovesetController movesets)
    {
        movesets.StartMoveset();
        var set = movesets.ActiveSet!;
        try
        {
            for (var i = 0; i < set.Data.Cards.Length; i++)
            {
                var (isOpening, card) = (i == 0, self.Deck.GetCardByBattleID(set.Data.Cards[i], isExtra: true));
                // The first card needs nothing before it; a later one is played only if Followed
                // finds a card that worked.
                foreach (var step in Play(() => isOpening || Followed != null ? card ?? selector.ChooseOpening([]) : null))
                    yield return step;
            }
        }
        finally
        {
            // If another set has become active meanwhile, it must not be ended here.
            if (movesets.ActiveSet == set)
                movesets.EndMoveset();
        }
    }

    Steps Wait(float seconds)
    {
        // The end is fixed when the sequence gets here, not when Wait is called. A wait shorter
        // than one step, such as 0.01 s, takes none.
        for (var end = Now + ToSteps(seconds); Now < end;)
            yield return BattleMovementType.None;
    }

    Steps Go(AIWalkAction walk)
    {
        // With only MinDistance given, say 4, the pair is (4, 0), and Draw returns exactly 4
        // because the maximum is not above the minimum.
        var (min, max) = (walk.MinDistance, walk.MaxDistance) switch
        {
            (null, null) when walk.IsForward => (config.ApproachMin, config.ApproachMax),
            (null, null) => (config.RetreatMin, config.RetreatMax),
            var (from, to) => (from ?? 0, to ?? 0),
        };
        var distance = FP.FromFloat(Draw(min, max));
        var range = self.Gameplay.BattleRange;
        // Touching or the border ends a walk whose drawn distance cannot be reached.
        while (!(walk.WaitsForStamina && HasCounterStamina) &&
            (walk.IsForward ? Distance >= distance && !range.IsTouching()
                : Distance <= distance && !range.IsBorderReached(self)))
            yield return walk.IsForward ? BattleMovementType.Forward : BattleMovementType.Backward;
    }

    Steps GoBack(float? distance = null) => Go(new(IsForward: false, WaitsForStamina: false, distance, null));

    float Draw(float min, float max) => max > min ? min + (max - min) * random.NextSingle() : min;

    static int ToSteps(float seconds) => (int)(seconds * StepsPerSecond);
}
