using Quenvar.Lirra.Battle;
using Quenvar.Log;

/// <summary>Whole matches: the same on every machine, in every run, and in their replays.</summary>
public class WholeFightTests
{
    /// <summary>A change of this number is a change of the rules: old replays and other versions part from it.</summary>
    [Fact]
    public void The_same_bytes_lead_to_the_same_state()
    {
        var gameplay = TestFight.Start(seed: 7);
        var random = new Randomize();
        random.SetSeed(7);
        byte Choose() => (byte)(random.Next(0, 12) == 0 ? random.Next(0, 256) : 0x12);
        for (var frame = 0; gameplay.IsRoundActive; frame++)
            gameplay.OnSyncUpdate(Choose(), Choose(), frame);
        Assert.True(gameplay.Master.RoundStatistic.UsedCards.Count > 4 && gameplay.Slave.BattleController.WasHit);
        Assert.Equal($"{BattleRules.Version:x16}", $"{gameplay.StateHash:x16}");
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
