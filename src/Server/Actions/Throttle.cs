namespace Quenvar.Lirra.Server;

/// <summary>Lets each key do something <paramref name="burst"/> times at once, and from then on once in each interval.</summary>
sealed class Throttle(int burst, TimeSpan interval)
{
    const int KeysBeforeCleanUp = 4096;

    /// <summary>When each key has its whole burst again.</summary>
    readonly Dictionary<object, DateTime> restedAt = [];

    /// <summary>Refuses the action when the key has nothing left.</summary>
    public void Require(object key, DateTime now)
    {
        var debt = restedAt.GetValueOrDefault(key, now) - now;
        // More than a whole burst only shows after the clock was set back.
        if (debt > interval * burst)
            restedAt.Remove(key);
        else if (debt > interval * (burst - 1))
            throw new Refused(ErrorCode.BadRequest, "refused/too-often");
    }

    /// <summary>Counts one use. A refusal of the action does not undo it.</summary>
    public void Spend(object key, DateTime now)
    {
        if (restedAt.Count >= KeysBeforeCleanUp)
            foreach (var (other, time) in restedAt)
                if (time <= now)
                    restedAt.Remove(other);
        restedAt[key] = (restedAt.TryGetValue(key, out var rested) && rested > now ? rested : now) + interval;
    }
}
