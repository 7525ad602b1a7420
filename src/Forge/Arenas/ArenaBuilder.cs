/*
 * Turns an arena's record into a finished Arena. Build finds the record, then makes the prop
 * meshes and the pictures of sky, floor and ground at the same time, and joins them once all four
 * are done. Placed reads the list of props for both halves of the work: Props takes the distinct
 * names from it to know which meshes to make or load, and Build takes the matrices and movements.
 * The tables are read once, when the builder is made.
 */
using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Builds arenas from "arenas.json" and "props.json". Thread-safe; a build uses several threads itself.</summary>
public sealed class ArenaBuilder(string lookFolder, FigureBuilder figures, MotionBook motion, string? cacheFolder = null)
{
    const float ClothWave = .05f;

    readonly ArenaRecord[] arenas = ArenaRecord.ReadAll(lookFolder);
    readonly PropFile file = PropFile.Read(lookFolder);
    readonly PieceReader shapes = new(new Dictionary<string, VolumeRecord[]>(), Skeleton.ReadAll(lookFolder)["male"], [], _ => null);
    /// <summary>
    /// Null without a cache folder; the props are then built anew for each arena.
    /// </summary>
    readonly WorkCache? cache = cacheFolder == null ? null : new(cacheFolder, figures.Version, 40);

    public IEnumerable<string> Names => arenas.Select(arena => arena.Name);

    /// <summary>Finds an arena by its key or its English name, without building it.</summary>
    public ArenaRecord? Find(string name) =>
        arenas.FirstOrDefault(arena => arena.Scene == name || arena.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Builds an arena by its key or its English name; the first one for an unknown name.</summary>
    public Arena Build(string name, Quality quality)
    {
        var record = Find(name);
        Check.That(record != null, $"There is no arena \"{name}\"");
        // Past the check, an unknown name falls back to the first arena, so the table must not be
        // empty.
        record ??= arenas[0];
        var look = record.Look;
        // The sky is twice as wide as high: 1024 x 512 in low quality, else 2048 x 1024. The
        // ground's tile gets a quarter of the floor's side.
        var (height, floorSize) = quality == Quality.Low ? (512, 1024) : (1024, 2048);
        var floor = new FloorPainter(look, floorSize);
        // These hold null only until Parallel.Invoke returns, which waits for all four actions.
        // Each action sets a variable of its own, so they need no lock.
        ImageData sky = null!, ground = null!, stones = null!;
        Dictionary<string, MeshData[]> props = null!;
        Parallel.Invoke(
            () => props = Props(record),
            () => sky = new SkyPainter(look, 2 * height, height).Paint(),
            () => stones = floor.Paint(),
            () => ground = floor.PaintGround());
        return new(record, sky, stones, ground, [.. Placed(look).Select(place =>
            new ArenaProp(props[place.Name], place.Matrix, place.Spin, place.Swing, IsCloth(place.Name) ? ClothWave : 0))]);
    }

    /// <summary>Builds a single prop in the colours of an arena.</summary>
    public MeshData[] BuildProp(string scene, string prop) =>
        new PropBuilder(Find(scene)!.Look, shapes, figures, motion).Build(file, prop);

    bool IsCloth(string prop) => file.Banners.ContainsKey(prop);

    Dictionary<string, MeshData[]> Props(ArenaRecord record)
    {
        // A prop that stands in several places is built once, and its places share the meshes.
        string[] names = [.. Placed(record.Look).Select(place => place.Name).Distinct()];
        // The cached data holds meshes without names, so they must be read in the order of this
        // array, the same in which Save writes them.
        if (cache?.Load(record.Scene, reader => names.ToDictionary(name => name, _ => reader.ReadMeshes())) is { } kept)
            return kept;
        var builder = new PropBuilder(record.Look, shapes, figures, motion);
        var built = names.AsParallel().WithDegreeOfParallelism(2)
            .Select(name => (name, Meshes: builder.Build(file, name))).ToDictionary(prop => prop.name, prop => prop.Meshes);
        cache?.Save(record.Scene, writer =>
        {
            // Goes by the array and not by the dictionary, whose order depends on which parallel
            // build ended first.
            foreach (var name in names)
                writer.WriteMeshes(built[name]);
        });
        return built;
    }

    public static IEnumerable<string> ReadPropNames(string lookFolder) => PropFile.Read(lookFolder).Names;

    /// <summary>Finds the props and effects that arenas name and that do not exist.</summary>
    public static IEnumerable<string> Findings(string lookFolder, IEnumerable<string> effects)
    {
        var file = PropFile.Read(lookFolder);
        // A name alone counts as a prop only if no group has it, so a misspelt group is reported
        // too. Except also drops repeats: a missing prop placed five times gives one finding for
        // the arena.
        return from arena in ArenaRecord.ReadAll(lookFolder)
               let props = arena.Look.Place.Where(place => place.Length > 1 || !file.Groups.ContainsKey(place[0].GetString()!))
                   .Select(place => place[0].GetString()!)
               from name in props.Except(file.Names)
                   .Concat(arena.Look.Burning.Select(effect => effect.Name).Append(arena.Menu.Effect).Except(effects))
               select $"The arena {arena.Name} has \"{name}\", which does not exist.";
    }

    /// <summary>
    /// An entry with only a name is replaced by the entries of that group. This goes one level
    /// deep: a group's own entries are taken as props.
    /// </summary>
    IEnumerable<(string Name, Matrix4x4 Matrix, float Spin, float Swing)> Placed(ArenaLook look) =>
        look.Place.SelectMany(place => place.Length == 1 ? file.Groups[place[0].GetString()!] : [place]).Select(place =>
        {
            // Numbers left out at the end count as 0. That suits spin and swing, but the scale at
            // index 5 must be written, because 0 would shrink the prop to a point.
            float Number(int i) => i < place.Length ? place[i].GetSingle() : 0;
            // The leftmost matrix applies first: the prop is scaled and turned about its own
            // origin, then moved to its place.
            return (place[0].GetString()!, Matrix4x4.CreateScale(Number(5)) * Matrix4x4.CreateRotationY(Number(4))
                * Matrix4x4.CreateTranslation(Number(1), Number(2), Number(3)), Number(6), Number(7));
        });
}
