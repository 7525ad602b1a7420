using System.Numerics;
using System.Text.Json;

namespace Quenvar.Forge;

/// <summary>The props of all arenas, and groups of placed ones.</summary>
sealed record PropFile(Dictionary<string, JsonElement[][]> Groups, Dictionary<string, Banner> Banners,
    Dictionary<string, Statue> Statues, Dictionary<string, PropPiece[]> Props)
{
    public IEnumerable<string> Names => [.. Banners.Keys, .. Statues.Keys, .. Props.Keys];

    public static PropFile Read(string lookFolder) => RecipeFile.Read<PropFile>(lookFolder, "props.json");
}

/// <summary>A piece of a prop, in a colour of the arena.</summary>
sealed record PropPiece
{
    public required string Colour { get; init; }
    public string? Low { get; init; }
    public float Metal { get; init; }
    public float Gloss { get; init; }
    public float Glow { get; init; }
    public float Blend { get; init; } = .03f;
    public float Cell { get; init; } = .05f;
    public float Noise { get; init; } = .05f;
    public bool Keep { get; init; }

    /// <summary>Leaves and bark.</summary>
    public bool Grown { get; init; }

    /// <summary>Frequency and depth of each layer of roughness.</summary>
    public Vector2[] Rough { get; init; } = [];
    public FluteRecord? Flutes { get; init; }
    public JointRecord? Joints { get; init; }
    public BreakRecord? BreakAt { get; init; }
    public required VolumeRecord[] Volumes { get; init; }
}

sealed record FluteRecord(int Count, float Depth, float From, float To = float.MaxValue);
sealed record JointRecord(float Depth, float Slope);
sealed record BreakRecord(Vector3 At, Vector3 Normal, Vector2 Rough);

/// <summary>A figure in a pose; without colours it is made of stone.</summary>
sealed record Statue(string Body, string Armour, string Pose, string? Weapon = null, Palette? Colors = null);

sealed record Banner(float Width, float Height, Vector2 Grid, string Colour, string Mark = "inlay", bool IsPlain = false);
