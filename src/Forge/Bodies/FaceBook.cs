namespace Quenvar.Forge;

/// <summary>
/// The records of "faces.json". A face is a set of named measures in millimetres on a head of size 1: the common ones, replaced by
/// those of its preset, plus the changes of an expression.
/// </summary>
/// <param name="Presets">By body, in the order of <see cref="Look.Face"/>.</param>
sealed record FaceBook(
    Dictionary<string, float> Common, Dictionary<string, FacePreset[]> Presets, Dictionary<string, Dictionary<string, float>> Expressions)
{
    public FacePreset Find(Look look) => Presets[look.Body].ElementAtOrDefault(look.Face - 1) ?? Presets[look.Body][0];

    /// <param name="expression">Null for the face at rest.</param>
    public Func<string, float> Measure(FacePreset preset, string? expression) => name =>
        preset.Measures.GetValueOrDefault(name, Common[name]) + (expression == null ? 0 : Expressions[expression].GetValueOrDefault(name));
}

/// <summary>One of the faces that a body can have.</summary>
sealed record FacePreset
{
    public Dictionary<string, float> Measures { get; init; } = [];

    /// <summary>Colours in hex. The colour of the lips multiplies that of the skin.</summary>
    public string EyeWhite { get; init; } = "FFF8EE";
    public string Lips { get; init; } = "D8A8A0";
    public FaceMark[] Marks { get; init; } = [];
}

/// <summary>A scar, a freckle or a stroke of paint.</summary>
/// <param name="Line">Its two ends, each with the distance around the head and the height.</param>
/// <param name="Tint">Multiplies the colour of the skin.</param>
sealed record FaceMark(float[] Line, float Width, string Tint, bool Both = false);
