using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Numerics;

/// <summary>The rules by worked examples.</summary>
public class RuleTests
{
    sealed class ThreeQuarters : ITournamentSpecialMode
    {
        public FP DamageMultiplier => FP.Ratio(3, 4);
    }

    [Theory]
    [InlineData(100, false, false, 88)]
    [InlineData(100, false, true, 44)]
    [InlineData(300, false, false, 180)]
    [InlineData(300, true, false, 351)]
    public void Damage_follows_attack_defence_perks_and_block(int attack, bool isPVE, bool isBlocked, int expected)
    {
        var strong = new OwnedPerk(TestFight.Data.GetEquipmentPerkById("strong")!, FP.Ratio(1, 4));
        var gameplay = TestFight.Start(TestFight.Setup(
            TestFight.Fighter(new(1000, attack, 60, 4)) with { EquipmentPerks = [strong] }, TestFight.Fighter(new(1024, 100, 60, 4)))
            with { IsPVE = isPVE, SpecialMode = new ThreeQuarters() });
        gameplay.Step(2);
        var card = gameplay.Master.Deck.GetCardByBattleID("A-Cut")!;
        var hit = new BattleHitInfo(card, FP.Ratio(3, 2), FP.One, FP.One, TestFight.Data, false)
        {
            BlockResult = isBlocked ? BlockResultType.Blocked : BlockResultType.NotBlocked,
        };
        if (isBlocked)
            gameplay.Slave.PlayerBattleState.DefenseState.ActivateDefense(FP.Half);
        Assert.Equal(expected, (int)gameplay.Slave.BattleController.GetFinalDamage(hit, out _));
    }

    [Fact]
    public void Changes_of_a_step_are_judged_together()
    {
        var gameplay = TestFight.Start();
        var body = gameplay.Master.BattleController;
        var changes = 0;
        body.HPChanged += _ => changes++;
        body.ReduceHP(980, BattleTransactionSource.Battle);
        body.ProcessPendingTransactions();
        body.ReduceHP(30, BattleTransactionSource.Battle);
        body.ModifyHP(40, BattleTransactionSource.Battle, true);
        body.ProcessPendingTransactions();
        Assert.Equal((30, false, 2), ((int)body.CurrentHP, body.IsDead, changes));

        body.ModifyHP(2000, BattleTransactionSource.Battle, true);
        body.ModifyHP(FP.Half, BattleTransactionSource.Battle, false);
        body.ProcessPendingTransactions();
        Assert.Equal(1000, body.CurrentHP);
    }

    [Fact]
    public void Listeners_hear_all_rounds_of_a_fight()
    {
        var gameplay = new MainGameplayManager(TestFight.Setup());
        var (cards, changes) = (0, 0);
        gameplay.Master.CardUseStarted += _ => cards++;
        gameplay.Slave.BattleController.HPChanged += _ => changes++;
        for (var round = 1; round <= 2; round++)
        {
            gameplay.SetSeed(1, 1, 1);
            gameplay.InitRound();
            gameplay.SendStartRoundSignal();
            gameplay.Meet();
            gameplay.Master.Play("A-Cut");
            gameplay.Step(40);
            Assert.Equal((round, round), (cards, changes));
            gameplay.OnRoundEnd(gameplay.Slave);
        }
    }

    [Fact]
    public void An_opponent_who_may_not_kill_leaves_one_point()
    {
        var gameplay = TestFight.Start(TestFight.Setup(slave: TestFight.Fighter() with { IsAbleToKill = false }));
        gameplay.Master.BattleController.ReduceHP(5000, BattleTransactionSource.Overtime);
        gameplay.Step();
        Assert.Equal(1, gameplay.Master.BattleController.CurrentHP);
        Assert.Equal(999, gameplay.Master.RoundStatistic.DamageTaken.GetValue(BattleTransactionSource.Overtime));
    }

    [Fact]
    public void A_blow_lands_in_the_step_in_which_its_time_passes()
    {
        var gameplay = TestFight.Start();
        gameplay.Meet();
        var landed = -1;
        gameplay.Master.HitLanded += _ => landed = gameplay.CurrentNetworkFrame;
        gameplay.Master.Play("A-Cut");
        gameplay.Step(40);
        Assert.Equal(340 / 20, landed);
        Assert.True(gameplay.Slave.BattleController.CurrentHP < 1000);
    }

