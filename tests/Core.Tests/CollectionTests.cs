/*
 * Drives the priority queue, the two ring buffers and the future through their public calls and
 * compares what comes out with hand-worked results. Tests that share an object between threads
 * give each thread its own keys or its own end of the ring, so the outcome holds whatever the
 * timing. The queue test empties its queue through Drain, which also yields null items.
 */
namespace Quenvar.Tests;

using Quenvar.Collections;

public class CollectionTests
{
    [Fact]
    public void The_queue_gives_small_priorities_first_and_keeps_the_order_among_equals()
    {
        var queue = new PriorityQueue<string?, int>();
        // Null is an ordinary item here, and "a" is queued twice on purpose with priorities 1 and
        // 9.
        foreach (var (item, priority) in new[] { ("c", 3), ("a", 1), ("b1", 2), (null, 2), ("b2", 2), ("a", 9) })
            queue.Enqueue(item, priority);

        queue.UpdatePriority("c", 2);               // keeps its early arrival
        // Null is already queued, so the call changes nothing: null keeps priority 2 and its place
        // between "b1" and "b2".
        Assert.False(queue.EnqueueWithoutDuplicates(null, 0));
        Assert.True(queue.TryRemove("a"));          // the earlier of the two
        Assert.Equal(9, queue.GetPriority("a"));
        Assert.True(queue.Contains("a"));
        Assert.Equal(["c", "b1", null, "b2", "a"], Drain(queue));

        Assert.Equal("Cannot call Dequeue() on an empty queue", Assert.Throws<InvalidOperationException>(() => queue.Dequeue()).Message);
        queue.Enqueue(null, 0);
        queue.Clear();
        Assert.False(queue.Contains(null));
        Assert.Equal("Cannot call Remove() on a node which is not enqueued: ",
            Assert.Throws<InvalidOperationException>(() => queue.Remove(null)).Message);
    }

    [Fact]
    public void The_queue_stays_in_order_through_many_changes_from_many_threads()
    {
        // The comparison is turned round, so the greatest priority leaves first, which is why the
        // end of the test expects descending order.
        var queue = new PriorityQueue<int, int>((one, other) => other.CompareTo(one));
        Parallel.For(0, 8, thread =>
        {
            var random = new Random(thread);
            for (var i = 0; i < 2000; i++)
            {
                // Keys of different threads never meet, as i stays below 10000. The random key is
                // one this thread has queued already but may have removed since, hence the Try
                // methods.
                queue.Enqueue(thread * 10000 + i, random.Next(50));
                queue.TryUpdatePriority(thread * 10000 + random.Next(i + 1), random.Next(50));
                if (i % 4 == 0)
                    queue.TryRemove(thread * 10000 + random.Next(i + 1));
            }
        });

        List<int> priorities = [];
        while (queue.TryFirst(out var first))
        {
            // The priority has to be read before Dequeue, which takes the item out of the queue.
            priorities.Add(queue.GetPriority(first));
            queue.Dequeue();
        }
        // 8 threads queue 2000 items each, 16000 in all, and each makes 500 attempts at removal,
        // so at most 4000 are gone.
        Assert.InRange(priorities.Count, 12000, 16000);
        Assert.Equal(priorities.OrderDescending(), priorities);
    }

    [Theory]
    [InlineData(4, "ABCD", 1, "AXBC")]
    [InlineData(4, "ABC", 1, "AXBC")]
    [InlineData(4, "AB", 2, "ABX")]
    [InlineData(3, "ABCDE", 0, "XCD")]
    [InlineData(3, "ABCDE", 3, "DEX")]
    public void A_ring_keeps_the_newest_and_an_insertion_moves_them_on(int capacity, string added, int index, string expected)
    {
        var ring = new RingBuffer<char>(capacity);
        foreach (var letter in added)
            ring.Add(letter);
        // Assignment inserts instead of overwriting. In a full ring the newest letter drops out:
        // ABCD with X at 1 becomes AXBC. An index just past the last letter appends, and then the
        // oldest goes: CDE with X at 3 becomes DEX.
        ring[index] = 'X';
        Assert.Equal(expected, string.Concat(ring));
        ring.Remove('X');
        ring.Add('Y');
        Assert.Equal(expected.Replace("X", "") + "Y", string.Concat(ring));
    }

    [Fact]
    public void A_ring_tells_who_walks_it_that_it_changed()
    {
        var ring = new RingBuffer<int>(3) { [0] = 1, [1] = 2 };
        Assert.Equal("Collection changed", Assert.Throws<InvalidOperationException>(() =>
        {
            foreach (var number in ring)
                ring.Add(number);
        }).Message);
        // Reading at the index of the capacity raises, although the theory above may assign there.
        Assert.Throws<IndexOutOfRangeException>(() => ring[3]);
    }

    [Fact]
    public void Two_threads_pass_everything_on_in_order()
    {
        const int Count = 1_000_000;
        // Asked for 3 places the ring has 4, so a million numbers make both threads wait for each
        // other again and again.
        var ring = new ConcurrentRingBuffer<int>(3);
        Assert.Equal(4, ring.Capacity);
        var producer = new Future<bool>(() =>
        {
            for (var i = 0; i < Count; i++)
                ring.Enqueue(i);
            return true;
        });
        for (var i = 0; i < Count; i++)
            if (ring.Dequeue() is var item && item != i)
                Assert.Fail($"{item} came in place of {i}");
        // The value is there only once the producer has finished, so the ring checked next can't
        // be filled any more.
        Assert.True(producer.Value);
        Assert.False(ring.TryDequeue(out _));
        Assert.Equal(0, ring.Count);
    }

    [Fact]
    public void A_future_raises_its_failure_whenever_it_is_read()
    {
        var failing = new Future<int>(() => throw new FormatException("no"));
        // The lambda makes a new exception at each run, so getting the same object twice shows
        // that it ran once and its failure was kept.
        Assert.Same(Assert.Throws<FormatException>(() => failing.Value), Assert.Throws<FormatException>(() => failing.Value));
        Assert.True(failing.IsDone);
    }

    static List<string?> Drain(PriorityQueue<string?, int> queue)
    {
        List<string?> items = [];
        while (queue.TryDequeue(out var item))
            items.Add(item);
        return items;
    }
}
