namespace Quenvar.Lirra.Data;

/// <summary>Tells the chat server who speaks on the connection.</summary>
public sealed class ChatBindRequest(string playerID, string secret) : ChatRequest($"{Command} uuid={playerID} {secret}")
{
    public const string Command = "paramAdd";
}
