namespace Quenvar.ErrorTracker;

/// <summary>Keeps a flood of errors from becoming a flood of reports. Safe on every thread.</summary>
public sealed class LogLimiter(ErrorTrackerSettings settings, TimeProvider? time = null)
{
    const int MaxDictionarySize = 64;

    readonly Lock gate = new();
    readonly TimeProvider time = time ?? TimeProvider.System;
    readonly Dictionary<string, long> messageTimeMap = new(MaxDictionarySize);
    long durationStartTime = (time ?? TimeProvider.System).GetTimestamp();
    int durationMessages;

    /// <summary>Whether the current window has room for one more report, which takes it.</summary>
    public bool CheckLimit()
    {
        if (settings.MessageOverDurationLimit < 1 || settings.MessageOverDurationTime <= 0)
            return true;
        lock (gate)
        {
            if (SecondsSince(durationStartTime) > settings.MessageOverDurationTime)
            {
                durationStartTime = time.GetTimestamp();
                durationMessages = 0;
            }
            if (durationMessages >= settings.MessageOverDurationLimit)
                return false;
            durationMessages++;
            return true;
        }
    }

    /// <summary>False for a message that was seen a short time ago, reported or not.</summary>
    public bool CheckDuplicate(string message)
    {
        if (settings.TimeBetweenDuplicate <= 0)
            return true;
        lock (gate)
        {
            var isNew = !messageTimeMap.TryGetValue(message, out var lastSeen) || IsForgotten(lastSeen);
            messageTimeMap[message] = time.GetTimestamp();
            if (messageTimeMap.Count > MaxDictionarySize)
                foreach (var (text, seen) in messageTimeMap)
                    if (IsForgotten(seen))
                        messageTimeMap.Remove(text);
            return isNew;
        }
    }

    bool IsForgotten(long lastSeen) => SecondsSince(lastSeen) > settings.TimeBetweenDuplicate;
    double SecondsSince(long moment) => time.GetElapsedTime(moment).TotalSeconds;
}
