/*
 * Describes by reflection how authored rows map to a record type: which members exist, which
 * attributes mark them and how their values are packed. Of builds one form for each type and
 * caches it. GameDataDocument uses a form to move texts, fill in defaults and pack values,
 * References uses it to find the members that name other rows, and ContentCheck uses FindUnknown
 * to report stray members. Members are known throughout by their JSON names, not by their C#
 * names.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Converts a record's authored members to the form in which the document carries them.</summary>
sealed class RecordForm
{
    /// <summary>
    /// Shared by all threads. Two threads may build the same form at once, but one of the two is
    /// kept and handed to both.
    /// </summary>
    static readonly ConcurrentDictionary<Type, RecordForm> forms = new();

    /// <summary>
    /// Names that a row may use although no property bears them. FindUnknown accepts them, but
    /// GameDataDocument copies them into the document only if the record is open.
    /// </summary>
    readonly IReadOnlyList<string> notes, kept;
    readonly Dictionary<string, RecordForm[]> payloads;

    /// <summary>The tables of the document: the record of each, and whether it is a single one.</summary>
    public static IReadOnlyDictionary<string, (Type Record, bool IsSingle)> Tables { get; } = Members(typeof(GameData))
        .ToDictionary(member => member.Key, member =>
            (member.Value.PropertyType.GetElementType() ?? member.Value.PropertyType, !member.Value.PropertyType.IsArray));

    /// <summary>
    /// Properties must be set first, because the packings and the lookups of attributes below read
    /// it.
    /// </summary>
    RecordForm(Type record)
    {
        Record = record;
        Properties = Members(record);
        Packings = Properties.ToDictionary(member => member.Key, member => PackingOf(member.Value));
        notes = record.GetCustomAttribute<NotesAttribute>()?.Members ?? [];
        // Finds only non-public static fields that the record itself declares. Each marked field
        // must hold a string array.
        kept = [.. record.GetFields(BindingFlags.Static | BindingFlags.NonPublic)
            .Where(field => field.IsDefined(typeof(KeptAsTextAttribute))).SelectMany(field => (string[])field.GetValue(null)!)];
        Texts = [.. Marked<TextAttribute>()];
        Pictures = [.. Marked<PictureAttribute>()];
        Starts = [.. Marked<EventStartAttribute>()];
        Ends = [.. Marked<EventEndAttribute>()];
        TrueByDefault = [.. Marked<TrueByDefaultAttribute>()];
        References = [.. With<RowOfAttribute>()];
        Rewards = [.. With<RewardKindAttribute>()];
        // This calls Of again while the present form is not yet cached, so a payload record must
        // not lead back to the record that carries it, or the recursion would not end.
        payloads = With<PayloadAttribute>().ToDictionary(member => member.Name, member => Array.ConvertAll(member.Mark.Records, Of));
    }

    public Type Record { get; }
    public IReadOnlyDictionary<string, PropertyInfo> Properties { get; }
    /// <summary>
    /// How Pack treats each member.
    /// </summary>
    IReadOnlyDictionary<string, Packing> Packings { get; }

    public HashSet<string> Texts { get; }
    public string[] Pictures { get; }
    public string[] Starts { get; }
    public string[] Ends { get; }
    public string[] TrueByDefault { get; }
    public (string Name, RowOfAttribute Mark)[] References { get; }
    public (string Name, RewardKindAttribute Mark)[] Rewards { get; }

    /// <summary>Records that keep every member as text may have more members than properties.</summary>
    public bool IsOpen => Record.IsAssignableTo(typeof(TextRecord));

    /// <summary>The forms of the records that read a payload; null for any other member.</summary>
    public RecordForm[]? FindPayload(string member) => payloads.GetValueOrDefault(member);

    /// <summary>Describes what a row has and its record does not know.</summary>
    public IEnumerable<string> FindUnknown(JsonObject row)
    {
        // A key of a payload is fine if at least one of the payload's records knows it. Other
        // objects and arrays are checked against the type of their property, and members without a
        // property, such as notes, are not looked into.
        foreach (var (member, value) in row)
            if (!IsKnown(member))
                yield return $"{Record.Name} has no member \"{member}\"";
            else if (FindPayload(member) is { } parts && value is JsonObject payload)
                foreach (var part in payload.Where(part => !parts.Any(form => form.IsKnown(part.Key))))
                    yield return $"no payload has a member \"{part.Key}\"";
            else if (value is JsonObject or JsonArray && Properties.TryGetValue(member, out var property))
                foreach (var (_, problem) in AuthoredFile.FindUnknown(JsonSerializer.SerializeToUtf8Bytes(value), property.PropertyType))
                    yield return problem;
    }

    /// <summary>
    /// A vocabulary accepts any member here, since its rows are words and not records with
    /// properties.
    /// </summary>
    bool IsKnown(string member) => Properties.ContainsKey(member) || notes.Contains(member) || Schedule.IsWord(member)
        || kept.Contains(member) || Record.IsAssignableTo(typeof(QVStringEnum));

    IEnumerable<string> Marked<T>() where T : Attribute => With<T>().Select(member => member.Name);

    /// <summary>
    /// Works on Properties, so an attribute on a property without a JSON name has no effect.
    /// </summary>
    IEnumerable<(string Name, T Mark)> With<T>() where T : Attribute =>
        from member in Properties
        let mark = member.Value.GetCustomAttribute<T>()
        where mark != null
        select (member.Key, mark);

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

    /// <summary>
    /// The marks are tested before the type, because a marked member may itself be a string. The
    /// list [1,2] becomes "1,2" as List but "[1,2]" as Text, and {"a":2,"b":3} becomes "a:2,b:3" as
    /// Pairs. A bare number turns into a string as Text but stays a number as Json.
    /// </summary>
    static Packing PackingOf(PropertyInfo property) =>
        property.IsDefined(typeof(CommaTextAttribute)) ? Packing.List
        : property.IsDefined(typeof(PairTextAttribute)) ? Packing.Pairs
        : property.IsDefined(typeof(PackedJsonAttribute)) ? Packing.Json
        : property.PropertyType == typeof(string) || property.IsDefined(typeof(DecimalTextAttribute)) ? Packing.Text
        : Packing.None;

    /// <summary>
    /// The invariant culture keeps 0.5 as "0.5" on a machine that writes decimal commas. A null
    /// becomes an empty string, so [1,null,2] is packed as "1,,2".
    /// </summary>
    static string Text(JsonNode? value) => value?.GetValueKind() == JsonValueKind.Number
        ? value.GetValue<decimal>().ToString(CultureInfo.InvariantCulture)
        : value?.ToString() ?? "";

    /// <summary>
    /// Two properties with the same JSON name would make ToDictionary throw.
    /// </summary>
    static Dictionary<string, PropertyInfo> Members(Type type) => type.GetProperties()
        .Where(property => property.IsDefined(typeof(JsonPropertyNameAttribute)))
        .ToDictionary(property => property.GetCustomAttribute<JsonPropertyNameAttribute>()!.Name);

    /// <summary>
    /// None must keep the value 0: Pack looks members up with GetValueOrDefault, so one without a
    /// packing gets None and is copied unchanged.
    /// </summary>
    enum Packing { None, Text, List, Pairs, Json }
}
