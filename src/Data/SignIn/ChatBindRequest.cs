namespace Quenvar.Lirra.Data;

/// <summary>Authenticates the player on a connection to the chat server.</summary>
public sealed class ChatBindRequest(string playerID, string secret) : ChatRequest($"{Command} uuid={playerID} {secret}")
{
    public const string Command = "paramAdd";
}
