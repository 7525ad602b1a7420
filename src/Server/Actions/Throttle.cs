namespace Quenvar.Lirra.Server;

/// <summary>Lets each key do something <paramref name="burst"/> times at once, and from then on once in each interval.</summary>
sealed class Throttle(int burst, TimeSpan interval)
{
    const int KeysBeforeCleanUp = 4096;

    /// <summary>When each key has its whole burst again.</summary>
    readonly Dictionary<object, DateTime> recoveredAt = [];

    /// <summary>Refuses the action when the key has nothing left.</summary>
    public void Require(object key, DateTime now)
    {
        var debt = recoveredAt.GetValueOrDefault(key, now) - now;
        // More than a whole burst is only possible after the clock was set back.
        if (debt > interval * burst)
            recoveredAt.Remove(key);
        else if (debt > interval * (burst - 1))
            throw new Refused(ErrorCode.BadRequest, "refused/too-often");
    }

    /// <summary>Counts one use. A refusal of the action does not undo it.</summary>
    public void Spend(object key, DateTime now)
    {
        if (recoveredAt.Count >= KeysBeforeCleanUp)
            foreach (var (other, time) in recoveredAt)
                if (time <= now)
                    recoveredAt.Remove(other);
        recoveredAt[key] = (recoveredAt.TryGetValue(key, out var recovered) && recovered > now ? recovered : now) + interval;
    }
}
