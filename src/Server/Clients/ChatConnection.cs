using System.Net;
using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>Commands of the chat, as plain words; only the keep-alive comes as a signed request here too.</summary>
sealed class ChatConnection(LocalServer server, Stream stream, IPAddress from) : ClientConnection(server, stream, from)
{
    static readonly byte[] ok = ReplyLine.Line(new { status = "OK" });

    protected override Task Answer(ReadOnlyMemory<byte> line)
    {
        if (line.Span[0] == '{')
            return KeepAlive(RequestLine.Read(line));
        var command = Encoding.UTF8.GetString(line.Span);
        return Server.InTurn(() => Reply(Obey(command))).Unwrap();
    }

    Func<byte[]> Obey(string command)
    {
        try
        {
            Server.Run(() => Server.Features.Get<ChatRooms>().Obey(command, Caller));
            return () => ok;
        }
        catch (Refused refusal)
        {
            return () => ReplyLine.Line(new { error = new { error_code = (int)refusal.Code, message = refusal.TextKey } });
        }
    }

    /// <summary>Any other action would be a second way to the player, past his one sign-in.</summary>
    Task KeepAlive(RequestLine request) => request.Action == KeepAliveRequest.Action ? Answer(request)
        : Reply(() => ReplyLine.Error(request.Action, ErrorCode.NotFound, Refused.General, Server.Clock.Milliseconds));
}
