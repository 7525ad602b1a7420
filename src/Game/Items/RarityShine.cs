namespace Quenvar.Lirra.Items;

/// <summary>The materials that give cards and equipment the glitter of their rarity, and a passing shine at the highest level.</summary>
static class RarityShine
{
    static readonly Dictionary<(Rarity, bool), Material?> materials =
        Rarity.Members!.SelectMany(rarity => new[] { (rarity, false), (rarity, true) }).ToDictionary(key => key, Create);

    /// <summary>Null where there is nothing to add to the picture.</summary>
    public static Material? Find(Rarity rarity, bool isMaximumLevel) => materials[(rarity, isMaximumLevel)];

    static Material? Create((Rarity Rarity, bool IsMaximumLevel) key)
    {
        var glitter = key.Rarity.Pick(0, 0, .5f, 1);
        if (glitter == 0 && !key.IsMaximumLevel || !Color.TryParse(key.Rarity.RarityColorText, out var color))
            return null;
        var material = new Material("card");
        material.Set("_shinyColor", new Vector4(color.R, color.G, color.B, 255) / 255);
        material.Set("_shinyAmount", key.IsMaximumLevel ? 1 : 0);
        material.Set("_glitterAmount", glitter);
        material.Set("_glitterTilling", key.Rarity.Pick(0, 0, 4, 5));
        return material;
    }
}
