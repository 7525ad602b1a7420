using Quenvar.Lirra.Effects;

namespace Quenvar.Lirra.Items;

/// <summary>The materials that give cards and equipment the glitter of their rarity, and a passing shine at the highest level.</summary>
static class RarityShine
{
    /// <summary>A new one with its own phase; null where there is nothing to add to the picture.</summary>
    public static Material? Find(Rarity rarity, bool isMaximumLevel)
    {
        var glitter = rarity.Pick(0, 0, .5f, 1);
        if (glitter == 0 && !isMaximumLevel || !Color.TryParse(rarity.RarityColorText, out var color))
            return null;
        var material = RandomUV1.Apply(new("card"));
        material.Set("_shinyColor", new Vector4(color.R, color.G, color.B, 255) / 255);
        material.Set("_shinyAmount", isMaximumLevel ? 1 : 0);
        material.Set("_glitterAmount", glitter);
        material.Set("_glitterTilling", rarity.Pick(0, 0, 4, 5));
        return material;
    }
}
