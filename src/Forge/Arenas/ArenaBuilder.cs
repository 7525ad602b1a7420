using System.Numerics;
using System.Text.Json;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Builds arenas from the records of "arenas.json". Thread-safe; a build uses several threads itself.</summary>
public sealed class ArenaBuilder(string lookFolder, FigureBuilder figures, MotionBook motion, string? cacheFolder = null)
{
    const float ClothWave = .05f;

    readonly ArenaFile file = RecipeFile.Read<ArenaFile>(lookFolder, "arenas.json");
    readonly PieceReader shapes = new(default, Skeleton.ReadAll(lookFolder)["male"], [], _ => null);
    readonly WorkCache? cache = cacheFolder == null ? null : new(cacheFolder, figures.Version, 40);

    public IEnumerable<string> Names => file.Arenas.Select(arena => arena.Name);

    /// <summary>An arena's light, without building it; null for an unknown name.</summary>
    public ArenaLight? FindLight(string name) => file.Arenas.FirstOrDefault(arena => arena.Name == name)?.Light;

    /// <summary>Builds an arena by its own name or that of its battle scene; the first one for an unknown name.</summary>
    public Arena Build(string name, Quality quality)
    {
        var record = file.Arenas.FirstOrDefault(arena => arena.Name == name || arena.Scene == name);
        Check.That(record != null, $"There is no arena \"{name}\"");
        record ??= file.Arenas[0];
        var (height, floorSize) = quality == Quality.Low ? (512, 1024) : (1024, 2048);
        var floor = new FloorPainter(record, floorSize);
        ImageData sky = null!, ground = null!, stones = null!;
        Dictionary<string, MeshData[]> props = null!;
        Parallel.Invoke(
            () => props = Props(record),
            () => sky = new SkyPainter(record, 2 * height, height).Paint(),
            () => stones = floor.Paint(),
            () => ground = floor.PaintGround());
        return new(record, sky, stones, ground, [.. Placed(record).Select(place =>
            new ArenaProp(props[place.Name], place.Matrix, place.Spin, place.Swing, IsCloth(place.Name) ? ClothWave : 0))]);
    }

    /// <summary>Builds a single prop in the colours of an arena.</summary>
    public MeshData[] BuildProp(string scene, string prop) =>
        new PropBuilder(file.Arenas.First(arena => arena.Scene == scene), shapes, figures, motion).Build(file.Props[prop]);

    bool IsCloth(string prop) => file.Props[prop] is { ValueKind: JsonValueKind.Object } record && record.TryGetProperty("grid", out _);

    Dictionary<string, MeshData[]> Props(ArenaRecord record)
    {
        string[] names = [.. Placed(record).Select(place => place.Name).Distinct()];
        if (cache?.Load(record.Name, reader => names.ToDictionary(name => name, _ => reader.ReadMeshes())) is { } kept)
            return kept;
        var builder = new PropBuilder(record, shapes, figures, motion);
        var built = names.AsParallel().WithDegreeOfParallelism(2)
            .Select(name => (name, Meshes: builder.Build(file.Props[name]))).ToDictionary(prop => prop.name, prop => prop.Meshes);
        cache?.Save(record.Name, writer =>
        {
            foreach (var name in names)
                writer.WriteMeshes(built[name]);
        });
        return built;
    }

    /// <summary>Finds problems in the records: unknown props, effects and scenes, and scenes without an arena.</summary>
    public static IEnumerable<string> Findings(string lookFolder, IReadOnlyCollection<string> scenes, IEnumerable<string> effects)
    {
        var file = RecipeFile.Read<ArenaFile>(lookFolder, "arenas.json");
        var unknown =
            from arena in file.Arenas
            let props = arena.Place.Where(place => place.Length > 1 || !file.Groups.ContainsKey(place[0].GetString()!))
                .Select(place => place[0].GetString()!)
            from name in props.Except(file.Props.Keys).Concat(arena.Burning.Select(effect => effect.Name).Except(effects))
                .Concat(new[] { arena.Scene }.Except(scenes))
            select $"The arena {arena.Name} has \"{name}\", which does not exist.";
        return unknown.Concat(scenes.Except(file.Arenas.Select(arena => arena.Scene)).Select(scene => $"The scene {scene} has no arena."));
    }

    IEnumerable<(string Name, Matrix4x4 Matrix, float Spin, float Swing)> Placed(ArenaRecord record) =>
        record.Place.SelectMany(place => place.Length == 1 ? file.Groups[place[0].GetString()!] : [place]).Select(place =>
        {
            float Number(int i) => i < place.Length ? place[i].GetSingle() : 0;
            return (place[0].GetString()!, Matrix4x4.CreateScale(Number(5)) * Matrix4x4.CreateRotationY(Number(4))
                * Matrix4x4.CreateTranslation(Number(1), Number(2), Number(3)), Number(6), Number(7));
        });

    sealed record ArenaFile(ArenaRecord[] Arenas, Dictionary<string, JsonElement[][]> Groups, Dictionary<string, JsonElement> Props);
}
