/*
 * Checks tournament scoring and special modes with figures small enough to follow by hand. The
 * scoring test attaches a TournamentScoringController to a match, lets the master play one card
 * and compares the totals before and after the round ends. The mode tests build a
 * TournamentSpecialModeController through Mode and Play, then either ask it directly or hand it to
 * a fight in its setup.
 */
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Numerics;

/// <summary>What a tournament counts, and what it changes.</summary>
public class TournamentTests
{
    static TournamentSpecialModeLiveops Mode(SpecialModeType type, string value1, string value2 = "") =>
        new() { LiveOpsID = type.Value, SpecialModeID = type.Value, SpecialValue1 = value1, SpecialValue2 = value2 };

    static TournamentSpecialModeController Play(params TournamentSpecialModeLiveops[] modes) => new(TestFight.Data, modes);

    [Theory]
    [InlineData(ScoringCase.Hit, 5 + 5)]
    [InlineData(ScoringCase.Flurry, 3 * (5 + 5 + 100))]
    [InlineData(ScoringCase.Blocked, 0)]
    [InlineData(ScoringCase.Knockdown, 5 + 5 + 1000)]
    public void Deeds_bring_points(ScoringCase deed, int points)
    {
        var setup = TestFight.Setup();
        var gameplay = new MainGameplayManager(setup);
        TournamentRuleLiveops Rule(ScoringRuleType type, int score, string param = "") =>
            new() { RuleID = type.Value, ScoreGiven = score, Param1 = param };
        // The controller is attached before InitRound, so TestFight.Start cannot be used here. The
        // 7 points for a Great Weapon must stay out, as both fighters carry a Long Sword. B-Flurry
        // lands three times at 5 + 5 + 100 each, which makes 330.
        var scoring = new TournamentScoringController(gameplay,
        [
            Rule(ScoringRuleType.AttackHit, 5), Rule(ScoringRuleType.AttackHitWeaponType, 5, "Long Sword"),
            Rule(ScoringRuleType.AttackHitWeaponType, 7, "Great Weapon"),
            Rule(ScoringRuleType.UseMultipleHitAttack, 100), Rule(ScoringRuleType.UseKnockdownAttack, 1000),
            Rule(ScoringRuleType.WinFlawlessRound, 10_000),
        ]);
        gameplay.SetSeed(1, 1, 1);
        gameplay.InitRound();
        gameplay.SendStartRoundSignal();
        gameplay.Meet();
        if (deed == ScoringCase.Blocked)
        {
            gameplay.Slave.Play("E-Block");
            // Four steps are 80 ms, when Block becomes active. The A-Cut lands about 340 ms later,
            // before the block ends at 730.
            gameplay.Step(4);
        }
        gameplay.Master.Play(deed switch { ScoringCase.Flurry => "B-Flurry", ScoringCase.Knockdown => "C-Sweep", _ => "A-Cut" });
        gameplay.Step(100);
        Assert.Equal(points, scoring.PlayerTotalScore);
        Assert.Equal(0, scoring.GetPlayerScore(gameplay.Slave));
        // The slave loses without having hit: a flawless round for the master.
        gameplay.OnRoundEnd(gameplay.Master);
        Assert.Equal(points + 10_000, scoring.PlayerTotalScore);
    }

    public enum ScoringCase { Hit, Flurry, Blocked, Knockdown }

    [Fact]
    public void Each_kind_of_mode_applies_once_and_costs_add_up()
    {
        // An attack pays 3 - 2 = 1 extra, because the second ExtraStaminaCost finds its kind
        // already taken. The value "lots" is no number and is passed over without using up its
        // kind, so 1.5 takes effect.
        var mode = Play(Mode(SpecialModeType.ExtraStaminaCost, "3"), Mode(SpecialModeType.ExtraStaminaCost, "5", "Attack"),
            Mode(SpecialModeType.ReduceCardStaminaAttackCard, "2"), Mode(SpecialModeType.AttackDamageMultiplier, "lots"),
            Mode(SpecialModeType.AttackDamageMultiplier, "1.5"));
        var cards = TestFight.Fighter().Cards;
        Assert.Equal(1, mode.GetExtraStaminaCost(cards.First(card => card.IsAttack)));
        Assert.Equal(3, mode.GetExtraStaminaCost(cards.First(card => card.IsDefense)));
        Assert.Equal(FP.Ratio(3, 2), mode.DamageMultiplier);
    }

    [Fact]
    public void Health_goes_at_fixed_times_but_never_all_of_it()
    {
        var gameplay = TestFight.Start(TestFight.Setup() with { SpecialMode = Play(Mode(SpecialModeType.ReduceHPAtInterval, "2", "0.4")) });
        gameplay.Step(99);
        Assert.Equal(1000, gameplay.Slave.BattleController.CurrentHP);
        gameplay.Step(2);
        Assert.Equal(600, gameplay.Slave.BattleController.CurrentHP);
        // Each loss is 0.4 of full health, not of what is left: 1000, 600, 200, and then 1 instead
        // of a negative value.
        gameplay.Step(400);
        Assert.Equal(1, gameplay.Slave.BattleController.CurrentHP);
        Assert.True(gameplay.IsRoundActive);
    }
}
