using System.Net;
using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>Chat commands as plain text. Only the keep-alive is a signed request, as on the game connection.</summary>
sealed class ChatConnection(LocalServer server, Stream stream, IPAddress from) : ClientConnection(server, stream, from)
{
    static readonly byte[] ok = ReplyLine.Line(new { status = "OK" });

    protected override Task Answer(ReadOnlyMemory<byte> line)
    {
        if (line.Span[0] == '{')
            return KeepAlive(RequestLine.Read(line));
        var command = Encoding.UTF8.GetString(line.Span);
        return Server.Turns.Run(Caller.Address, () => Reply(Execute(command))).Unwrap();
    }

    Func<byte[]> Execute(string command)
    {
        try
        {
            Server.Run(() => Server.Features.Get<ChatRooms>().Execute(command, Caller));
            return () => ok;
        }
        catch (Refused refusal)
        {
            return () => ReplyLine.Line(new { error = new { error_code = (int)refusal.Code, message = refusal.TextKey } });
        }
    }

    /// <summary>Refuses all other actions, which would bypass the sign-in of the game connection.</summary>
    Task KeepAlive(RequestLine request) => request.Action == KeepAliveRequest.Action ? Answer(request)
        : Reply(() => ReplyLine.Error(request.Action, ErrorCode.NotFound, Refused.General, Server.Clock.Milliseconds));
}
