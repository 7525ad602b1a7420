using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Quenvar.Json;

namespace Quenvar.Forge;

/// <summary>An arena as written in the table "battle_scene", which also holds its texts.</summary>
[Notes("scene_year", "scene_story", "mood")]
public sealed record ArenaRecord
{
    /// <summary>The key by which ranks, chapters and films name the arena.</summary>
    public required string Scene { get; init; }
    [JsonPropertyName("scene_name")] public required string Name { get; init; }
    public required ArenaSound Sound { get; init; }
    public required MenuEffect Menu { get; init; }
    public required ArenaLook Look { get; init; }

    public static ArenaRecord[] ReadAll(string lookFolder) => RecipeFile.Read<ArenaFile>(lookFolder, "arenas.json").Arenas;

    sealed record ArenaFile([property: JsonPropertyName("battle_scene")] ArenaRecord[] Arenas);
}

/// <summary>The ground under the feet, the ambience and the music.</summary>
public sealed record ArenaSound(string Ground, string Around, string Music)
{
    /// <summary>Fills the placeholders for an arena in the name of a sound.</summary>
    public string Fill(string clip) => clip.Replace("{ground}", Ground).Replace("{around}", Around).Replace("{battle}", Music);
}

/// <summary>The particles around the fighter in the main menu. They add to the arena's own effects.</summary>
public sealed record MenuEffect(string Effect, Vector3? Tint = null);

/// <summary>What an arena is built from. Colours are in hex; props refer to them by their property, such as "stone".</summary>
public sealed record ArenaLook
{
    public required ArenaLight Light { get; init; }

    /// <summary>The ranges of degrees within which a fight may be turned here.</summary>
    public Vector2[] Angles { get; init; } = [];

    /// <summary>From the horizon up.</summary>
    public required string[] Sky { get; init; }
    public required SunRecord Sun { get; init; }
    public required CloudRecord Clouds { get; init; }
    public bool Stars { get; init; }
    public required RidgeRecord Ridges { get; init; }
    public required FloorRecord Floor { get; init; }
    public required string OuterGround { get; init; }
    public required string Stone { get; init; }
    public required string Moss { get; init; }
    public required string Ember { get; init; }
    public string Banner { get; init; } = "6E2034";
    public string Leaf { get; init; } = "5E7A3A";
    public string LeafLow { get; init; } = "34502E";

    /// <summary>How much moss or snow covers the surfaces that face upwards.</summary>
    public float Cover { get; init; } = .8f;
    public bool HasSnow { get; init; }

    /// <summary>Effects such as flames, steam or snow: name, x, y, z, and a colour if it is not the embers'.</summary>
    public JsonElement[][] Effects { get; init; } = [];

    /// <summary>Props: name, x, y, z, rotation in radians and scale, then spin and swing. A name alone is that of a group.</summary>
    public required JsonElement[][] Place { get; init; }

    public IEnumerable<(string Name, Vector3 Place, Vector3 Color)> Burning =>
        from effect in Effects
        select (effect[0].GetString()!, new Vector3(effect[1].GetSingle(), effect[2].GetSingle(), effect[3].GetSingle()),
            Color(effect.Length > 4 ? effect[4].GetString()! : Ember));

    /// <summary>The colour of a material: one of the arena's own, or hex.</summary>
    public Vector3 Color(string name) => Material.Hex(name switch
    {
        "stone" => Stone,
        "moss" => Moss,
        "ember" => Ember,
        "banner" => Banner,
        "inlay" => Floor.Inlay,
        "leaf" => Leaf,
        "leafLow" => LeafLow,
        "ground" => OuterGround,
        _ => name,
    });
}

/// <summary>The light of an arena, in linear colours but for the fog and the shade.</summary>
/// <param name="Shade">Multiplies the floor and the scenery behind the fighters.</param>
public sealed record ArenaLight(Vector3 KeyDir, Vector3 Key, Vector3 Sky, Vector3 Ground, Vector3 RimDir, Vector3 Rim,
    string Fog, float FogDensity, float FogStart, float Exposure, float Saturation, Vector3 Shade);

/// <summary>The sun or moon, with its position in the picture of the sky from the lower left.</summary>
public sealed record SunRecord(float U, float V, float Radius, string Colour);

public sealed record CloudRecord(float Amount, string Colour);

public enum RidgeKind { Peaks, Pines }

/// <summary>A skyline: the colours of its layers, the farthest first; towers with place, width and height.</summary>
public sealed record RidgeRecord(RidgeKind Kind, string[] Colours)
{
    public float[][] Towers { get; init; } = [];
}

public enum FloorKind { Slabs, Planks }

public sealed record FloorRecord(FloorKind Kind, string Dark, string Light, string Inlay, float Wet);
