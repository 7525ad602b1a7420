using System.Text.Json;
using System.Text.Json.Nodes;
using Quenvar.Engine;
using Quenvar.Json;

namespace Quenvar.Paint;

/// <summary>The authored style: colours, gradients, type styles, shapes, panels and icons by name.</summary>
sealed class StyleSheet
{
    static readonly JsonSerializerOptions options = new(JsonText.Options) { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    const string Disabled = "disable";

    readonly StyleFile file;
    readonly Dictionary<string, TypeStyle> types = [];
    readonly HashSet<string> reported = [];

    StyleSheet(StyleFile file)
    {
        this.file = file;
        foreach (var name in file.Type.Keys)
            types[name] = file.Type[name].On(file.Type);
    }

    /// <summary>Reads every "style.json" in a folder and below it. If that fails, the style is nearly empty.</summary>
    public static StyleSheet Load(string folder)
    {
        try
        {
            var merged = new JsonObject();
            foreach (var path in Directory.GetFiles(folder, "style.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            {
                var text = File.ReadAllBytes(path);
                AuthoredFile.Check(text, AuthoredFile.NameOf(path), typeof(StyleFile), options);
                Merge(merged, JsonSerializer.Deserialize<JsonObject>(text, options)!, path);
            }
            if (merged["panels"] is JsonObject panels)
                foreach (var name in panels.Select(panel => panel.Key).ToArray())
                    ApplyBase(panels, name);
            return new(merged.Deserialize<StyleFile>(options)!);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            EngineLog.Error($"The style in {folder} can't be read: {e.Message}");
            return new(new() { Colours = { ["textPrimary"] = "#FFFFFF" } });
        }
    }

    /// <summary>Adds the entries of each section of a file. A name belongs to one file only.</summary>
    static void Merge(JsonObject merged, JsonObject file, string path)
    {
        foreach (var (section, entries) in file)
        {
            var target = (merged[section] ??= new JsonObject()).AsObject();
            foreach (var (name, entry) in entries!.AsObject())
                if (!target.TryAdd(name, entry?.DeepClone()))
                    EngineLog.Error($"{path}: another style file has \"{name}\" in \"{section}\" already");
        }
    }

    /// <summary>Completes a panel that has only what it changes of its base. Its layers change those of the base in turn.</summary>
    static JsonObject ApplyBase(JsonObject panels, string name)
    {
        if (panels[name] is not JsonObject panel)
        {
            EngineLog.Error($"The style has no panel \"{name}\", which is the base of others");
            return [];
        }
        if (panel["base"]?.GetValue<string>() is not { } baseName)
            return panel;
        panel.Remove("base");
        var complete = ApplyBase(panels, baseName).DeepClone().AsObject();
        Change(complete, panel);
        panels[name] = complete;
        return complete;
    }

    static void Change(JsonObject target, JsonObject changes)
    {
        foreach (var (name, value) in changes)
            if (name == "measures" && target[name] is JsonObject measures)
                Change(measures, value!.AsObject());
            else if (name == "layers" && target[name] is JsonArray layers)
                foreach (var (i, layer) in value!.AsArray().Index())
                    if (i < layers.Count)
                        Change(layers[i]!.AsObject(), layer!.AsObject());
                    else
                        layers.Add(layer!.DeepClone());
            else
                target[name] = value?.DeepClone();
    }

    public IReadOnlyDictionary<string, string> Shapes => file.Shapes;
    public IReadOnlyDictionary<string, string> Gradients => file.Gradients;
    public ControlLooks States => file.States;

    public bool HasType(string name) => types.ContainsKey(name);
    public bool HasPanel(string name) => file.Panels.TryGetValue(FamilyOf(name), out var panel)
        && (panel.Palette == null || file.Palettes.GetValueOrDefault(panel.Palette)?.ContainsKey(VariantOf(name)) == true);
    public IEnumerable<string>? PaletteColors(string family, string name) =>
        file.Palettes.GetValueOrDefault(family)?.GetValueOrDefault(name)?.Values;
    public bool HasIcon(string name) => file.Icons.ContainsKey(name) || file.Emblems.ContainsKey(FamilyOf(name));

    /// <summary>The strokes around the figure on the card of a move.</summary>
    public string Strokes(string move) => file.Strokes.GetValueOrDefault(move, "");

    /// <summary>
    /// Finds the panel, icon or land for a picture that is known by its file name, with or without its folder. The name of an icon needs
    /// no entry, and the suffix "disable" selects the disabled state. Null for an unknown picture.
    /// </summary>
    public Picture? Sprite(string path)
    {
        var parts = path.Split('/');
        var isDisabled = parts[^1].EndsWith(Disabled, StringComparison.Ordinal);
        var name = isDisabled ? parts[^1][..^Disabled.Length] : parts[^1];
        if (!file.Sprites.TryGetValue($"{parts.ElementAtOrDefault(parts.Length - 2)}/{name}", out var painted)
            && !file.Sprites.TryGetValue(name, out painted))
            return file.Icons.ContainsKey(name) ? new IconPicture(name) : null;
        var words = painted.Split(' ');
        var state = isDisabled ? ControlState.Disabled : default;
        return words[0] switch
        {
            "panel" => new PanelPicture(words[1], state),
            "land" => new LandPicture(words[1]),
            _ => new IconPicture(words[1], state),
        };
    }

    /// <summary>The colour that a text or an icon takes from the panel below it.</summary>
    public string? ColorOn(Ground? ground)
    {
        if (ground == null)
            return null;
        if (ground.State.HasFlag(ControlState.Disabled) && States.Disabled.Text is { } muted)
            return muted;
        var panel = Panel(FamilyOf(ground.Style));
        return ground.State.HasFlag(ControlState.Selected) ? panel.SelectedText ?? panel.Text : panel.Text;
    }

    /// <summary>"cell/Rare" is the panel "cell" in the variant "Rare".</summary>
    public static string FamilyOf(string name) => name.IndexOf('/') is > 0 and var split ? name[..split] : name;
    public static string VariantOf(string name) => name.IndexOf('/') is > 0 and var split ? name[(split + 1)..] : "";

    public TypeStyle Type(string name) => types.TryGetValue(name, out var type) ? type
        : Missing("type style", name, types.GetValueOrDefault("body", TypeStyle.Plain));
    public Panel Panel(string name) => file.Panels.TryGetValue(name, out var panel) ? panel : Missing("panel", name, Paint.Panel.Unknown);
    public Emblem? Emblem(string name) => file.Emblems.GetValueOrDefault(name);
    public Land? Land(string name) => file.Lands.GetValueOrDefault(name);
    public string? Icon(string name) => file.Icons.GetValueOrDefault(name);
    public Elevation Elevation(string name) => file.Elevation.GetValueOrDefault(name) ?? Missing("elevation", name, new Elevation());

    /// <summary>
    /// The colours of one variant ("Rare" of "rarity"), which panels name by their places. A colour in hex is a variant too, with a shade.
    /// </summary>
    public IReadOnlyDictionary<string, string> Palette(string family, string variant) =>
        file.Palettes.GetValueOrDefault(family)?.GetValueOrDefault(variant)
        ?? (Color.TryParse(variant, out _) ? new Dictionary<string, string> { ["0"] = $"#{variant}", ["1"] = "#00000070" }
            : Missing("palette", $"{family}/{variant}", noColors));

    /// <summary>A colour by its name in the style, by a common English name, or in hex.</summary>
    public Color? ColorByName(string name) =>
        file.Colours.TryGetValue(name, out var hex) || file.Colours.TryGetValue(name.ToLowerInvariant(), out hex) ? Parsed(hex)
        : name.StartsWith('#') && Color.TryParse(name, out var color) ? color
        : System.Drawing.Color.FromName(name) is { IsKnownColor: true, IsSystemColor: false } known
            ? new Color(known.R, known.G, known.B, known.A) : (Color?)null;

    public Color ColorOf(string name) => ColorByName(name) ?? Missing("colour", name, new Color(255, 0, 255));

    static readonly Dictionary<string, string> noColors = [];

    static Color? Parsed(string hex) => Engine.Color.TryParse(hex, out var color) ? color : null;

    /// <summary>Reports a missing entry once, and returns a visible replacement.</summary>
    T Missing<T>(string kind, string name, T replacement)
    {
        lock (reported)
            if (reported.Add($"{kind} {name}"))
                EngineLog.Error($"The style has no {kind} \"{name}\"");
        return replacement;
    }
}
