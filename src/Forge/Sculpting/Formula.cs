using System.Globalization;
using System.Text.Json;

namespace Quenvar.Forge;

/// <summary>Reads numbers that may be written as sums of products of named measures, such as "0.112*torso+0.006".</summary>
public static class Formula
{
    public static float Read(JsonElement value, IReadOnlyDictionary<string, float> measures) =>
        value.ValueKind == JsonValueKind.Number ? value.GetSingle() : Evaluate(value.GetString()!, measures);

    public static float Evaluate(string text, IReadOnlyDictionary<string, float> measures)
    {
        var sum = 0f;
        for (var start = 0; start < text.Length;)
        {
            var end = text.AsSpan(start + 1).IndexOfAny('+', '-') + start + 1;
            if (end == start)
                end = text.Length;
            sum += Product(text.AsSpan(start, end - start), measures);
            start = end;
        }
        return sum;
    }

    static float Product(ReadOnlySpan<char> text, IReadOnlyDictionary<string, float> measures)
    {
        var product = text[0] == '-' ? -1f : 1f;
        text = text.TrimStart("+-");
        foreach (var range in text.Split('*'))
        {
            var factor = text[range];
            product *= float.TryParse(factor, CultureInfo.InvariantCulture, out var number) ? number : measures[factor.ToString()];
        }
        return product;
    }
}
