using System.Collections.ObjectModel;

namespace Quenvar.Lirra.Data;

/// <summary>Tables from language code to address or text.</summary>
public static class Languages
{
    public static IReadOnlyDictionary<string, string> None { get; } = ReadOnlyDictionary<string, string>.Empty;

    /// <summary>The entry of a language, else the English one, else nothing.</summary>
    public static string For(this IReadOnlyDictionary<string, string> table, string language) =>
        table.GetValueOrDefault(language) ?? table.GetValueOrDefault(GameData.DefaultLanguageCode, "");
}
