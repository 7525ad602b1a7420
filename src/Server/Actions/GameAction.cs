namespace Quenvar.Lirra.Server;

/// <summary>Answers one kind of request. The server finds these classes by reflection and runs one action at a time.</summary>
abstract class GameAction : ServerRules
{
    internal abstract Type RequestType { get; }

    /// <summary>It reads neither documents nor features, and so need not wait until they have started.</summary>
    internal virtual bool NeedsOnlyContent => false;

    /// <summary>Returns the reply's record, or a <see cref="RawJson"/>.</summary>
    internal abstract object Run(GameRequest request, Caller caller);
}

/// <summary>
/// An action of the signed-in player. Its changes to his account and other documents are stored before the reply is sent.
/// </summary>
abstract class GameAction<TRequest, TResponse> : GameAction where TRequest : GameRequest<TResponse> where TResponse : class
{
    internal sealed override Type RequestType => typeof(TRequest);

    internal sealed override object Run(GameRequest request, Caller caller)
    {
        if (caller.PlayerID == null)
            throw new Refused(ErrorCode.BadRequest);
        if (request.PlayerID != null && request.PlayerID != caller.PlayerID)
            throw new Refused(ErrorCode.BadRequest);
        var player = FindAccount(caller.PlayerID) ?? throw new Refused(ErrorCode.UnknownPlayer);
        return Answer((TRequest)request, player.UnlessBanned());
    }

    protected abstract TResponse Answer(TRequest request, Account player);
}

/// <summary>An action whose reply says only that it has succeeded.</summary>
abstract class GameAction<TRequest> : GameAction<TRequest, NoData> where TRequest : GameRequest<NoData>
{
    protected sealed override NoData Answer(TRequest request, Account player)
    {
        Execute(request, player);
        return new();
    }

    protected abstract void Execute(TRequest request, Account player);
}

/// <summary>An action that needs nobody signed in.</summary>
abstract class OpenAction<TRequest, TResponse> : GameAction where TRequest : GameRequest<TResponse> where TResponse : class
{
    internal sealed override Type RequestType => typeof(TRequest);
    internal sealed override object Run(GameRequest request, Caller caller) => Answer((TRequest)request, caller);

    protected abstract TResponse Answer(TRequest request, Caller caller);
}
