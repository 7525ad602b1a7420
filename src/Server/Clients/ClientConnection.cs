using System.Net;
using System.Threading.Channels;

namespace Quenvar.Lirra.Server;

/// <summary>
/// A client's connection. Each request line gets one reply line, in order, with pushed events between them. A faulty or slow client can
/// only lose its own connection.
/// </summary>
abstract class ClientConnection
{
    const int MaxLineLength = 512 << 10;
    const int MaxQueueLength = 256;

    /// <summary>Only the record of a round is longer.</summary>
    const int LongLine = 16 << 10;

    /// <summary>Long lines are read one at a time. Reading takes milliseconds, and many at once would occupy every thread.</summary>
    static readonly SemaphoreSlim longLines = new(1);

    /// <summary>For a whole line. A game sends a keep-alive every ten seconds.</summary>
    static readonly TimeSpan lineTimeout = TimeSpan.FromSeconds(60);

    readonly Stream stream;
    readonly LineReader input;
    readonly Channel<Output> output = Channel.CreateBounded<Output>(MaxQueueLength);
    Task writing = Task.CompletedTask;

    protected ClientConnection(LocalServer server, Stream stream, IPAddress from)
    {
        Server = server;
        this.stream = stream;
        input = new(stream, MaxLineLength);
        Caller = new(Push) { Address = from };
    }

    /// <summary>Sent in place of the welcome.</summary>
    public static byte[] Full { get; } =
        ReplyLine.Line(new { error = new { error_code = (int)ErrorCode.ServerFull, message = "refused/server-full" } });

    protected LocalServer Server { get; }
    protected Caller Caller { get; }

    public async Task Run(CancellationToken stop)
    {
        writing = WriteLines();
        try
        {
            await Reply(() => Server.Welcome);
            while (await ReadLine(stop) is { } line)
                if (!line.IsEmpty)
                    await (line.Length > LongLine ? AnswerLong(line) : Answer(line));
        }
        catch (Exception failure) when (failure is ChannelClosedException || ConnectionListener.IsClientFault(failure))
        {
            // The client is gone, silent or not reading, so there is nobody to answer.
        }
        catch (Exception failure) when (failure is InvalidDataException or System.Text.Json.JsonException)
        {
            Push(ReplyLine.Disconnect);
        }
        finally
        {
            output.Writer.TryComplete();
            Server.SignOut(Caller);
            await writing;
        }
    }

    async Task AnswerLong(ReadOnlyMemory<byte> line)
    {
        Task answered;
        await longLines.WaitAsync();
        try
        {
            answered = Answer(line);
        }
        finally
        {
            longLines.Release();
        }
        await answered;
    }

    async ValueTask<ReadOnlyMemory<byte>?> ReadLine(CancellationToken stop)
    {
        using var deadline = LineReader.CreateDeadline(lineTimeout, stop);
        return await input.ReadLine(deadline.Token);
    }

    /// <summary>
    /// Queues a reply, so that the events of later turns follow it. Completes when it is written, so that a client who reads slowly is also
    /// answered slowly and no replies pile up.
    /// </summary>
    protected Task Reply(Func<byte[]> line)
    {
        var written = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Queue(line, written);
        return Task.WhenAny(written.Task, writing);
    }

    /// <summary>Reads a line, and replies to it in its turn; a <see cref="System.Text.Json.JsonException"/> ends the connection.</summary>
    protected abstract Task Answer(ReadOnlyMemory<byte> line);

    protected Task Answer(RequestLine request)
    {
        if (Server.Requests.FindFault(request) is { } refusal)
            return Reply(() => refusal);
        var answer = Server.Requests.Prepare(request, Caller);
        return Server.Turns.Run(Caller.Address, () => Reply(answer())).Unwrap();
    }

    void Push(byte[] line) => Queue(() => line, null);

    /// <summary>A full queue means that the client has stopped reading, and ends the connection.</summary>
    void Queue(Func<byte[]> line, TaskCompletionSource? written)
    {
        if (!output.Writer.TryWrite(new(line, written, Server.Documents.Commits)))
            output.Writer.TryComplete();
    }

    /// <summary>A line to write, the task that waits for it, and the last commit whose changes it may contain.</summary>
    readonly record struct Output(Func<byte[]> Text, TaskCompletionSource? Written, long Commit);

    async Task WriteLines()
    {
        try
        {
            await foreach (var line in output.Reader.ReadAllAsync())
            {
                // Neither replies nor events may contain changes that are not on the disk.
                await Server.Documents.FlushToDisk(line.Commit);
                await LineReader.Write(stream, line.Text());
                line.Written?.SetResult();
            }
        }
        catch (Exception failure) when (ConnectionListener.IsClientFault(failure))
        {
            // Nobody reads any more.
        }
        finally
        {
            output.Writer.TryComplete();
            // Also ends the pending read of a client whose queue was full.
            await stream.DisposeAsync();
        }
    }
}

/// <summary>Signed requests of the game.</summary>
sealed class GameConnection(LocalServer server, Stream stream, IPAddress from) : ClientConnection(server, stream, from)
{
    protected override Task Answer(ReadOnlyMemory<byte> line) => Answer(RequestLine.Read(line));
}
