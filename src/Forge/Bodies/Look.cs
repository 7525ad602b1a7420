using System.Text.Json.Serialization;

namespace Quenvar.Forge;

/// <summary>Everything that determines how a fighter looks. Equal looks give the same figure.</summary>
public sealed record Look
{
    /// <summary>"male", "female" or "minion".</summary>
    public string Body { get; init; } = "male";

    /// <summary>The name of a record in "creatures.json", which changes the measures of the body and adds pieces.</summary>
    public string? Creature { get; init; }

    /// <summary>The number of one of the body's faces, from 1.</summary>
    public int Face { get; init; } = 1;

    /// <summary>Colours in hex; null for that of the body.</summary>
    public string? Skin { get; init; }
    public string? Hair { get; init; }
    public string? Eyes { get; init; }

    public Garment Helmet { get; init; } = new();
    public Garment Arms { get; init; } = new();

    /// <summary>The chest armour, which also gives the colours of tunic and trousers.</summary>
    public Garment Waist { get; init; } = new();
    public Garment Hips { get; init; } = new();
    public Garment Feet { get; init; } = new();

    /// <summary>Only its rarity and colours are used: no cape at rarity 0, an emblem from 2.</summary>
    public Garment Cape { get; init; } = new();

    /// <summary>Null for empty hands.</summary>
    public WeaponLook? Weapon { get; init; }

    /// <summary>The material of the chest armour. It only affects sounds, so it is no part of cache keys.</summary>
    [JsonIgnore] public string? ArmorMaterial { get; init; }

    /// <summary>This look with the same garment in every slot: a whole set.</summary>
    public Look Wearing(Garment garment) =>
        this with { Helmet = garment, Arms = garment, Waist = garment, Hips = garment, Feet = garment, Cape = garment };
}

/// <summary>One piece of armour: set "none", "plate", "lacquer" or "hunter", rarity 0 to 3.</summary>
public sealed record Garment(string Set = "none", int Rarity = 0)
{
    public Palette Colors { get; init; } = new();
}

/// <summary>The colours of a set, in hex.</summary>
public sealed record Palette
{
    public string Cloth { get; init; } = "B03030";
    public string Cloth2 { get; init; } = "7A2430";
    public string Trousers { get; init; } = "4A3A48";
    public string Accent { get; init; } = "FF7A30";

    /// <summary>The metal or lacquer of the plates.</summary>
    public string Set { get; init; } = "9AA2B0";
}

/// <summary>A weapon by the name of its model, with its rarity.</summary>
public sealed record WeaponLook(string Model, int Rarity = 0)
{
    /// <summary>Replaces the accent colour of the model.</summary>
    public string? Accent { get; init; }
}

/// <summary>The level of detail of a figure: about 15,000 or 35,000 triangles.</summary>
public enum Quality
{
    Low,
    High,
}
