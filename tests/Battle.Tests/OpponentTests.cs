using Quenvar.Lirra.Battle;

/// <summary>The computer as an opponent: it fights whole matches, defends in time or misses on purpose, and obeys its limits.</summary>
public class OpponentTests
{
    [Fact]
    public void It_fights_the_same_match_again_from_its_seed()
    {
        using var complaints = new ThreadReports();
        SparringResult Fight(int seed) => new SparringMatch(TestFight.Setup(), seed, slaveDifficulty: "Guard").Run();
        var first = Fight(5);
        Assert.Equal(first.Hashes, Fight(5).Hashes);
        Assert.NotEqual(first.Hashes, Fight(6).Hashes);
        Assert.Empty(complaints);
    }

    /// <summary>The middle of the defence meets the blow, or the whole of it misses.</summary>
    [Theory]
    [InlineData("Guard", 0)]
    [InlineData("Late", 10)]
    public void It_defends_as_well_as_its_difficulty_says(string difficulty, int expectedHits)
    {
        var defenses = from copy in Enumerable.Range(0, 3)
                       from id in new[] { "E-Block", "F-Parry", "G-Dodge" }
                       select new PlayerBattleCard(TestFight.Data, id, 1, $"_{copy}");
        var hits = 0;
        for (var seed = 1; seed <= 10; seed++)
        {
            var gameplay = StartAgainst(difficulty, seed, TestFight.Fighter() with { Cards = [.. defenses] });
            gameplay.Meet();
            gameplay.Master.HitLanded += hit => hits += hit.BlockResult == BlockResultType.Blocked ? 0 : 1;
            gameplay.Master.Play("A-Cut");
            gameplay.Step(60);
            Assert.NotEmpty(gameplay.Slave.RoundStatistic.UsedCards);
        }
        Assert.Equal(expectedHits, hits);
    }

    [Fact]
    public void Paused_it_plays_only_what_it_is_told_to()
    {
        var gameplay = StartAgainst("Guard");
        gameplay.Slave.AI!.PauseActions(true);
        gameplay.Step(150);
        Assert.Empty(gameplay.Slave.RoundStatistic.UsedCards);
        var card = gameplay.Slave.Deck.HandCards.First(card => card.IsAttack);
        gameplay.Slave.AI.ForceAttack(card.BattleID);
        gameplay.Step(150);
        Assert.Equal([card.GameDataID], gameplay.Slave.RoundStatistic.UsedCards.Keys);
    }

    [Fact]
    public void It_spares_whom_it_may_not_kill_and_draws_no_chance_to_foresee_it()
    {
        var gameplay = StartAgainst("Guard", fighter: TestFight.Fighter() with { IsAbleToKill = false });
        gameplay.Slave.AI!.PauseActions(true);
        gameplay.Master.BattleController.ReduceHP(990, BattleTransactionSource.Battle);
        gameplay.Step();
        gameplay.Slave.AI.PauseActions(false);
        var drawn = gameplay.Randomizer.Drawn;
        gameplay.Step(400);
        Assert.DoesNotContain(gameplay.Slave.RoundStatistic.UsedCards.Keys, id => gameplay.Slave.Deck.GetCardByBattleID(id)!.IsAttack);
        Assert.Equal(drawn, gameplay.Randomizer.Drawn);
    }

    [Fact]
    public void A_hand_without_a_useful_card_is_played_until_an_attack_comes()
    {
        var cards = Enumerable.Range(0, 8)
            .Select(copy => new PlayerBattleCard(TestFight.Data, copy == 0 ? "A-Cut" : "E-Block", 1, $"_{copy}"));
        var gameplay = StartAgainst("Guard", fighter: TestFight.Fighter() with { Cards = [.. cards] });
        gameplay.Step(2000);
        Assert.True(gameplay.Slave.RoundStatistic.UsedCards.GetValueOrDefault("A-Cut") >= 2);
    }

    static MainGameplayManager StartAgainst(string difficulty, int seed = 1, PlayerBattleData? fighter = null)
    {
        var gameplay = new MainGameplayManager(TestFight.Setup(slave: fighter));
        gameplay.Slave.EnableAI(true, difficulty, seed);
        gameplay.SetSeed(seed, seed, seed);
        gameplay.InitRound();
        gameplay.SendStartRoundSignal();
        return gameplay;
    }
}
