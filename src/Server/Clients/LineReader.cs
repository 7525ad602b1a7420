namespace Quenvar.Lirra.Server;

/// <summary>Reads lines of a bounded length from a client. The caller's token is the deadline for a whole line.</summary>
sealed class LineReader(Stream stream, int longestLine)
{
    static readonly TimeSpan writeTimeout = TimeSpan.FromSeconds(20);

    readonly LineBuffer input = new(longestLine);

    public static CancellationTokenSource CreateDeadline(TimeSpan timeout, CancellationToken stop)
    {
        var deadline = CancellationTokenSource.CreateLinkedTokenSource(stop);
        deadline.CancelAfter(timeout);
        return deadline;
    }

    /// <summary>The next line, valid until more is read; null when the client has closed.</summary>
    public async ValueTask<ReadOnlyMemory<byte>?> ReadLine(CancellationToken deadline)
    {
        ReadOnlyMemory<byte> line;
        while (!input.TryTake(out line))
        {
            var count = await stream.ReadAsync(input.Free(), deadline);
            if (count == 0)
                return null;
            input.Add(count);
        }
        return line;
    }

    /// <summary>Fills the buffer with what follows the last line.</summary>
    public ValueTask ReadBytes(Memory<byte> buffer, CancellationToken deadline) =>
        stream.ReadExactlyAsync(buffer[input.TakeRest(buffer.Span)..], deadline);

    /// <summary>Writes everything, unless the other side stops reading.</summary>
    public static async Task Write(Stream stream, ReadOnlyMemory<byte> bytes)
    {
        using var deadline = new CancellationTokenSource(writeTimeout);
        await stream.WriteAsync(bytes, deadline.Token);
    }
}
