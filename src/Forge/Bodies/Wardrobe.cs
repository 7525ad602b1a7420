namespace Quenvar.Forge;

/// <summary>The sets of armour that the game knows by name: what they are made of, and their colours.</summary>
public sealed class Wardrobe(string lookFolder)
{
    readonly Dictionary<string, ArmourSet> sets = RecipeFile.Read<Dictionary<string, ArmourSet>>(lookFolder, "sets.json");

    public IEnumerable<string> Sets => sets.Keys;

    /// <summary>A piece of a set for any slot; a set that nobody knows is plain cloth.</summary>
    public Garment Find(string set, int rarity) =>
        Check.That(sets.ContainsKey(set), $"There is no set of armour \"{set}\"") ? new(sets[set].Armour, rarity) { Colors = sets[set].Colors } : new();

    sealed record ArmourSet(string Armour, Palette Colors);
}
