using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Converts a record's authored members to the form in which the document carries them.</summary>
sealed class RecordForm
{
    static readonly ConcurrentDictionary<Type, RecordForm> forms = new();
    static readonly string[] pictureWords = ["sprite", "_icon", "_image", "image_asset", "asset_name"];

    /// <summary>Authored members that the document leaves out.</summary>
    static readonly HashSet<string> notes =
    [
        "mood", "good_against", "opponent", "wants", "cloth", "accent", "price_eur", "localization_name", "localization_desc", "value",
    ];

    /// <summary>The tables of the document: the record of each, and whether it is a single one.</summary>
    public static IReadOnlyDictionary<string, (Type Record, bool IsSingle)> Tables { get; } = Members(typeof(GameData))
        .ToDictionary(member => member.Key, member =>
            (member.Value.PropertyType.GetElementType() ?? member.Value.PropertyType, !member.Value.PropertyType.IsArray));

    RecordForm(Type record)
    {
        Record = record;
        Properties = Members(record);
        Packings = Properties.ToDictionary(member => member.Key, member => PackingOf(member.Value));
        Pictures = [.. Properties.Where(IsPicture).Select(member => member.Key)];
        Dates = [.. Properties.Where(member => member.Value.PropertyType == typeof(DateTime)).Select(member => member.Key)];
    }

    public Type Record { get; }
    public IReadOnlyDictionary<string, PropertyInfo> Properties { get; }
    IReadOnlyDictionary<string, Packing> Packings { get; }

    /// <summary>The members that name a picture or a model.</summary>
    public string[] Pictures { get; }

    /// <summary>The members for the beginning and the end of an event, if it has them.</summary>
    public string[] Dates { get; }

    /// <summary>Records that keep every member as text may have more members than properties.</summary>
    public bool IsOpen => Record.IsAssignableTo(typeof(TextRecord));

    public bool IsKnown(string member) =>
        Properties.ContainsKey(member) || notes.Contains(member) || Record.GetCustomAttribute<NotesAttribute>()?.Members.Contains(member) == true || Schedule.IsWord(member) || IsOpen && member.StartsWith("param_");

    public static RecordForm Of(Type record) => forms.GetOrAdd(record, type => new(type));

    /// <summary>The value in the form in which the document carries it.</summary>
    public JsonNode? Pack(string member, JsonNode? value) => (Packings.GetValueOrDefault(member), value) switch
    {
        (Packing.List, JsonArray list) => string.Join(',', list.Select(Text)),
        (Packing.Pairs, JsonObject table) => string.Join(',', table.Select(pair => $"{pair.Key}:{Text(pair.Value)}")),
        (Packing.Text or Packing.Json, JsonObject or JsonArray) => value.ToJsonString(JsonText.Options),
        (Packing.Text, JsonValue) => Text(value),
        _ => value?.DeepClone(),
    };

    static Packing PackingOf(PropertyInfo property) =>
        property.IsDefined(typeof(CommaTextAttribute)) ? Packing.List
        : property.IsDefined(typeof(PairTextAttribute)) ? Packing.Pairs
        : property.IsDefined(typeof(PackedJsonAttribute)) ? Packing.Json
        : property.PropertyType == typeof(string) || property.IsDefined(typeof(DecimalTextAttribute)) ? Packing.Text
        : Packing.None;

    static string Text(JsonNode? value) => value?.GetValueKind() == System.Text.Json.JsonValueKind.Number
        ? value.GetValue<decimal>().ToString(CultureInfo.InvariantCulture)
        : value?.ToString() ?? "";

    static bool IsPicture(KeyValuePair<string, PropertyInfo> member) =>
        member.Value.PropertyType == typeof(string) && pictureWords.Any(member.Key.Contains) && !member.Key.EndsWith("_url");

    static Dictionary<string, PropertyInfo> Members(Type type) => type.GetProperties()
        .Where(property => property.IsDefined(typeof(JsonPropertyNameAttribute)))
        .ToDictionary(property => property.GetCustomAttribute<JsonPropertyNameAttribute>()!.Name);

    enum Packing { None, Text, List, Pairs, Json }
}
