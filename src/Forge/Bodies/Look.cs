using System.Text.Json.Serialization;

namespace Quenvar.Forge;

/// <summary>All that decides how a fighter looks. Equal looks are the same figure.</summary>
public sealed record Look
{
    /// <summary>"male", "female" or "minion".</summary>
    public string Body { get; init; } = "male";

    /// <summary>The name of a record in "creatures.json", which changes the body's girths and adds pieces of its own.</summary>
    public string? Creature { get; init; }

    /// <summary>Which of the body's faces, from 1.</summary>
    public int Face { get; init; } = 1;

    /// <summary>Colours in hex; without one the body's own.</summary>
    public string? Skin { get; init; }
    public string? Hair { get; init; }
    public string? Eyes { get; init; }

    public Garment Helmet { get; init; } = new();
    public Garment Arms { get; init; } = new();

    /// <summary>The chest; also tells the colours of tunic and trousers.</summary>
    public Garment Waist { get; init; } = new();
    public Garment Hips { get; init; } = new();
    public Garment Feet { get; init; } = new();

    /// <summary>Only its rarity and colours count: none at 0, with an emblem from 2.</summary>
    public Garment Cape { get; init; } = new();

    /// <summary>None: the hands are empty.</summary>
    public WeaponLook? Weapon { get; init; }

    /// <summary>What the record of the chest's armour says it is made of. It is heard, not seen: no key of a cache holds it.</summary>
    [JsonIgnore] public string? ArmorMaterial { get; init; }

    /// <summary>The same garment in every slot, which is how whole sets are worn.</summary>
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

/// <summary>A weapon by the name of its model, and what its owner's rarity makes of it.</summary>
public sealed record WeaponLook(string Model, int Rarity = 0)
{
    /// <summary>Instead of the model's own accent.</summary>
    public string? Accent { get; init; }
}

/// <summary>How fine a figure is: about 35,000 triangles, or 15,000.</summary>
public enum Quality
{
    Low,
    High,
}
