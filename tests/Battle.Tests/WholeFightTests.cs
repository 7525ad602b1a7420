/*
 * Runs whole matches, or just the stretch of one that matters, to guard determinism and what
 * carries over between rounds. StateHash is the main yardstick: equal input must give an equal
 * hash, and StateTrail names a member that differs when the states do not match. Smaller tests
 * cover the motion of a single move and the reading of an extra deck.
 */
using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Numerics;

/// <summary>Whole matches: the same on every machine, in every run, and in their replays.</summary>
public class WholeFightTests
{
    /// <summary>Another hash means other rules, under which stored replays and games of other versions no longer match.</summary>
    [Fact]
    public void The_same_bytes_lead_to_the_same_state()
    {
        var gameplay = TestFight.Start(seed: 7);
        var random = new Randomize();
        random.SetSeed(7);
        // Gives 0x12 most of the time and a random byte about once in twelve calls, so that odd
        // input is covered too. Both sides draw in turn from one generator, so the order of the
        // calls is part of the expected hash.
        byte Choose() => (byte)(random.Next(0, 12) == 0 ? random.Next(0, 256) : 0x12);
        for (var frame = 0; gameplay.IsRoundActive; frame++)
            gameplay.OnSyncUpdate(Choose(), Choose(), frame);
        // Makes sure that the fight was eventful enough for its hash to mean something.
        Assert.True(gameplay.Master.RoundStatistic.UsedCards.Count > 4 && gameplay.Slave.BattleController.WasHit);
        // Written as 16 hex digits, so that a failure shows the new hash. A change to the data or
        // moves in TestFight that alters this fight fails here too.
        Assert.Equal($"{BattleRules.Version:x16}", $"{gameplay.StateHash:x16}");
    }

    /// <summary>Two machines wait for a different number of steps before a round.</summary>
    [Fact]
    public void Perks_do_not_age_before_the_round()
    {
        var perk = TestFight.Data.EquipmentPerks[0] with
        {
            PerkCondition = TriggerCondition.PlayerHPMore, PerkConditionValue = "0.8", PerkExpiration = PerkExpirationType.ConditionFalse,
        };
        ulong Begin(int waitingSteps)
        {
            var gameplay = new MainGameplayManager(TestFight.Setup(TestFight.Fighter() with { EquipmentPerks = [new(perk, FP.Half)] }));
            gameplay.InitRound();
            gameplay.Step(waitingSteps);
            gameplay.SendStartRoundSignal();
            gameplay.Step(10);
            // Without this check, equal hashes could also come from a perk that never became
            // active.
            Assert.True(gameplay.Master.PerkController.OwnPerks[0].IsActive);
            return gameplay.StateHash;
        }
        Assert.Equal(Begin(3), Begin(40));
    }

    /// <summary>A round that is watched alone has no earlier round behind it.</summary>
    [Fact]
    public void A_hit_that_poise_endured_is_forgotten_with_its_round()
    {
        var gameplay = TestFight.Start();
        gameplay.Meet();
        gameplay.Master.Play("A-Cut");
        gameplay.Slave.Play("C-Sweep");
        // After 22 steps, or 440 ms, the A-Cut has landed at 340, while the C-Sweep, due at 600,
        // is still under way.
        gameplay.Step(22);
        Assert.True(gameplay.Slave.PlayerBattleState.GetHitState is { HitInfo: not null, IsRunning: false });
        gameplay.OnRoundEnd(gameplay.Master);
        gameplay.InitRound();
        Assert.Null(gameplay.Slave.PlayerBattleState.GetHitState.HitInfo);
    }

    [Fact]
    public void A_move_follows_its_speed_curve_and_its_direction()
    {
        // Fifty steps last 1000 ms. The first 200 ms of the move run at 50 percent and take 400;
        // the remaining 600 run at full speed, so the move stands at 200 + 600 = 800 ms. The entry
        // for Up replaces the Step of -0.3.
        Move shaped = new()
        {
            Action = "OffBalance", Length = 900, Step = -0.3m, StepByDirection = { ["Up"] = -1 }, Speed = [[0, 50], [200, 50]],
        };
        // The added move must win over the OffBalance that the list already holds.
        var body = new AnimationController(new([.. TestFight.Moves, shaped], WeaponType.LongSword));
        body.GoToState(AnimationState.OffBalance, new() { Direction = HitDirection.Up, AutoNextState = false });
        for (var step = 0; step < 50; step++)
            body.UpdateNetworkTime(MainGameplayManager.StepTime);
        Assert.Equal(0.8, (double)body.GetStateTime(), tolerance: 0.02);
        Assert.Equal(-1, (double)body.Transform.LocalPosition.Z, tolerance: 0.01);
    }

    [Fact]
    public void An_extra_deck_keeps_a_card_that_it_names_twice()
    {
        var boss = JsonText.Read<BossData>("""{"extra_card_deck": "A-Cut:3, A-Cut:x"}""")!;
        var cards = PlayerBattleData.GetExtraCards(TestFight.Data, boss.ExtraCardDeck);
        // The level "x" cannot be read and becomes 1, and the suffix keeps the two battle IDs
        // distinct.
        Assert.Equal([("A-Cut", 3), ("A-Cut_1", 1)], cards.Select(card => (card.BattleID, card.Level)));
    }

    [Fact]
    public void The_trail_names_what_differs()
    {
        StateTrail Follow(int damage)
        {
            var gameplay = TestFight.Start();
            gameplay.Slave.BattleController.ReduceHP(damage, BattleTransactionSource.Battle);
            gameplay.Step();
            var trail = new StateTrail(keepMembers: true);
            gameplay.Describe(trail);
            Assert.Equal(gameplay.StateHash, trail.Hash);
            return trail;
        }
        Assert.Null(StateTrail.FindDifference(Follow(10), Follow(10)));
        Assert.StartsWith("Slave.HP", StateTrail.FindDifference(Follow(10), Follow(11)));
    }

    [Fact]
    public void Many_fights_end_without_a_complaint()
    {
        using var complaints = new ThreadReports();
        for (var seed = 0; seed < 40; seed++)
            new SparringMatch(TestFight.Setup(), seed, skill: seed * 2).Run();
        Assert.Empty(complaints);
    }
}
