using System.Net.Sockets;

namespace Quenvar.Lirra.Server;

/// <summary>Reads lines from a socket, with bounds on their length and on the client's silence.</summary>
sealed class LineReader(Socket socket, int longestLine)
{
    static readonly TimeSpan longestSilence = TimeSpan.FromSeconds(60);
    static readonly TimeSpan longestWrite = TimeSpan.FromSeconds(20);

    readonly LineBuffer input = new(longestLine);

    /// <summary>The next line, valid until more is read; null when the client has closed.</summary>
    public async ValueTask<ReadOnlyMemory<byte>?> ReadLine(CancellationToken stop)
    {
        ReadOnlyMemory<byte> line;
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(stop);
        while (!input.TryTake(out line))
        {
            silence.CancelAfter(longestSilence);
            var count = await socket.ReceiveAsync(input.Free(), silence.Token);
            if (count == 0)
                return null;
            input.Add(count);
        }
        return line;
    }

    /// <summary>What follows the lines, in its full length; null when the client has closed before its end.</summary>
    public async ValueTask<byte[]?> ReadBytes(int length, CancellationToken stop)
    {
        var bytes = new byte[length];
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(stop);
        for (var known = input.TakeRest(bytes); known < length;)
        {
            silence.CancelAfter(longestSilence);
            var count = await socket.ReceiveAsync(bytes.AsMemory(known), silence.Token);
            if (count == 0)
                return null;
            known += count;
        }
        return bytes;
    }

    /// <summary>Writes everything, unless the other side stops reading.</summary>
    public static async Task Write(Socket socket, ReadOnlyMemory<byte> bytes)
    {
        using var patience = new CancellationTokenSource(longestWrite);
        while (!bytes.IsEmpty)
            bytes = bytes[await socket.SendAsync(bytes, patience.Token)..];
    }
}
