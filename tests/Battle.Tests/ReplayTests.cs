using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;

/// <summary>Records matches, stores them as text, and plays them in a game that has no other data about them.</summary>
public class ReplayTests
{
    static MatchmakingUserData Describe(string id) => new()
    {
        User = new() { PlayerId = id, Name = id, Level = 1 },
        Cards = [.. TestFight.Data.Cards.Select(card => new PlayerCard(card.ID, 1))],
        AIBattleData = new(TestFight.Data.GetAIEquipmentData(7)!, id, 0),
    };

    static BattleSetup Setup(bool isLocalMaster)
    {
        PlayerBattleData Create(string id) => PlayerBattleData.Create(TestFight.Data, Describe(id));
        return TestFight.Setup(Create("Ada"), Create("Bo")) with { IsLocalMaster = isLocalMaster, InitialStamina = 7 };
    }

    /// <summary>The texts of all rounds of a match, and the state in which each ended.</summary>
    static (List<string> Texts, ulong[] Hashes) Record(int seed, bool isLocalMaster)
    {
        var match = new SparringMatch(Setup(isLocalMaster), seed);
        var (mine, enemy) = isLocalMaster ? ("Ada", "Bo") : ("Bo", "Ada");
        List<string> texts = [];
        new ReplayRecorder(match.Gameplay, Describe(mine), Describe(enemy)).RoundRecorded += (round, _) => texts.Add(JsonText.Write(round));
        return (texts, match.Run().Hashes);
    }

    static RoundReplayData Load(string text)
    {
        var round = JsonText.Read<RoundReplayData>(text)!;
        round.FillNetworkFramesForReplay();
        return round;
    }

    [Theory]
    [InlineData(1, true), InlineData(2, false), InlineData(3, true), InlineData(4, false), InlineData(5, true)]
    public void A_replay_ends_in_the_state_of_its_match(int seed, bool isLocalMaster)
    {
        var (texts, hashes) = Record(seed, isLocalMaster);
        var rounds = texts.Select(Load).ToArray();
        var gameplay = new MainGameplayManager(
            ReplayPlayback.CreateSetup(TestFight.Data, TestFight.Moves, rounds[0], isLocalMaster ? "Ada" : "Bo"));
        Assert.Equal(isLocalMaster, gameplay.MyController.IsMasterClient);
        var playback = new ReplayPlayback(gameplay, rounds[0]);
        // From the last to the first: a round needs none of the others.
        for (var index = rounds.Length - 1; index >= 0; index--)
        {
            playback.InitRound(rounds[index]);
            // Whoever watches may wait before a round, and pause in it.
            gameplay.Step(10 * index);
            gameplay.SendStartRoundSignal();
            gameplay.Step(100);
            gameplay.Pause();
            gameplay.Step(30);
            gameplay.Resume();
            while (gameplay.IsRoundActive)
                gameplay.FixedStep();
            Assert.Equal(hashes[index], gameplay.StateHash);
        }
    }

    [Fact]
    public void A_round_under_other_rules_is_told_before_it_is_shown()
    {
        var round = Load(Record(1, isLocalMaster: true).Texts[0]);
        Assert.True(ReplayPlayback.IsReproducible(TestFight.Data, TestFight.Moves, round));
        Move[] shorter = [.. TestFight.Moves.Select(move => move with { Range = move.Range / 2 })];
        Assert.False(ReplayPlayback.IsReproducible(TestFight.Data, shorter, round));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(700)]
    public void A_spectator_sees_the_same_fight_a_little_later(int arrivalStep)
    {
        const int Delay = 50;
        var (master, guest) = (new RelayLine(1), new RelayLine(2));
        (master.Other, guest.Other) = (guest, master);
        var match = new SparringMatch(Setup(isLocalMaster: true), seed: 6);
        _ = new ObserverBroadcast(master, new(match.Gameplay, Describe("Ada"), Describe("Bo")));

        ObservedMatch? observed = null;
        MainGameplayManager? seen = null;
        ReplayPlayback? playback = null;
        List<ulong> hashes = [];
        var steps = 0;
        match.Gameplay.Stepped += () =>
        {
            if (steps++ == arrivalStep)
                observed = new(guest);
            Follow();
        };
        var expected = match.Run().Hashes;
        while (hashes.Count < expected.Length)
            Follow();
        Assert.Equal(expected, hashes);

        void Follow()
        {
            if (seen is not { IsRoundActive: true })
            {
                if (observed?.FindRound(hashes.Count) is not { } round)
                    return;
                seen ??= new(ReplayPlayback.CreateSetup(TestFight.Data, TestFight.Moves, round, "Ada"));
                playback ??= new(seen, round, Delay);
                playback.InitRound(round);
                seen.SendStartRoundSignal();
            }
            seen.FixedStep();
            if (!seen.IsRoundActive)
                hashes.Add(seen.StateHash);
        }
    }

    [Fact]
    public void Only_steps_with_an_input_are_written()
    {
        var player = new PlayerReplayData { Player = Describe("Ada"), IsMasterClient = true };
        player.SetInputAtFrame(12, 49);
        player.SetInputAtFrame(40, 18);
        player.SetInputAtFrame(41, 0);
        var text = JsonText.Write(player);
        Assert.Contains("""
            "networkFrameToInput":{"12":49,"40":18}
            """.Trim(), text);
        Assert.Equal(41, JsonText.Read<PlayerReplayData>(text)!.Inputs.Count);
        Assert.ThrowsAny<Exception>(() => JsonText.Read<PlayerReplayData>(text.Replace("\"40\"", "\"2000000000\"")));
    }
}
