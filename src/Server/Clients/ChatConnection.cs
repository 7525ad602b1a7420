using System.Net.Sockets;
using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>Commands of the chat, as plain words; only the keep-alive comes as a signed request here too.</summary>
sealed class ChatConnection(LocalServer server, Socket socket) : ClientConnection(server, socket)
{
    static readonly byte[] ok = ReplyLine.Line(new { status = "OK" });

    protected override byte[] Answer(ReadOnlyMemory<byte> line)
    {
        if (line.Span[0] == '{')
            return KeepAlive(RequestLine.Read(line));
        try
        {
            Obey(Encoding.UTF8.GetString(line.Span).Split(' ', 3));
            return ok;
        }
        catch (Refused refusal)
        {
            return ReplyLine.Line(new { error = new { error_code = (int)refusal.Code, message = refusal.TextKey } });
        }
    }

    /// <summary>Any other action would be a second way to the player, past his one sign-in.</summary>
    byte[] KeepAlive(RequestLine request) => request.Action == KeepAliveRequest.Action
        ? Server.Answer(request, Caller) : ReplyLine.Error(request.Action, ErrorCode.NotFound, Refused.General, Server.Clock.Milliseconds);

    void Obey(string[] words)
    {
        if (words is [ChatBindRequest.Command, ['u', 'u', 'i', 'd', '=', .. var playerID], var secret])
            Server.Run(documents =>
            {
                Server.JoinChat(documents.Open(playerID, null, secret).ID, Caller);
                return true;
            });
        else
            throw new Refused(ErrorCode.BadRequest);
    }
}
