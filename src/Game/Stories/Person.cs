using System.Text.Json.Serialization;
using Quenvar.Forge;
using Quenvar.Json;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Stories;

/// <summary>The authored look of a character of the story.</summary>
public sealed record Person
{
    static readonly Lazy<Dictionary<string, Person>> people = new(() =>
        AuthoredFile.Read<Dictionary<string, Person>>(ContentFiles.PathOf("look/people.json")));

    [JsonPropertyName("body")] public string Body { get; init; } = "male";
    [JsonPropertyName("face")] public int Face { get; init; } = 1;
    [JsonPropertyName("skin")] public string? Skin { get; init; }
    [JsonPropertyName("hair")] public string? Hair { get; init; }
    [JsonPropertyName("set")] public string Set { get; init; } = "";
    [JsonPropertyName("rarity")] public int Rarity { get; init; }
    [JsonPropertyName("bareHead")] public bool BareHead { get; init; }
    [JsonPropertyName("bareArms")] public bool BareArms { get; init; }
    [JsonPropertyName("weapon")] public string Weapon { get; init; } = "";

    /// <summary>The numbers of the computer opponents that are this character.</summary>
    [JsonPropertyName("opponents")] public int[] Opponents { get; init; } = [];

    public static Look LookOf(NPC npc) => LookOf(people.Value.GetValueOrDefault(npc.Value, new()));

    /// <summary>An opponent who appears in the story keeps that look, with the weapon and armour material of the battle.</summary>
    public static Look LookOfOpponent(int aiNumber, Look equipped) =>
        people.Value.Values.FirstOrDefault(person => person.Opponents.Contains(aiNumber)) is { } person
            ? LookOf(person) with { Weapon = equipped.Weapon, ArmorMaterial = equipped.ArmorMaterial } : equipped;

    static Look LookOf(Person person)
    {
        var look = new Look { Body = person.Body, Face = person.Face, Skin = person.Skin, Hair = person.Hair }
            .Wearing(FighterStudio.Instance.Wardrobe.Find(person.Set, person.Rarity));
        return look with
        {
            Helmet = person.BareHead ? new() : look.Helmet,
            Arms = person.BareArms ? new() : look.Arms,
            Weapon = person.Weapon.Length > 0 ? new(person.Weapon, person.Rarity) : null,
        };
    }
}
