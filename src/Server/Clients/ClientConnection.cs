using System.Net;
using System.Threading.Channels;

namespace Quenvar.Lirra.Server;

/// <summary>
/// One client on a socket: a line in, a line out, in this order, and pushed events between them. Whatever a client sends
/// or fails to read, it can cost no more than its own connection.
/// </summary>
abstract class ClientConnection
{
    const int longestLine = 512 << 10;
    const int longestQueue = 256;

    /// <summary>For a whole line. A game sends a keep-alive every ten seconds.</summary>
    static readonly TimeSpan lineTimeout = TimeSpan.FromSeconds(60);

    readonly Stream stream;
    readonly LineReader input;
    readonly Channel<Output> output = Channel.CreateBounded<Output>(longestQueue);
    Task writing = Task.CompletedTask;

    protected ClientConnection(LocalServer server, Stream stream, IPAddress from)
    {
        (Server, this.stream) = (server, stream);
        input = new(stream, longestLine);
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
                    await Answer(line);
        }
        catch (Exception failure) when (failure is ChannelClosedException || ConnectionListener.IsClientFault(failure))
        {
            // Gone, silent or not reading: nobody is left to tell.
        }
        catch (Exception failure) when (failure is InvalidDataException or System.Text.Json.JsonException)
        {
            Push(ReplyLine.Disconnect);
        }
        finally
        {
            Server.SignOut(Caller);
            output.Writer.TryComplete();
            await writing;
        }
    }

    async ValueTask<ReadOnlyMemory<byte>?> ReadLine(CancellationToken stop)
    {
        using var deadline = LineReader.CreateDeadline(lineTimeout, stop);
        return await input.ReadLine(deadline.Token);
    }

    /// <summary>
    /// Queues a reply, so that a later turn's events follow it. Ends when it is on its way: who reads slowly is heard slowly, and no
    /// replies pile up for him.
    /// </summary>
    protected Task Reply(Func<byte[]> line)
    {
        var written = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Queue(line, written);
        return Task.WhenAny(written.Task, writing);
    }

    /// <summary>Replies to one line; a <see cref="System.Text.Json.JsonException"/> ends the connection.</summary>
    protected abstract Task Answer(ReadOnlyMemory<byte> line);

    protected Task Answer(RequestLine request) => Server.FindFault(request) is { } refusal
        ? Reply(() => refusal) : Server.InTurn(() => Reply(Server.CarryOut(request, Caller))).Unwrap();

    void Push(byte[] line) => Queue(() => line, null);

    /// <summary>Who leaves so many lines unread is not there any more.</summary>
    void Queue(Func<byte[]> line, TaskCompletionSource? written)
    {
        if (!output.Writer.TryWrite(new(line, written, Server.Documents.Commits)))
            output.Writer.TryComplete();
    }

    /// <summary>A line, who waits for it to be written, and the last commit of which it may tell.</summary>
    readonly record struct Output(Func<byte[]> Text, TaskCompletionSource? Written, long Commit);

    async Task WriteLines()
    {
        try
        {
            await foreach (var line in output.Reader.ReadAllAsync())
            {
                // Replies and events alike tell only of what is on the disk.
                await Server.Documents.FlushToDisk(line.Commit);
                await LineReader.Write(stream, line.Text());
                line.Written?.SetResult();
            }
        }
        catch (Exception failure) when (ConnectionListener.IsClientFault(failure))
        {
            output.Writer.TryComplete();
        }
        // Also ends a read that waits for a client whose queue has run over.
        await stream.DisposeAsync();
    }
}

/// <summary>Signed requests of the game.</summary>
sealed class GameConnection(LocalServer server, Stream stream, IPAddress from) : ClientConnection(server, stream, from)
{
    protected override Task Answer(ReadOnlyMemory<byte> line) => Answer(RequestLine.Read(line));
}
