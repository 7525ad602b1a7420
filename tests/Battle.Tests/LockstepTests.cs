using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Relay;

public class LockstepTests
{
    [Fact]
    public void Two_machines_make_the_same_steps_over_a_bad_line()
    {
        for (var seed = 1; seed <= 8; seed++)
        {
            var (one, other) = Meet(seed);
            var reached = 0;
            for (var round = 1; !one.Fight.Score.IsFinished; round++)
            {
                one.Prepare(round);
                other.Prepare(round);
                // One machine always needs longer to get ready, sometimes longer than the announcement of the round takes.
                var (late, delay) = (seed % 2 == 0 ? one : other, seed * 7);
                (late == one ? other : one).Fight.SendStartRoundSignal();
                Run(one, other, delay, () => false);
                late.Fight.SendStartRoundSignal();
                Assert.True(Run(one, other, 10_000, () => one.Rounds == round && other.Rounds == round),
                    $"Round {round} of seed {seed} never ends");
                Assert.True(one.Hashes.Count - reached > 200);
                Assert.Equal(one.Hashes, other.Hashes);
                reached = one.Hashes.Count;
            }
            Assert.True(one.Line.Lost > 100);
        }
    }

    [Fact]
    public void Who_is_left_alone_fights_on_in_every_state()
    {
        // Before the round, while it is announced, and in its midst.
        foreach (var steps in new[] { 0, 60, 600 })
        {
            var (one, other) = Meet(seed: 5);
            one.Prepare(1);
            other.Prepare(1);
            one.Fight.SendStartRoundSignal();
            if (steps > 0)
                other.Fight.SendStartRoundSignal();
            Run(one, other, steps, () => false);
            one.Line.IsCut = other.Line.IsCut = true;
            Run(one, other, 100, () => false);
            Assert.True(one.Lockstep.Silence > 1);
            NetworkPlayerController.SwitchToSingleBattle(one.Fight, difficulty: null, seed: 1);
            var computerCards = 0;
            one.Fight.EnemyController.CardUseStarted += _ => computerCards++;
            Assert.True(Run(one, other, 10_000, () => one.Rounds == 1), $"Nothing goes on after {steps} steps");
            Assert.True(computerCards > 2, $"The computer only stands there after {steps} steps");
        }
    }

    /// <summary>A game that draws one picture a second makes 16 steps for it.</summary>
    [Theory, InlineData(1, true), InlineData(16, false)]
    public void Who_sends_next_to_nothing_is_missed_but_not_a_slow_machine(int stepsPerSecond, bool isMissed)
    {
        var (one, other) = Meet(seed: 5);
        StartRound(one, other);
        Run(one, other, 600, () => false);
        for (var second = 0; second < 120; second++)
        {
            for (var step = 0; step < stepsPerSecond; step++)
            {
                other.Line.Now = one.Line.Now;
                other.Step();
            }
            for (var step = 0; step < 50; step++)
                one.Step();
        }
        Assert.True(one.Lockstep.Silence < 3);
        Assert.Equal(isMissed, one.Lockstep.Delay > 10);
    }

    [Fact]
    public void Inputs_are_soon_on_time_again_after_a_machine_has_hung()
    {
        var (one, other) = Meet(seed: 5);
        StartRound(one, other);
        Run(one, other, 600, () => false);
        for (var step = 0; step < 25; step++)
            one.Step();
        // A game makes up for a long frame with 16 steps at most.
        for (var step = 0; step < 16; step++)
        {
            other.Line.Now = one.Line.Now;
            other.Step();
        }
        Run(one, other, 50, () => false);
        Assert.All(new[] { one, other }, side => Assert.True(side.Lockstep.InputDelay < 0.25));
    }

    [Fact]
    public void What_no_honest_fighter_sends_changes_nothing()
    {
        var (one, other) = Meet(seed: 5);
        var random = new Random(1);
        object?[] nonsense =
        [
            null, -7, "frames", new[] { 1, 2 }, Array.Empty<byte>(), new byte[] { 255, 1 },
            new byte[] { 1, 251, 255, 255, 255, 255, 9, 0 }, new byte[] { 1, 255, 1, 2, 3, 4, 5, 6, 7, 8, 0 },
        ];
        one.Fight.Stepped += () =>
        {
            var bytes = new byte[random.Next(2, 40)];
            random.NextBytes(bytes);
            // The packet of a round that is not being fought.
            bytes[^1] = 77;
            foreach (var content in (object?[])[bytes, nonsense[random.Next(nonsense.Length)]])
                one.Line.Raise(random.Next(2) == 0 ? EventCodes.FramePacket : EventCodes.AckPacket, content, false, null, false);
        };
        StartRound(one, other);
        Assert.True(Run(one, other, 20_000, () => one.Rounds == 1 && other.Rounds == 1));
        Assert.Equal(one.Hashes, other.Hashes);
    }

