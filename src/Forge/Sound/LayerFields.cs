using System.Globalization;
using System.Text.Json;

namespace Quenvar.Forge;

/// <summary>Reads the fields of a layer: numbers, notes ("F#5"), multiples of the played note ("x2"), and random ranges.</summary>
sealed class LayerFields(SoundLayer fields, SoundDice dice)
{
    /// <summary>The frequency of the note that an instrument plays.</summary>
    public float Note { get; init; }

    /// <summary>A factor for every frequency of an effect.</summary>
    public float Transpose { get; init; } = 1;

    /// <summary>The seconds for which an instrument holds its note.</summary>
    public float? Held { get; init; }

    public float this[string name, float otherwise] => fields.TryGetValue(name, out var value) ? Read(name, value) : otherwise;

    public string Text(string name, string otherwise) => fields.TryGetValue(name, out var value) ? value.GetString()! : otherwise;

    public float Pitch(string name, float otherwise) => fields.ContainsKey(name) ? this[name, 0] * Transpose : otherwise;

    /// <summary>The main frequency of a block.</summary>
    public float Pitch(float otherwise) => Pitch("f", Note > 0 ? Note : otherwise);

    public Envelope Envelope(float a, float h, float d)
    {
        a = this["a", a];
        return new(a, this["h", Held is { } held ? Math.Max(0, held - a) : h], this["d", d]);
    }

    float Read(string name, JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Number => value.GetSingle(),
        JsonValueKind.Array => float.Lerp(value[0].GetSingle(), value[1].GetSingle(), dice.For(name)),
        _ when value.GetString() is ['x', .. var factor] => float.Parse(factor, CultureInfo.InvariantCulture) * Note,
        _ => Frequency(NoteNumber(value.GetString()!)),
    };

    public static float Frequency(float note) => 440 * MathF.Pow(2, (note - 69) / 12);

    /// <summary>The number of a note: "A4" is 69, plus one for each semitone above.</summary>
    public static int NoteNumber(string name)
    {
        int[] steps = [9, 11, 0, 2, 4, 5, 7];
        if (name.Length < 2 || name[0] is < 'A' or > 'G' || !char.IsDigit(name[^1]))
            throw new FormatException($"{name} is no note.");
        return 12 * (name[^1] - '0' + 1) + steps[name[0] - 'A'] + (name[1] == '#' ? 1 : 0);
    }
}

/// <summary>The seconds in which a sound rises, is held, and falls to -60 dB.</summary>
readonly record struct Envelope(float Rise, float Hold, float Fall)
{
    public int Samples => (int)((Rise + Hold + Fall) * Synth.Rate);
    public float Seconds => Rise + Hold + Fall;

    public float At(float t)
    {
        if (t < Rise)
            return MathF.Sin(MathF.PI / 2 * t / Rise) is var rise ? rise * rise : 0;
        if (t < Rise + Hold)
            return 1;
        var z = (t - Rise - Hold) / Fall;
        return z < 1 ? (MathF.Exp(-6.91f * z) - 0.001f) / 0.999f : 0;
    }

    /// <summary>The frequency at a time: it changes from the first one during the rise, and to the last one during the fall.</summary>
    public float Path(float t, float from, float rest, float to)
    {
        if (t < Rise)
            return from * MathF.Pow(rest / from, t / Rise);
        return t < Rise + Hold ? rest : rest * MathF.Pow(to / rest, Math.Min(1, (t - Rise - Hold) / (Fall / 2)));
    }
}
