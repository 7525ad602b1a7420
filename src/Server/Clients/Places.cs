using System.Net;

namespace Quenvar.Lirra.Server;

/// <summary>Limits the number of clients, in total and from each machine other than the server's own. Safe on every thread.</summary>
sealed class Places(int total, int perGuest)
{
    readonly Dictionary<IPAddress, int> taken = [];
    int count;

    public bool TryTake(IPAddress address)
    {
        lock (taken)
        {
            var own = taken.GetValueOrDefault(address);
            if (count >= total || own >= perGuest && !IPAddress.IsLoopback(address))
                return false;
            taken[address] = own + 1;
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
