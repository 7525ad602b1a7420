namespace Quenvar.Lirra.Server;

/// <summary>Lets each key do something <paramref name="burst"/> times at once, and from then on once in each interval.</summary>
sealed class Throttle(int burst, TimeSpan interval)
{
    const int KeysBeforeCleanUp = 4096;

    /// <summary>When each key has its whole burst again.</summary>
    readonly Dictionary<object, DateTime> recoveredAt = [];

    public bool IsSpent(object key, DateTime now) => GetRecoveryTime(key, now) > interval * (burst - 1);

    /// <summary>Refuses the action when the key has nothing left.</summary>
    public void Require(object key, DateTime now)
    {
        if (IsSpent(key, now))
            throw new Refused(ErrorCode.BadRequest, "refused/too-often");
    }

    /// <summary>Counts one use. A refusal of the action does not undo it.</summary>
    public void Spend(object key, DateTime now)
    {
        if (recoveredAt.Count >= KeysBeforeCleanUp)
            foreach (var (other, time) in recoveredAt)
                if (time <= now)
                    recoveredAt.Remove(other);
        recoveredAt[key] = now + GetRecoveryTime(key, now) + interval;
    }

    /// <summary>How long the key needs to have its whole burst again.</summary>
    TimeSpan GetRecoveryTime(object key, DateTime now) =>
        recoveredAt.GetValueOrDefault(key, now) - now is { Ticks: > 0 } left ? left : TimeSpan.Zero;
}
