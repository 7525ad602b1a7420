using System.Net;

namespace Quenvar.Lirra.Server;

/// <summary>Counts clients: so many in all, and so many from each machine other than the server's own. Safe on every thread.</summary>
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
            (taken[address], count) = (own + 1, count + 1);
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
