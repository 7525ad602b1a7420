/*
 * Connects a game client to a local server and counts the frames it runs until each reply arrives.
 * Until drives everything: it runs frames until a callback has set the awaited value, first for
 * the configuration, then for the connection and each request. Run fails with 1 when the slowest
 * reply took more than three frames.
 */
using Quenvar.Backend;
using Quenvar.Engine;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Bench;

/// <summary>Counts the frames of a game at 60 a second between a request and its reply.</summary>
static class FrameBench
{
    public static int Run(int requests)
    {
        using var sandbox = new Sandbox();
        using var server = Sandbox.StartServer(sandbox.Folder);
        using var session = sandbox.CreateSession();
        using var scope = session.Enter();
        using var world = new World(session);

        RemoteConfig? config = null;
        BaseRemoteConfigService<RemoteConfig>.Instance.FetchRemoteConfig(server.RemoteConfigURL, (_, found, _) => config = found);
        Until(() => config != null);
        BackendService.Instance.AddConnection(config!.GameServer!);
        BackendService.Instance.Connect(ConnectionType.GameServer);
        Until(() => BackendService.Instance.IsConnected(ConnectionType.GameServer));
        Ask(new RegisterUserRequest("DE", "bench"));

        // Alternates the language so that each request changes something. Sorting puts the median
        // in the middle and the slowest last; at least one request is needed.
        int[] frames = [.. Enumerable.Range(0, requests).Select(i => Ask(new ChangeUserLanguageRequest(i % 2 == 0 ? "de" : "en"))).Order()];
        Console.WriteLine($"{requests} requests: median {frames[requests / 2]} frames, most {frames[^1]}");
        return frames[^1] <= 3 ? 0 : 1;

        int Ask<T>(GameRequest<T> request) where T : class
        {
            var isAnswered = false;
            BackendService.Instance.SendRequest(request, _ => isAnswered = true);
            return Until(() => isAnswered);
        }

        // Checks before each frame, so a condition that already holds gives 0 and one met during
        // the second frame gives 2. There is no time limit. The sleep keeps frames near real time,
        // as the server runs on its own clock.
        int Until(Func<bool> holds)
        {
            var count = 0;
            for (; !holds(); count++)
            {
                world.RunFrame(1 / 60f);
                Thread.Sleep(1000 / 60);
            }
            return count;
        }
    }
}
