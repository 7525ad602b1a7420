using System.Reflection;
using System.Text.Json;

namespace Quenvar.Lirra.Server;

/// <summary>Marks the row of a table that no game may see. Its file is content/server/NAME.json, a list of such rows.</summary>
[AttributeUsage(AttributeTargets.Class)]
sealed class ServerTableAttribute(string name) : Attribute
{
    public string File => $"server/{name}.json";
}

/// <summary>Reads the server's own tables, each once.</summary>
sealed class ServerTables(string contentFolder)
{
    readonly Dictionary<Type, Array> tables = [];

    public static IEnumerable<Type> RowTypes =>
        typeof(ServerTables).Assembly.GetTypes().Where(type => type.IsDefined(typeof(ServerTableAttribute)));

    public static string FileOf(Type row) => row.GetCustomAttribute<ServerTableAttribute>()!.File;

    public Array Read(Type row)
    {
        if (tables.TryGetValue(row, out var known))
            return known;
        try
        {
            var json = File.ReadAllBytes(Path.Combine(contentFolder, FileOf(row)));
            AuthoredFile.Check(json, FileOf(row), row.MakeArrayType(), JsonText.Options);
            return tables[row] = (Array)JsonSerializer.Deserialize(json, row.MakeArrayType(), JsonText.Options)!;
        }
        catch (Exception failure) when (failure is JsonException or IOException)
        {
            throw new InvalidDataException($"{FileOf(row)}: {failure.Message}", failure);
        }
    }
}
