using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quenvar.Forge;

/// <summary>A piece of a figure, a weapon or a box as written: volumes in one material, or a shell around the body.</summary>
public record PieceRecord
{
    public string Material { get; init; } = "";
    public VolumeRecord[] Volumes { get; init; } = [];
    public Formula? Blend { get; init; }
    public Formula Cell { get; init; }
    public Formula? Noise { get; init; }
    public bool Keep { get; init; }
    public bool Head { get; init; }

    /// <summary>The material of a shell, which ends at the cuts. A rim of this width follows the first one.</summary>
    public string? Shell { get; init; }
    public CutRecord[] Cuts { get; init; } = [];
    public Formula? Rim { get; init; }

    // What the piece is limited to: bodies, the lowest and highest rarity, faces, and fighters with or without helmet and gloves.
    public string[]? For { get; init; }
    public int[]? Rarity { get; init; }
    public int[]? Faces { get; init; }
    public bool? Helmet { get; init; }
    public bool? Gloves { get; init; }
}

/// <summary>
/// One step of a sculpture: a solid, a named shape, a cut by a plane, wrinkles or folds. Its kind is the member that is set.
/// </summary>
public sealed record VolumeRecord
{
    public string? Use { get; init; }
    public PlaceRecord? Clip { get; init; }
    public Formula? Wrinkle { get; init; }
    public float[]? Fold { get; init; }
    public PlaceRecord? Ball { get; init; }
    public PlaceRecord? Box { get; init; }
    public PlaceRecord? Ring { get; init; }
    public PlaceRecord[] Cone { get; init; } = [];

    public Formula? Grow { get; init; }
    public Formula[] Normal { get; init; } = [];
    public PlaceRecord? From { get; init; }
    public Formula? Length { get; init; }
    public Formula[] R { get; init; } = [];
    public Formula[] Half { get; init; } = [];
    public Formula? Corner { get; init; }
    public Formula[] Axis { get; init; } = [];
    public Formula[]? Stretch { get; init; }
    public Formula[]? Turn { get; init; }
    public Formula? Blend { get; init; }

    /// <summary>On both sides of the body, or of a plane.</summary>
    public bool Both { get; init; }

    /// <summary>Taken away instead of added.</summary>
    public bool Cut { get; init; }
    public string? Bone { get; init; }

    /// <summary>The bodies that have it; null for all.</summary>
    public string[]? For { get; init; }
}

/// <summary>A plane that ends a shell.</summary>
public sealed record CutRecord(PlaceRecord At, Formula[] Normal);

/// <summary>A joint or a point between two ("pelvis>spine 0.35"), either with an offset, or plain coordinates.</summary>
[JsonConverter(typeof(Converter))]
public sealed record PlaceRecord(string? Joint, Formula[]? Offset)
{
    sealed class Converter : JsonConverter<PlaceRecord>
    {
        public override PlaceRecord Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String ? new(reader.GetString(), null)
            : JsonSerializer.Deserialize<Formula[]>(ref reader, options) switch
            {
                [{ Text: { } joint }, .. { Length: 3 } offset] => new(joint, offset),
                { Length: 3 } coordinates => new(null, coordinates),
                _ => throw new JsonException("A joint with three numbers or three numbers belong here."),
            };

        public override void Write(Utf8JsonWriter writer, PlaceRecord value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
