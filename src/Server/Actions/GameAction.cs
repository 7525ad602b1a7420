using System.Reflection;

namespace Quenvar.Lirra.Server;

/// <summary>Answers one kind of request. The server finds these classes by itself and runs one at a time.</summary>
abstract class GameAction
{
    protected LocalServer Server { get; private set; } = null!;
    protected Documents Documents => Server.Documents;
    protected GameData GameData => Server.Content.Data;
    protected DateTime Now => Server.Clock.Now;

    internal abstract Type RequestType { get; }

    /// <summary>Returns the reply's record, or a <see cref="RawJson"/>.</summary>
    internal abstract object Run(GameRequest request, Caller caller);

    /// <summary>All actions by the names under which they are asked for.</summary>
    internal static Dictionary<string, GameAction> FindAll(LocalServer server)
    {
        var all = new Dictionary<string, GameAction>();
        foreach (var type in Assembly.GetExecutingAssembly().GetTypes().Where(type => type.IsSubclassOf(typeof(GameAction)) && !type.IsAbstract))
        {
            var action = (GameAction)Activator.CreateInstance(type)!;
            action.Server = server;
            all.Add(RequestForm.Of(action.RequestType).Read(new Dictionary<string, string>()).ActionName, action);
        }
        return all;
    }
}

/// <summary>An action of the player who is signed in. What it changes in his account, or in any document, is stored before he hears of it.</summary>
abstract class GameAction<TRequest, TResponse> : GameAction where TRequest : GameRequest<TResponse> where TResponse : class
{
    internal sealed override Type RequestType => typeof(TRequest);

    internal sealed override object Run(GameRequest request, Caller caller)
    {
        if (caller.PlayerID == null)
            throw new Refused(ErrorCode.BadRequest, "Nobody is signed in on this connection");
        if (request.PlayerID != null && request.PlayerID != caller.PlayerID)
            throw new Refused(ErrorCode.BadRequest, "Another player is signed in on this connection");
        return Answer((TRequest)request, Documents.Find<Account>(caller.PlayerID) ?? throw new Refused(ErrorCode.UnknownPlayer));
    }

    protected abstract TResponse Answer(TRequest request, Account player);
}

/// <summary>An action that needs nobody signed in.</summary>
abstract class OpenAction<TRequest, TResponse> : GameAction where TRequest : GameRequest<TResponse> where TResponse : class
{
    internal sealed override Type RequestType => typeof(TRequest);
    internal sealed override object Run(GameRequest request, Caller caller) => Answer((TRequest)request, caller);

    protected abstract TResponse Answer(TRequest request, Caller caller);
}
