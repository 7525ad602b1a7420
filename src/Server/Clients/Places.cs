using System.Net;

namespace Quenvar.Lirra.Server;

/// <summary>Limits the number of clients, in total and from each machine. Safe on every thread.</summary>
/// <param name="own">The limit for the server's own machine.</param>
sealed class Places(int total, int perGuest, int own = int.MaxValue)
{
    readonly Dictionary<IPAddress, int> taken = [];
    int count;

    public bool TryTake(IPAddress address)
    {
        lock (taken)
        {
            var before = taken.GetValueOrDefault(address);
            if (count >= total || before >= (IPAddress.IsLoopback(address) ? own : perGuest))
                return false;
            taken[address] = before + 1;
            count++;
            return true;
        }
    }

    public void Release(IPAddress address)
    {
        lock (taken)
        {
            count--;
            if (--taken[address] == 0)
                taken.Remove(address);
        }
    }
}
