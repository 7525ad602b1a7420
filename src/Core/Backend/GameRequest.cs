using Quenvar.Json;

namespace Quenvar.Backend;

/// <summary>A request to a server: one line, answered by one line.</summary>
public abstract class Request
{
    public virtual ConnectionType ConnectionType => ConnectionType.GameServer;

    /// <summary>The type of the reply's record.</summary>
    public abstract Type ModelDataType { get; }

    /// <summary>Reads the reply's record. An exception ends the connection.</summary>
    public virtual object? ReadModel(ReadOnlySpan<byte> json) => ModelDataType == typeof(NoData) ? null
        : JsonText.Read(json, ModelDataType) ?? throw new FormatException("Error parsing response to model data format!");

    /// <summary>The request's line, without the line end.</summary>
    public abstract string Serialize(Connection connection);
}

/// <summary>Sets the name under which a request's property is sent; a null value is left out.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ParameterAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>
/// An action of the game server. Client and server share the class: each parameter of its constructor has a
/// property of the same name with a <see cref="ParameterAttribute"/>.
/// </summary>
public abstract class GameRequest(string actionName) : Request
{
    public string ActionName => actionName;

    /// <summary>The signed-in player, set by the client; null before the sign-in.</summary>
    [Parameter("player_id")] public string? PlayerID { get; set; }

    public override string Serialize(Connection connection) => RequestLine.Write(this, connection);
}

/// <summary>An action whose reply is a <typeparamref name="TResponse"/>; <see cref="NoData"/> when the reply has no content.</summary>
public abstract class GameRequest<TResponse>(string actionName) : GameRequest(actionName) where TResponse : class
{
    public sealed override Type ModelDataType => typeof(TResponse);
}

/// <summary>The reply of an action that only succeeds or fails.</summary>
public sealed class NoData;

/// <summary>A command of the chat server, as plain text.</summary>
public abstract class ChatRequest(string message) : Request
{
    public sealed override ConnectionType ConnectionType => ConnectionType.ChatServer;
    public sealed override Type ModelDataType => typeof(NoData);

    public override string Serialize(Connection connection)
    {
        Check.That(message != "", "Chat message can't be null or empty!");
        return message;
    }
}

/// <summary>Sent on an idle connection, so that the server keeps it open.</summary>
public sealed class KeepAliveRequest(string? uuid) : GameRequest<NoData>(Action)
{
    public const string Action = "keep_alive";

    /// <summary>The signed-in player; null before the sign-in.</summary>
    [Parameter("uuid")] public string? UUID => uuid;
}
