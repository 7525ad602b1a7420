using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Quenvar.Lirra.Server;

/// <summary>Finds the <see cref="GameAction"/> of each request, runs it in a transaction of its own, and serialises its reply.</summary>
sealed class RequestDispatcher(LocalServer server, string password, bool forcesUpdate)
{
    readonly Dictionary<string, GameAction> actions = server.CreateAll<GameAction>()
        .ToDictionary(action => RequestForm.Of(action.RequestType).Read(new Dictionary<string, string>()).ActionName);

    /// <summary>The requests of the game that no action answers.</summary>
    public IEnumerable<Type> Unanswered => typeof(PlayerData).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(GameRequest)) && !type.IsAbstract)
        .Except(actions.Values.Select(action => action.RequestType));

    /// <summary>Answers a request from the network.</summary>
    public byte[] Answer(RequestLine line, Caller caller) => FindFault(line) ?? AnswerTrusted(line, caller);

    /// <summary>Answers a request without checking its signature. What it changed is stored before this returns.</summary>
    public byte[] AnswerTrusted(RequestLine line, Caller caller) => Prepare(line, caller)()();

    /// <summary>The reply to a game that this server does not serve; null for any other.</summary>
    public byte[]? FindFault(RequestLine line) =>
        !line.IsSignedWith(password) ? Refuse(line, ErrorCode.BadRequest)()
        : !line.IsOfThisBuild || forcesUpdate ? Refuse(line, ErrorCode.ForceUpdate, "common/force-update-title")()
        : null;

    /// <summary>
    /// Reads a request. The returned function carries it out, in its turn; the one that this returns serialises the reply, outside the
    /// turn.
    /// </summary>
    public Func<Func<byte[]>> Prepare(RequestLine line, Caller caller)
    {
        if (!actions.TryGetValue(line.Action, out var action))
            return () => Refuse(line, ErrorCode.NotFound);
        try
        {
            var request = RequestForm.Of(action.RequestType).Read(line.Parameters);
            if (request is not IBattleReport report || report.Result?.TryLimit() == true)
                return () => CarryOut(line, action, request, caller);
        }
        catch (Exception failure) when (failure is JsonException or FormatException)
        {
            // Refused below.
        }
        return () => Refuse(line, ErrorCode.BadRequest);
    }

    Func<byte[]> Refuse(RequestLine line, ErrorCode code, string textKey = Refused.General) =>
        () => ReplyLine.Error(line.Action, code, textKey, server.Clock.Milliseconds);

    Func<byte[]> CarryOut(RequestLine line, GameAction action, GameRequest request, Caller caller)
    {
        // On a new store the features start slowly, which must not hold up the first texts and game data.
        if (!action.NeedsOnlyContent)
            server.StartFeatures();
        try
        {
            var result = action.NeedsOnlyContent ? Act() : server.Run(_ => Act());
            return () => ReplyLine.Success(line.Action, result, line.IsCompressed, server.Clock.Milliseconds);

            RawJson Act() => RawJson.From(action.Run(request, caller));
        }
        catch (Refused refusal)
        {
            return Refuse(line, refusal.Code, refusal.TextKey);
        }
        catch (Exception failure) when (failure is JsonException or FormatException)
        {
            return Refuse(line, ErrorCode.BadRequest);
        }
        catch (Exception failure) when (failure is not OperationCanceledException && !server.IsStopping)
        {
            EngineLog.Error($"{line.Action} failed: {failure}");
            var isDiskFull = failure is SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_FULL };
            return Refuse(line, ErrorCode.ClientInputError, isDiskFull ? "refused/disk-full" : "refused/server-fault");
        }
    }
}
