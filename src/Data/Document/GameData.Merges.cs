namespace Quenvar.Lirra.Data;

// Pushed rows replace those of the same id in their place; new ones come last.
public sealed partial class GameData
{
    public void UpdateEventLootboxes(EventLootBoxData[] rows) => EventLootboxes = Merged(EventLootboxes, rows, row => row.ID);
    public void UpdateLuckyHours(LuckyHourData[] rows) => LuckyHourDataArray = Merged(LuckyHourDataArray, rows, row => row.EventID);

    static T[] Merged<T>(T[] known, T[] pushed, Func<T, string> idOf) => [.. known.Concat(pushed).GroupBy(idOf).Select(same => same.Last())];
}
