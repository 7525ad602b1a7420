/*
 * Runs a relay and all its players in one process and measures how long packets travel. Each pair
 * of fighters shares a room and a thread, which updates both about once a millisecond until the
 * end time. A fighter sends its clock reading as the packet's content, and the receiver subtracts
 * it from its own reading of the same clock. After all threads have joined, Run merges the times
 * and prints them.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Quenvar.Framework;
using Quenvar.Lirra.Server;
using Quenvar.Relay;

namespace Quenvar.Bench;

/// <summary>
/// Measures how long packets of many simultaneous matches take through one relay. On a busy machine the threads of players and relay
/// may sleep too long; the printed sleep times show how reliable a run is.
/// </summary>
static class RelayBench
{
    const double LateMS = 20, StepMS = 20, WarmUpMS = 2000;

    public static int Run(int pairs, int seconds)
    {
        using var relay = new RelayServer();
        // Integer division pairs the fighters: numbers 0 and 1 enter pair-0, numbers 2 and 3 enter
        // pair-1.
        List<Fighter> fighters = [.. Enumerable.Range(0, 2 * pairs).Select(number => new Fighter(relay, $"pair-{number / 2}"))];
        var (pausesBefore, end) = (GC.GetTotalPauseDuration(), Now + WarmUpMS + 1000 * seconds);
        // All threads add to this one, so it must be a concurrent collection.
        var sleeps = new ConcurrentBag<double>();
        Thread[] threads = [.. fighters.Chunk(2).Select(pair => new Thread(() =>
        {
            while (Now < end)
            {
                foreach (var fighter in pair)
                    fighter.Update();
                var before = Now;
                Thread.Sleep(1);
                sleeps.Add(Now - before);
            }
        }))];
        foreach (var thread in threads)
            thread.Start();
        // The fighters' packet lists are plain lists, so they are read only after the threads have
        // ended.
        foreach (var thread in threads)
            thread.Join();

        // Sorting turns positions into percentiles: of 2000 packets, index 1000 is the median and
        // index 1998 the 99.9% mark.
        var packets = fighters.SelectMany(fighter => fighter.Packets).Order().ToArray();
        var lateCount = packets.Count(time => time > LateMS);
        Console.WriteLine($"{packets.Length} packets: median {packets[packets.Length / 2]:0.00} ms, "
            + $"99.9% {packets[packets.Length * 999 / 1000]:0.00} ms, slowest {packets[^1]:0.00} ms, {lateCount} later than {LateMS} ms");
        Console.WriteLine($"Threads that wanted to sleep 1 ms slept up to {sleeps.Max():0.00} ms, "
            + $"{sleeps.Count(time => time > LateMS)} times more than {LateMS} ms; "
            + $"garbage collections paused all threads for {(GC.GetTotalPauseDuration() - pausesBefore).TotalMilliseconds:0} ms");
        foreach (var fighter in fighters)
            fighter.Dispose();
        // A single late packet makes the exit code 1.
        return lateCount == 0 ? 0 : 1;
    }

    static double Now => Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    sealed class Fighter : IDisposable
    {
        readonly RelayClient client = new();
        readonly string room, ticket;
        readonly double start = Now;
        double next;
        bool isJoining;

        public Fighter(RelayServer relay, string room)
        {
            (this.room, ticket) = (room, relay.Invite(room));
            client.Received += (_, content, _) =>
            {
                // Packets that arrive in the first two seconds of this fighter's life are not
                // counted.
                if (Now > start + WarmUpMS && content is byte[] bytes)
                    Packets.Add(Now - BitConverter.ToDouble(bytes));
            };
            client.Connect("127.0.0.1", relay.Port);
        }

        /// <summary>The milliseconds between sending and receiving, of each packet.</summary>
        public List<double> Packets { get; } = [];

        public void Update()
        {
            // The flag keeps later updates from joining again while the first join is still under
            // way.
            if (client.Connected && !isJoining)
            {
                isJoining = true;
                client.Join(room, ticket, 1);
            }
            if (client.InRoom && Now > next)
            {
                // Keeps a 20 ms rhythm without catching up. With next at 100, a send at 105 sets
                // 120, but a send at 150 sets 150, so missed steps cause no burst.
                next = Math.Max(next + StepMS, Now);
                client.Raise(EventCodes.FramePacket, BitConverter.GetBytes(Now), reliable: false, null, false);
                client.Raise(EventCodes.AckPacket, BitConverter.GetBytes(Now), reliable: false, null, false);
            }
            client.Service();
        }

        public void Dispose() => client.Dispose();
    }
}
