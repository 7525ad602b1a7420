using Quenvar.Bench;
using Quenvar.Lirra.Server;

// load [N]: reply times for N games on a server with 10,000 accounts. cost: the processor time of each kind of request. frames: the
// frames between a request and its reply. kill [N]: kills a server N times and counts lost changes; it starts the server with "serve".
// relay [N]: the delay of packets of N simultaneous matches.
switch (args)
{
    case ["load", .. var count]:
        return await LoadBench.Run(accounts: 10_000, games: count.Length > 0 ? int.Parse(count[0]) : 500, seconds: 20);
    case ["cost"]:
        return CostBench.Run(accounts: 10_000);
    case ["frames"]:
        return FrameBench.Run(requests: 200);
    case ["kill", .. var count]:
        return await KillBench.Run(count.Length > 0 ? int.Parse(count[0]) : 200);
    case ["relay", .. var count]:
        return RelayBench.Run(pairs: count.Length > 0 ? int.Parse(count[0]) : 10, seconds: 20);
    case ["serve", var folder, var port]:
        using (LocalServer.Start(new ServerOptions { Folder = folder, Port = int.Parse(port) }))
            Thread.Sleep(Timeout.Infinite);
        return 0;
    default:
        Console.Error.WriteLine("load [N], cost, frames, relay [N] or kill [N]");
        return 2;
}