    [Theory]
    [InlineData("E-Block", 8, true, false)]
    [InlineData("F-Parry", 4, false, true)]
    [InlineData("G-Dodge", 8, false, false)]
    public void A_defence_in_time_does_its_work(string defence, int startStep, bool isSomeDamage, bool isDeflecting)
    {
        var gameplay = TestFight.Start();
        gameplay.Meet();
        var isSuccess = false;
        gameplay.Slave.CardUseEnded += (_, _, success) => isSuccess = success;
        gameplay.Master.Play("A-Cut");
        gameplay.Step(startStep);
        gameplay.Slave.Play(defence);
        gameplay.Step(25 - startStep);
        Assert.Equal(isDeflecting, gameplay.Master.PlayerBattleState.GetHitState.IsRunning);
        Assert.Equal(isSomeDamage, gameplay.Slave.BattleController.CurrentHP < 1000);
        gameplay.Step(100);
        Assert.True(isSuccess);
    }

    [Fact]
    public void A_waiting_card_ends_a_block()
    {
        var gameplay = TestFight.Start();
        gameplay.Master.Play("E-Block");
        gameplay.Step();
        gameplay.Master.Play("A-Cut");
        Assert.NotNull(gameplay.Master.PlayerBattleState.NextCard);
        gameplay.Step(10);
        Assert.True(gameplay.Master.PlayerBattleState.IsAttacking);
    }

    [Fact]
    public void A_step_back_takes_the_time_that_its_card_gives()
    {
        var fighter = TestFight.Fighter() with { Cards = [new(TestFight.Data, "I-Retreat", 1), .. TestFight.Fighter().Cards] };
        var gameplay = TestFight.Start(TestFight.Setup(fighter));
        var steps = 0;
        gameplay.Master.CardUseEnded += (_, _, _) => steps = gameplay.CurrentNetworkFrame;
        gameplay.Master.Play("I-Retreat");
        gameplay.Step(60);
        // It ends with the blend back to idle.
        Assert.InRange(steps, 300 / 20, 400 / 20);
    }

    [Fact]
    public void Who_is_knocked_down_gets_up_again()
    {
        var gameplay = TestFight.Start();
        gameplay.Meet();
        gameplay.Master.Play("C-Sweep");
        gameplay.Step(40);
        Assert.True(gameplay.Slave.BattleController.IsKnockedDown);
        gameplay.Step(100);
        Assert.True(gameplay.Slave.PlayerBattleState.IsReadyForInput);
    }

    /// <summary>A blocked knockdown stays a knockdown: the fighter has to fall before getting up.</summary>
    [Theory]
    [InlineData(HitStrength.Heavy, false, HitStrength.Block)]
    [InlineData(HitStrength.Heavy, true, HitStrength.BlockBreak)]
    [InlineData(HitStrength.Knockdown, true, HitStrength.Knockdown)]
    public void A_guard_changes_what_a_hit_looks_like(HitStrength strength, bool isBreaking, HitStrength expected)
    {
        var body = TestFight.Start().Slave.AnimationController;
        body.GoToState(AnimationState.GetHit, new() { Strength = strength, IsBlocking = true, IsDefenseBreaking = isBreaking });
        Assert.Equal(expected, body.CurrentStateParams.Strength);
    }

    [Fact]
    public void A_stab_without_its_kick_does_not_hold_the_victim_for_ever()
    {
        var gameplay = TestFight.Start();
        gameplay.Meet();
        gameplay.Master.Play("D-Stab");
        gameplay.Step(30);
        Assert.True(gameplay.Slave.PlayerBattleState.GetHitState.IsRunning);
        gameplay.Master.BattleController.OnAttackDeflected(HitDirection.Up);
        gameplay.Step(90);
        Assert.True(gameplay.Slave.PlayerBattleState.IsReadyForInput);
    }

    [Fact]
    public void A_cards_text_names_the_events_that_end_its_effect()
    {
        var effect = ConfiguredCardEffect.Create("enemy_stun; gethit ;;duration");
        Assert.Equal((CardEffectType.EnemyStun, StatusEffectExpirationTrigger.GetHit | StatusEffectExpirationTrigger.Duration),
            (effect.CardEffectType, effect.ExpirationTriggers));
    }

    [Fact]
    public void A_curse_burns_at_its_intervals_and_not_when_it_ends()
    {
        var gameplay = TestFight.Start();
        var burns = 0;
        gameplay.Slave.BattleController.HPChanged += change => burns += change.Source == BattleTransactionSource.StatusEffect ? 1 : 0;
        ConfiguredCardEffect.Create("enemy_curse").Apply(gameplay.Master, gameplay.Master.Deck.GetCardByBattleID("D-Stab")!);
        gameplay.Step(150);
        Assert.Equal(3, burns);
        Assert.Equal(1000 - 3 * 10, gameplay.Slave.BattleController.CurrentHP);
    }

