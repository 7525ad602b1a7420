using System.Text;

namespace Quenvar.Utilities;

/// <summary>Common helpers for strings and lists.</summary>
public static class StringExtensions
{
    public static string ToLowerFirstCharacter(this string value) =>
        string.IsNullOrEmpty(value) ? value : char.ToLowerInvariant(value[0]) + value[1..];

    /// <summary>A hash (FNV-1a) that is the same on every machine and in every run.</summary>
    public static int GetStableHash(this string text)
    {
        var hash = 2166136261;
        foreach (var letter in text)
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    /// <summary>Splits at every line end and drops the empty pieces.</summary>
    public static string[] ReadLines(this string text) => text.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Each element on a line of its own.</summary>
    public static string GetPrettyString<T>(this IEnumerable<T> list) =>
        list.Aggregate(new StringBuilder(), (text, element) => text.Append(element).Append('\n')).ToString();

    public static string GetPrettyString<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dict) =>
        string.Concat(dict.Select(pair => $"[{pair.Key},{pair.Value}]"));
}
