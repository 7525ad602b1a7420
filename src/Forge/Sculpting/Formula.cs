/*
 * Holds either a plain number or a text that is evaluated against named measures. The JSON
 * converter only stores the text; Read works it out later, once the caller has the measures, by
 * cutting it into signed terms and adding their products.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quenvar.Forge;

/// <summary>A number that may be written as a sum of products of named measures, such as "0.112*torso+0.006".</summary>
[JsonConverter(typeof(Converter))]
public readonly record struct Formula(float Number, string? Text = null)
{
    public float Read(IReadOnlyDictionary<string, float> measures) => Text == null ? Number : Evaluate(Text, measures);

    public static float Evaluate(string text, IReadOnlyDictionary<string, float> measures)
    {
        var sum = 0f;
        for (var start = 0; start < text.Length;)
        {
            // The search starts after the term's own sign. In "0.112*torso+0.006" the first term
            // ends at 11; for the last one IndexOfAny gives -1, so end equals start.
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
            // What does not parse as a number is looked up as a measure, and an unknown name
            // throws.
            product *= float.TryParse(factor, CultureInfo.InvariantCulture, out var number) ? number : measures[factor.ToString()];
        }
        return product;
    }

    sealed class Converter : JsonConverter<Formula>
    {
        public override Formula Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String ? new(0, reader.GetString()) : new(reader.GetSingle());

        public override void Write(Utf8JsonWriter writer, Formula value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
