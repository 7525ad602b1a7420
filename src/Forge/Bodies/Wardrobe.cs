namespace Quenvar.Forge;

/// <summary>The named sets of armour, with their shapes and colours.</summary>
public sealed class Wardrobe(string lookFolder)
{
    readonly Dictionary<string, ArmourSet> sets = RecipeFile.Read<Dictionary<string, ArmourSet>>(lookFolder, "sets.json");

    public IEnumerable<string> Sets => sets.Keys;

    /// <summary>A garment of a set, for any slot; plain cloth for an unknown set.</summary>
    public Garment Find(string set, int rarity) =>
        Check.That(sets.ContainsKey(set), $"There is no set of armour \"{set}\"")
            ? new(sets[set].Armour, rarity) { Colors = sets[set].Colors } : new();

    sealed record ArmourSet(string Armour, Palette Colors);
}
