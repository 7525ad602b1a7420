using Quenvar.Numerics;

namespace Quenvar.Bench;

/// <summary>A newcomer: reacts after 350 ms, defends against one attack in five, and does something useful half of the time.</summary>
sealed class ClumsyTactic(PlayerController self, int seed) : Tactic(self, seed)
{
    const int Reaction = 18, Error = 8;

    int restUntil;

    protected override void OnRound() => Rest(20);

    protected override void OnEnemyCard(PlayerBattleCard card)
    {
        if (Random.Next(5) == 0)
            Defend(card, Reaction, Error);
    }

    protected override void Act()
    {
        if (Now < restUntil)
            return;
        var isUseful = Random.Next(2) == 0;
        var supports = Playable.Where(card => card.CardType == CardType.Support && Distance > 2 && !(card.IsHealCard && IsHealthy));
        if (Pick(isUseful ? Blows.Concat(supports) : Random.Next(2) == 0 ? Playable : []) is { } card)
        {
            Play(card);
            Rest(18);
            return;
        }
        Walk(isUseful ? BattleMovementType.Forward : (BattleMovementType)Random.Next(3));
        restUntil = Now + (isUseful ? 10 : Random.Next(10, 30));
    }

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
    static readonly FP walkingSpeed = 2;

    /// <summary>Seconds until the opponent steps back.</summary>
    static readonly FP sight = FP.Ratio(3, 10);

    int openUntil;

    public ThoughtfulTactic(PlayerController self, int seed) : base(self, seed)
    {
        self.PlayerBattleState.DefenseState.DefenseSuccess += _ => openUntil = Now + 45;
        self.HitLanded += hit => openUntil = hit.BlockResult == BlockResultType.Blocked ? openUntil : Now + 25;
    }

    protected override void OnRound() => openUntil = 0;

    protected override void OnEnemyCard(PlayerBattleCard card)
    {
        if (Random.Next(100) < 92)
            Defend(card, Reaction, Error, isWise: true);
    }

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

    PlayerBattleCard? GetQuickest(IEnumerable<PlayerBattleCard> blows) =>
        blows.MaxBy(card => GetDamage(card) / (FP.Ratio(4, 10) + GetWindUp(Self, card)));
}

/// <summary>One blow, then back out of reach, and again.</summary>
sealed class HitAndBackTactic(PlayerController self, int seed) : Tactic(self, seed)
{
    int backUntil;

    protected override void OnRound() => backUntil = 0;

    protected override void Act()
    {
        if (Now < backUntil && !IsCornered)
        {
            Walk(BattleMovementType.Backward);
        }
        else if (Blows.MaxBy(GetDamage) is { } blow)
        {
            Play(blow);
            backUntil = Now + 75;
        }
        else if (!Hand.Any(card => card.IsAttack))
        {
            PlayCheapest();
        }
        else
        {
            Walk(Stamina >= 4 ? BattleMovementType.Forward : BattleMovementType.Backward);
        }
    }
}

/// <summary>Waits for the stamina that the biggest attack of the hand costs, and plays nothing else.</summary>
sealed class BiggestBlowTactic(PlayerController self, int seed) : Tactic(self, seed)
{
    protected override void Act()
    {
        if (Hand.Where(card => card.IsAttack).MaxBy(GetDamage) is not { } biggest)
            PlayCheapest();
        else if (Blows.Contains(biggest))
            Play(biggest);
        else if (Playable.Contains(biggest))
            Walk(BattleMovementType.Forward);
        else
            Walk(Distance < 3 ? BattleMovementType.Backward : BattleMovementType.None);
    }
}

/// <summary>Walks forward and presses whatever lights up.</summary>
sealed class MasherTactic(PlayerController self, int seed) : Tactic(self, seed)
{
    protected override void Act()
    {
        if (Pick(Playable) is { } card)
            Play(card);
        else
            Walk(BattleMovementType.Forward);
    }
}
