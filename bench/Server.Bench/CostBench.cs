/*
 * Calls the server's request handler directly in this process and prints the mean processor time
 * and allocation per request kind. Run fills a temporary server through LoadBench.Populate, signs
 * in up to fifty callers, and sends each kind through Ask, first unmeasured and then measured. The
 * figures include writing and parsing the request, since Ask does both.
 */
using System.Text;
using Quenvar.Backend;
using Quenvar.Json;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Server;

namespace Quenvar.Bench;

/// <summary>
/// Measures the processor time of each kind of request, without sockets. It depends far less on other load than the reply times of
/// <see cref="LoadBench"/>.
/// </summary>
static class CostBench
{
    const int Rounds = 400;

    public static int Run(int accounts)
    {
        var folder = Directory.CreateTempSubdirectory("lirra-");
        using (var server = LocalServer.Start(folder.FullName))
        {
            var (ids, secret) = LoadBench.Populate(server, accounts);
            var connection = server.GetConfig("127.0.0.1").GameServer!;
            // ToArray makes the sign-ins happen here, once, instead of inside the measured loops.
            var callers = ids.Take(50).Select(id =>
            {
                var caller = new Caller(_ => { });
                Ask(new GetUserRequest(secret) { PlayerID = id }, caller);
                return caller;
            }).ToArray();
            var size = server.Run(documents => JsonText.Write(documents.Find<Account>(ids[0])).Length);
            Console.WriteLine($"An account has {size >> 10} KB.");
            GameRequest[] starting = [new GetDataVersionRequest(), new GetGameDataRequest(), new GetLocalizationRequest("de", -1)];
            foreach (var request in LoadBench.GetAllKinds(ids[^1]).Concat(starting))
            {
                // Half as many unmeasured rounds come first, so that one-time work such as
                // compilation weighs less on the result.
                Repeat(Rounds / 2);
                // Processor time covers all threads of the process, but allocation only this one.
                var (time, bytes) = (Environment.CpuUsage.TotalTime, GC.GetAllocatedBytesForCurrentThread());
                Repeat(Rounds);
                Console.WriteLine($"{request.ActionName}: {(Environment.CpuUsage.TotalTime - time).TotalMilliseconds / Rounds:0.00} ms, "
                    + $"{(GC.GetAllocatedBytesForCurrentThread() - bytes) / Rounds >> 10} KB allocated");

                void Repeat(int count)
                {
                    // Takes the callers in turn: 400 rounds over 50 callers give each 8 requests.
                    for (var i = 0; i < count; i++)
                        Ask(request, callers[i % callers.Length]);
                }
            }

            void Ask(GameRequest request, Caller caller)
            {
                var reply = server.Requests.Answer(RequestLine.Read(Encoding.UTF8.GetBytes(request.Serialize(connection))), caller);
                // A refused request must stop the run, or its short path would pass for a cheap
                // one.
                if (reply.AsSpan().IndexOf("\"error_code\""u8) >= 0)
                    throw new InvalidOperationException(Encoding.UTF8.GetString(reply));
            }
        }
        // Comes after the using block, which has closed the server and its files by then.
        folder.Delete(recursive: true);
        return 0;
    }
}
