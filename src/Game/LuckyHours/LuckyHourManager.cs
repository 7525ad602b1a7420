namespace Quenvar.Lirra.LuckyHours;

/// <summary>Follows the lucky hours by the server's clock. The server applies their bonus.</summary>
public sealed class LuckyHourManager : GameFeature<LuckyHourManager>
{
    LuckyHourData[]? table;
    LuckyHourData[] hours = [];

    /// <summary>No hour starts or ends within this span.</summary>
    DateTime checkedAt, nextChange;

    public Signal<LuckyHourData> LuckyHourStart { get; } = new();
    public Signal<LuckyHourData> LuckyHourEnd { get; } = new();

    /// <summary>The one hour that the main menu announces. Another that begins meanwhile waits for its end.</summary>
    public LuckyHourData? ActiveLuckyHour { get; private set; }

    public new bool IsActive(LuckyHourType type) => GetLuckyHourData(type) != null;

    /// <summary>The hour of a kind whose window is open now.</summary>
    public LuckyHourData? GetLuckyHourData(LuckyHourType type) => Running.FirstOrDefault(hour => hour.LuckyHourType == type);

    /// <summary>All hours whose windows are open now, the earliest first.</summary>
    public IEnumerable<LuckyHourData> Running => hours.Where(hour => hour.StartDate <= checkedAt && checkedAt < hour.EndDate);

    protected override void OnSignedIn()
    {
        Listen<UpdatedData<LuckyHourData[]>>(LiveOpsEvent.LuckyHours, update => GameData.Current.UpdateLuckyHours(update.Data ?? []));
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (!CurrentPlayer.Exists)
            return;
        var now = BackendService.Instance.ServerDateTime;
        var current = GameData.Current.LuckyHourDataArray;
        if (current == table && checkedAt <= now && now < nextChange)
            return;
        LuckyHourData[] before = [.. Running];
        table = current;
        checkedAt = now;
        hours = [.. current.Where(hour => hour is { IsActive: true, IsShown: true, LuckyHourType: not null })
            .OrderBy(hour => hour.StartDate)];
        nextChange = FindNext(now, hours.Select(hour => new DateTime?[] { hour.StartDate, hour.EndDate })) ?? DateTime.MaxValue;
        LuckyHourData[] running = [.. Running];
        if (!running.Contains(ActiveLuckyHour))
            ActiveLuckyHour = running.FirstOrDefault();
        foreach (var ended in before.Except(running))
            LuckyHourEnd.Raise(ended);
        foreach (var started in running.Except(before))
            LuckyHourStart.Raise(started);
    }
}

/// <summary>What the player reads about a lucky hour.</summary>
public static class LuckyHourTexts
{
    extension(LuckyHourData hour)
    {
        public string GetTitle() => hour.LuckyHourType!.TitleLocalizationKey.Get();
        public string GetIconMessage() => hour.LuckyHourType!.IconLocalizationKey.Get();

        /// <summary>With the multiplier and, for an adviser's hour, the adviser's name.</summary>
        public string GetMessage() => hour.LuckyHourType!.MessageLocalizationKey.Format(hour.Multiplier,
            hour.SpecialParam.Length == 0 ? "" : hour.SpecialParam == NPC.All.Value ? "lucky-hour/info-popup/all-npcs".Get()
            : NPC.FromString(hour.SpecialParam)?.NameLocalizationKey.Get());
    }

    public static string FormatTime(TimeSpan left) => TimeFormat.Format(left, TimeFormat.Component.Hour, TimeFormat.Component.Minute);
}
