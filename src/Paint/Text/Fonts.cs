/*
 * Chooses a font for each character and keeps the loaded ones for reuse. The main face of a weight
 * comes first, and the system is asked only for what it lacks. Matches are cached by character but
 * faces by family, because Shaper joins characters into a run only if they have the same FontFace
 * object.
 */
using System.Collections.Concurrent;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Finds a font for each character: Inter if it has the character, otherwise a font of the system.</summary>
sealed class Fonts
{
    readonly Lazy<Dictionary<string, byte[]>> files = new(InterPackage.Read);
    readonly ConcurrentDictionary<int, Lazy<FontFace>> main = new();
    readonly ConcurrentDictionary<(int Codepoint, int Weight), FontFace> others = new();
    readonly ConcurrentDictionary<(string Family, int Weight), FontFace> families = new();

    /// <summary>
    /// GetOrAdd may run its factory twice under contention; the Lazy inside still loads the font
    /// once.
    /// </summary>
    public FontFace Main(int weight) => main.GetOrAdd(weight, static (w, self) => new(() => self.LoadMain(w)), this).Value;

    public FontFace For(int codepoint, int weight)
    {
        var face = Main(weight);
        // Characters below 0x250 take the main face without a check.
        return codepoint < 0x250 || face.Has(codepoint) ? face
            : others.GetOrAdd((codepoint, weight), static (key, self) => self.FindOther(key.Codepoint, key.Weight), this);
    }

    FontFace LoadMain(int weight)
    {
        var name = weight switch { >= 700 => "Bold", >= 600 => "SemiBold", >= 500 => "Medium", _ => "Regular" };
        // Tries the packaged file, then an installed Inter, then the default typeface.
        var typeface = files.Value.TryGetValue($"Inter-{name}.ttf", out var file) ? SKTypeface.FromData(SKData.CreateCopy(file)) : null;
        return new(typeface ?? SKTypeface.FromFamilyName("Inter", Style(weight)) ?? SKTypeface.Default, weight);
    }

    FontFace FindOther(int codepoint, int weight)
    {
        var typeface = SKFontManager.Default.MatchCharacter(null, Style(weight), null, codepoint);
        return typeface == null ? Main(weight)
            : families.GetOrAdd((typeface.FamilyName, weight), static (key, found) => new(found, key.Weight), typeface);
    }

    static SKFontStyle Style(int weight) => new(weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
}
