using System.Numerics;

namespace Quenvar.Forge;

/// <summary>The records of "materials.json": some materials are always the same, others change with the rarity.</summary>
public sealed record MaterialTable(Dictionary<string, MaterialRecord> Fixed, Dictionary<string, MaterialRecord?[]> ByRarity)
{
    /// <summary>Finds a material by name; null if the rarity does not have it.</summary>
    /// <param name="color">Returns the hex colour for names such as "cloth" or "skin", and null for others.</param>
    public Material? Find(string name, int rarity, Func<string, string?> color)
    {
        if (Fixed.TryGetValue(name, out var record))
            return record.Make(color);
        return ByRarity[name][rarity] is not { } entry ? null
            : entry.Like != null ? Find(entry.Like, rarity, color) : entry.Make(color);
    }
}

/// <summary>A material as written: its colour is named, or derived from the colour of the set.</summary>
public sealed record MaterialRecord
{
    /// <summary>The name of another material that takes its place.</summary>
    public string? Like { get; init; }
    public string? Colour { get; init; }
    public string? Low { get; init; }
    public float Shade { get; init; } = 1;

    /// <summary>For plates: the factor of the set's colour, and the colour that is mixed in.</summary>
    public float? Set { get; init; }
    public string? Mix { get; init; }
    public float MixShade { get; init; } = 1;
    public float Part { get; init; }

    public float Metal { get; init; }
    public float Gloss { get; init; }
    public float Glow { get; init; }
    public float Skin { get; init; }

    public Material Make(Func<string, string?> color)
    {
        var main = Set is { } factor ? Hex("set") * factor : Hex(Colour!) * Shade;
        if (Mix != null)
            main = Vector3.Lerp(main, Hex(Mix) * MixShade, Part);
        return new(main, Low == null ? main : Hex(Low), Metal, Gloss, Glow, Skin);

        Vector3 Hex(string name) => Material.Hex(color(name) ?? name);
    }
}
