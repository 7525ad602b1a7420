using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Forge;

/// <summary>Reads the authored records of the look, whose members are written small.</summary>
public static class RecipeFile
{
    static readonly JsonSerializerOptions options = new(JsonText.Options) { PropertyNameCaseInsensitive = true };

    public static T Read<T>(string folder, string file) =>
        JsonSerializer.Deserialize<T>(File.ReadAllBytes(Path.Combine(folder, file)), options)
        ?? throw new InvalidDataException($"{file} is empty.");

    /// <summary>Reads a part of a record that was kept as it stands.</summary>
    public static T Convert<T>(JsonElement part) => part.Deserialize<T>(options)!;
}