    [Fact]
    public void A_line_that_stays_weak_gives_up_the_match()
    {
        var line = new RelayLine(1) { Other = new(2) };
        var rules = new GameConfigLive
        {
            QuiteWeakConnectionQualityThreshold = 150, WeakConnectionQualityThreshold = 300, HighLatencyTimeout = 5,
        };
        var quality = new ConnectionQualityManager(line, new(line), rules);
        var (steps, givenUp) = (0, 0);
        quality.BadConnection += () => givenUp++;

        Play(seconds: 5, roundTrip: 400);
        Assert.Equal(ConnectionQuality.Weak, quality.LocalPlayerQuality);
        Play(seconds: 3, roundTrip: 40);
        Assert.Equal(ConnectionQuality.Good, quality.LocalPlayerQuality);
        Play(seconds: 5, roundTrip: 400);
        Assert.Equal(0, givenUp);
        Play(seconds: 5, roundTrip: 400);
        Assert.Equal(1, givenUp);

        quality.SetRemoteConnectionQuality(ConnectionQuality.Disconnect);
        quality.BeginMatch(rules);
        Assert.Equal((ConnectionQuality.None, false), (quality.RemotePlayerQuality, quality.IsDisconnectFromBadConnection));

        void Play(int seconds, int roundTrip)
        {
            line.RoundTripMs = roundTrip;
            for (var end = steps + seconds * 50; steps < end; steps++)
            {
                quality.FixedStep();
                quality.UpdateConnectionQuality(steps / 50d, isActive: true, isStalled: false);
            }
        }
    }

    [Fact]
    public void Frames_travel_as_few_bytes()
    {
        var writer = new NetworkWriter();
        List<FramePacket> frames = [new(5, 0), new(6, 0x12), new(7, 0)];
        Packet.Serialize(frames, writer);
        Assert.Equal("030A000C120E00", Convert.ToHexString(writer.Written));
        writer.Reset();
        Packet.SerializeAck(frames, writer);
        Assert.Equal("030A0C0E", Convert.ToHexString(writer.Written));

        (int Number, string Bytes)[] cases =
        [
            (0, "00"), (-1, "01"), (120, "F0"), (121, "F102"), (1000, "F7E0"), (1144, "F90000"), (8191, "F9370E"),
            (int.MinValue, "FBFFFFFFFF"),
        ];
        foreach (var (number, bytes) in cases)
        {
            writer.Reset();
            writer.WritePackedInt32(number);
            Assert.Equal(bytes, Convert.ToHexString(writer.Written));
            var reader = new NetworkReader();
            reader.SetData(writer.ToArray());
            Assert.Equal(number, reader.ReadPackedInt32());
        }
    }

    static (Side One, Side Other) Meet(int seed)
    {
        var (one, other) = (new Side(isMaster: true, seed), new Side(isMaster: false, seed + 100));
        (one.Line.Other, other.Line.Other) = (other.Line, one.Line);
        return (one, other);
    }

    static void StartRound(params Side[] sides)
    {
        foreach (var side in sides)
        {
            side.Prepare(round: 1);
            side.Fight.SendStartRoundSignal();
        }
    }

    static bool Run(Side one, Side other, int steps, Func<bool> isOver)
    {
        for (var step = 0; step < steps && !isOver(); step++)
        {
            one.Step();
            other.Step();
        }
        return isOver();
    }

    sealed class Side
    {
        readonly SparringPlayer player;

        public Side(bool isMaster, int seed)
        {
            Line = new(isMaster ? 1 : 2, seed);
            Fight = new(TestFight.Setup() with { IsLocalMaster = isMaster });
            Lockstep = new(Line, () => Line.Now, new() { SyncWindowDropDelay = 24 });
            player = new(Fight.MyController, seed);
            Fight.RoundEnded += (_, _) => Rounds++;
            Fight.Stepped += () =>
            {
                if (Fight.IsRoundActive)
                    Hashes.Add(Fight.StateHash);
            };
            NetworkPlayerController.Initialize(Fight, Lockstep);
        }

        public BadLine Line { get; }
        public MainGameplayManager Fight { get; }
        public Lockstep Lockstep { get; }
        public List<ulong> Hashes { get; } = [];
        public int Rounds { get; private set; }

        public void Prepare(int round)
        {
            Fight.SetSeed(round, round + 1, round + 2);
            Fight.InitRound();
        }

        public void Step()
        {
            Line.Now += 0.02;
            player.Update();
            Fight.FixedStep();
        }
    }
}