    [Fact]
    public void Lent_health_that_nobody_used_goes_back_without_a_scratch()
    {
        var fighter = TestFight.Fighter() with { Cards = [new(TestFight.Data, "I-Retreat", 1), .. TestFight.Fighter().Cards] };
        var gameplay = TestFight.Start(TestFight.Setup(fighter));
        var body = gameplay.Master.BattleController;
        ConfiguredCardEffect.Create("extra_hp").Apply(gameplay.Master, gameplay.Master.Deck.GetCardByBattleID("I-Retreat")!);
        gameplay.Step(2);
        Assert.Equal(1050, body.CurrentHP);
        gameplay.Step(60);
        Assert.Equal((1000, false), (body.CurrentHP, body.WasHit));
    }

    [Fact]
    public void Only_a_card_that_is_in_the_hand_and_can_be_paid_is_played()
    {
        var gameplay = TestFight.Start();
        var master = gameplay.Master;
        var missing = master.Deck.AllCards.First(card => !master.Deck.IsCardOnHand(card.BattleID));
        var held = master.Deck.HandCards[0];
        var (played, refused) = (0, 0);
        master.CardUseStarted += _ => played++;
        master.CardCancelled += () => refused++;
        master.SendCard(missing);
        gameplay.Step();
        master.BattleController.SetStamina(0);
        master.SendCard(held);
        gameplay.Step();
        Assert.Equal((0, 2), (played, refused));
        master.BattleController.SetStamina(5);
        master.SendCard(held);
        gameplay.Step();
        Assert.Equal((1, 2), (played, refused));
    }

    /// <summary>Overtime counts whole seconds downwards, so its first step and its last both burn.</summary>
    [Fact]
    public void The_clock_runs_out_after_overtime()
    {
        var timer = new BattleTimerStateMachine(TestFight.Data, isBossFight: false);
        var burns = 0;
        timer.OvertimeReduceHPRatio += _ => burns++;
        timer.OnRoundStart();
        var steps = new Dictionary<BattleTimerStateType, int>();
        while (timer.CurrentState != BattleTimerStateType.PostBattle)
        {
            steps[timer.CurrentState] = steps.GetValueOrDefault(timer.CurrentState) + 1;
            timer.Update(MainGameplayManager.StepTime);
        }
        Assert.Equal((3001, 1501, 31), (steps[BattleTimerStateType.NormalBattle], steps[BattleTimerStateType.Overtime], burns));
    }

    [Theory]
    [InlineData(0x12, NetInputType.MoveInput, "")]
    [InlineData(0x22, NetInputType.MoveInput, "")]
    [InlineData(0x01, NetInputType.CardInput, "A-Cut")]
    [InlineData(0x71, NetInputType.CardInput, "H-Aid")]
    public void Inputs_survive_their_byte(byte data, NetInputType type, string card)
    {
        var deck = TestFight.Start().Master.Deck;
        var input = InputData.ConvertFromNetwork(data, deck);
        Assert.Equal((type, card), (input.Type, input.CardInput ?? ""));
        Assert.Equal(data, input.ConvertToNetworkInput(deck));
    }

    [Theory]
    [InlineData(0x00)]
    [InlineData(0x03)]
    [InlineData(0x05)]
    [InlineData(0x32)]
    [InlineData(0x81)]
    [InlineData(0x06)]
    [InlineData(0xFF)]
    public void Bytes_without_sense_are_no_input(byte data) =>
        Assert.False(InputData.ConvertFromNetwork(data, TestFight.Start().Master.Deck).HasInput());

    [Fact]
    public void A_deck_never_runs_out_and_deals_alike_for_one_seed()
    {
        CardDeck[] decks = [new(TestFight.Data, TestFight.Fighter().Cards), new(TestFight.Data, TestFight.Fighter().Cards)];
        var random = new Random(1);
        foreach (var deck in decks)
        {
            deck.Reset(5);
            for (var i = 0; i < 4; i++)
                deck.GenerateNextCard();
        }
        for (var turn = 0; turn < 500; turn++)
        {
            var index = random.Next(4);
            Assert.Equal(decks[0].HandCards.Select(card => card.BattleID), decks[1].HandCards.Select(card => card.BattleID));
            Assert.Equal(4, decks[0].HandCards.Select(card => card.BattleID).Distinct().Count());
            foreach (var deck in decks)
            {
                deck.GenerateNextCard();
                deck.OnUsedCard(deck.HandCards[index]);
            }
        }
    }
}
