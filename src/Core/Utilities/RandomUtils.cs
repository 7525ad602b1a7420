using System.Security.Cryptography;

namespace Quenvar.Utilities;

/// <summary>Random helpers for everything but a fight, which has a seeded generator of its own.</summary>
public static class RandomUtils
{
    /// <summary>Cryptographically random, so it also serves as a code or a secret.</summary>
    public static string GetRandomString(int length, string chars) => RandomNumberGenerator.GetString(chars, length);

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

    public static T? WeightedRandom<T>(IReadOnlyDictionary<T, int> weights, Random? random = null) =>
        WeightedRandom(weights, pair => pair.Value, random).Key;
}
