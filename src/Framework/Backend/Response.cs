namespace Quenvar.Backend;

/// <summary>The result of a request: the server's reply, or the reason why there is none.</summary>
public record Response
{
    public ErrorCode StatusCode { get; init; } = ErrorCode.OK;
    public bool IsSuccess => (int)StatusCode is >= 200 and <= 299;

    /// <summary>The action that was answered, or the name of a pushed event.</summary>
    public string ActionName { get; init; } = "";

    /// <summary>Milliseconds since 1970; 0 when unknown.</summary>
    public long ServerTime { get; init; }

    /// <summary>The error message of the server or of this client.</summary>
    public string ExceptionMessage { get; init; } = "";

    /// <summary>The text of the reply's record. It may hold secrets.</summary>
    public string Raw { get; init; } = "";

    /// <summary>From sending to now.</summary>
    public long ElapsedTimeMS { get; init; }

    internal object? Model { get; init; }

    public sealed override string ToString() => $"{ActionName} {StatusCode} {ExceptionMessage}".Trim();
}

/// <summary>The same with the record that the request asked for.</summary>
public sealed record Response<T>(Response Untyped) : Response(Untyped) where T : class
{
    /// <summary>Null unless the request succeeded.</summary>
    public T ModelData => (T)Model!;
}

/// <summary>The server's first message: whether it supports this client, and the address of a newer one.</summary>
sealed record Welcome(bool IsSupported, string StoreURL) : Response;

/// <summary>An event that the server has pushed.</summary>
sealed record ServerEvent : Response;
