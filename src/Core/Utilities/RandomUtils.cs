namespace Quenvar.Utilities;

/// <summary>Random helpers for everything but a fight, which has a seeded generator of its own.</summary>
public static class RandomUtils
{
    public static string GetRandomString(int length, string chars) => new(Random.Shared.GetItems<char>(chars, length));

    public static T GetRandomEnumValue<T>() where T : struct, Enum => Random.Shared.GetItems(Enum.GetValues<T>(), 1)[0];

    /// <summary>An item with a chance by its weight; none when no weight is above zero.</summary>
    public static T? WeightedRandom<T>(IReadOnlyCollection<T> items, Func<T, int> weightSelector, Random? random = null)
    {
        var total = items.Sum(weightSelector);
        var drawn = (random ?? Random.Shared).Next(Math.Max(total, 0));
        foreach (var item in items)
        {
            var weight = weightSelector(item);
            if (drawn < weight)
                return item;
            drawn -= weight;
        }
        return default;
    }

    public static T? WeightedRandom<T>(IReadOnlyDictionary<T, int> weights) =>
        WeightedRandom(weights, pair => pair.Value).Key;
}
