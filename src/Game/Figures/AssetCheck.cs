/*
 * Compares what the game data names with what the content folder and the painter can supply, and
 * yields one sentence per gap. Pictures and models come first, then sounds, whose names are first
 * filled in for the arenas read from the look folder.
 */
using System.Text.RegularExpressions;
using Quenvar.Forge;
using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Lirra.Figures;

/// <summary>Finds the pictures, models and sounds that the game data names and nothing makes.</summary>
public static partial class AssetCheck
{
    public static IEnumerable<string> Findings(GameData data, IPainter painter, string contentFolder)
    {
        var look = Path.Combine(contentFolder, "look");
        var armour = new Wardrobe(look).Sets.ToHashSet();
        var weapons = new Armoury(look).Models.ToHashSet();
        // Weapons are looked up by their own ID but armour by its set, so one known set covers all
        // its pieces. A model whose record is not equipment falls through to the painter.
        bool IsMade(NamedAsset asset) => asset switch
        {
            { Kind: AssetKind.Model, Record: GameDataEquipment piece } =>
                piece.IsWeapon ? weapons.Contains(piece.ID) : armour.Contains(piece.Set),
            { Kind: AssetKind.Rendered } => NamedPictures.MakerOf(data, asset.Record) != null,
            _ => painter.Knows(new SpritePicture(asset.Path)),
        };

        // A path named by several records is reported once, with the first record.
        var missing = from asset in AssetPaths.Of(data).DistinctBy(asset => asset.Path)
                      where !IsMade(asset)
                      select $"Nothing makes {asset.Path}, which a {asset.Record.GetType().Name} names.";
        return missing.Concat(FindMissingSounds(Path.Combine(contentFolder, "sound"), ArenaRecord.ReadAll(look)));
    }

    /// <summary>A name with placeholders exists if any recipe matches it.</summary>
    static IEnumerable<string> FindMissingSounds(string soundFolder, ArenaRecord[] arenas)
    {
        using var bank = new SoundBank(soundFolder);
        string[] names = [.. bank.Effects, .. bank.Pieces];
        // Placeholders left after an arena's filling become ".+", so "step_{n}" is satisfied by a
        // recipe "step_12" but not by "step_". A missing Over becomes an empty name, which the
        // length test drops.
        return from sound in SoundIDs.Members!
               from name in sound.Clips.Append(sound.Over ?? "")
               from clip in arenas.Select(arena => arena.Sound.Fill(name)).Distinct()
               where clip.Length > 0 && !bank.Has(clip)
                   && !names.Any(recipe => Regex.IsMatch(recipe, $"^{Placeholder.Replace(clip, ".+")}$"))
               select $"Nothing makes the sound {clip} of {sound}.";
    }

    [GeneratedRegex(@"\{\w+\}")]
    private static partial Regex Placeholder { get; }
}
