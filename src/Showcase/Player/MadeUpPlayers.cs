using System.Text.Json;
using Quenvar.Json;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Real accounts at any point of their life, for tests, the gallery, the tour and the wanderer.</summary>
static class MadeUpPlayers
{
    static readonly Type[] belongings =
        [.. typeof(Belongings).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Belongings)) && !type.IsAbstract)];

    /// <summary>Registers a player and gives him his belongings. Writing the result makes him the player of the current session.</summary>
    /// <param name="change">Runs last, in the same transaction.</param>
    public static PlayerFile AddPlayer(this LocalServer server, Life life, Action<Account>? change = null)
    {
        var caller = new Caller(_ => { });
        var registered = server.Call(new RegisterUserRequest("DE", "showcase"), caller);
        server.SignOut(caller);
        server.Change(registered.User.PlayerId, player =>
        {
            foreach (var part in belongings.Select(type => (Belongings)Activator.CreateInstance(type)!).Where(part => part.From <= life)
                .OrderBy(part => part.From).ThenBy(part => part.Order).ThenBy(part => part.GetType().Name, StringComparer.Ordinal))
            {
                part.Server = server;
                part.Give(player);
            }
            change?.Invoke(player);
        });
        return new(registered.User.PlayerId, registered.Utils.Secret!);
    }

    /// <summary>Changes an account behind the game's back.</summary>
    public static void Change(this LocalServer server, string playerID, Action<Account> change) =>
        server.Run(() => change(server.Documents.Find<Account>(playerID)!));

    /// <summary>Answers a request without a connection. The reply went through JSON, so it shares nothing with the server.</summary>
    public static T Call<T>(this LocalServer server, GameRequest<T> request, Caller caller) where T : class
    {
        var line = new RequestLine(request.ActionName, RequestForm.Of(request.GetType()).Write(request));
        var reply = JsonElement.Parse(server.Requests.AnswerTrusted(line, caller));
        return reply.TryGetProperty("result", out var result)
            ? result.Deserialize<T>(JsonText.Options)!
            : throw new InvalidOperationException($"The server refused {request.ActionName}: {reply}");
    }
}
