/*
 * Turns text with simple tags into plain text and two parallel lists, which give each plain
 * character its source position and the index of its look. Parse reads through the source, Apply
 * handles a tag and Close unwinds the stack of open ones. Looks are only appended, so an index
 * stays valid, and index 0 is the look without formatting.
 */
using System.Text;
using Quenvar.Engine;

namespace Quenvar.Paint;

/// <summary>The formatting from the tags around a character.</summary>
readonly record struct TextLook(Color? Color, bool Bold, bool Italic, string? Link);

/// <summary>A text without its tags, with the formatting and source position of each character.</summary>
sealed class RichText
{
    readonly StringBuilder plain = new();
    /// <summary>
    /// Grows in step with plain and lookOf; Add is the one place that writes to them.
    /// </summary>
    readonly List<int> sources = [];
    readonly List<int> lookOf = [];
    readonly List<TextLook> looks = [default];

    RichText(string source) => Source = source;

    public string Source { get; }
    public string Plain { get; private set; } = "";
    public bool HasLinks => looks.Any(look => look.Link != null);

    public int LookAt(int index) => lookOf[index];
    public TextLook Look(int look) => looks[look];

    /// <summary>The position of a character in the source, also for the end of the text.</summary>
    public int SourceOf(int index) => index < sources.Count ? sources[index] : Source.Length;

    /// <summary>Parses the tags of a text. Unknown and invalid ones stay visible as text.</summary>
    public static RichText Parse(string source, bool isUpper, Func<string, Color?> colorByName, bool isPlain = false)
    {
        var text = new RichText(source);
        var open = new Stack<(string Tag, int Before)>();
        var look = 0;
        for (var i = 0; i < source.Length; i++)
        {
            var end = source[i] == '<' && !isPlain ? source.IndexOf('>', i) : -1;
            // A rejected tag adds only its "<", and reading goes on right after it. In "a < b
            // <b>c" the first "<" thus stays as text and the later tag still works.
            if (end > 0 && text.Apply(source.AsSpan(i + 1, end - i - 1).Trim(), open, ref look, i, colorByName))
                i = end;
            else if (source[i] != '\r')
                text.Add(!isUpper ? source[i] : source[i] == 'ß' ? 'ẞ' : char.ToUpperInvariant(source[i]), i, look);
        }
        text.Plain = text.plain.ToString();
        return text;
    }

    void Add(char letter, int source, int look)
    {
        plain.Append(letter);
        sources.Add(source);
        lookOf.Add(look);
    }

    bool Apply(ReadOnlySpan<char> tag, Stack<(string Tag, int Before)> open, ref int look, int source, Func<string, Color?> colorByName)
    {
        if (tag.StartsWith("/"))
            return Close(tag[1..].Trim().ToString().ToLowerInvariant(), open, ref look);
        // Accepts "br", "br/" and "br /". The line feed takes the source position of the tag.
        if (tag.TrimEnd("/ ").Equals("br", StringComparison.OrdinalIgnoreCase))
        {
            Add('\n', source, look);
            return true;
        }
        var split = tag.IndexOf('=');
        var name = (split < 0 ? tag : tag[..split]).Trim().ToString().ToLowerInvariant();
        var value = split < 0 ? "" : tag[(split + 1)..].Trim().Trim("\"'").ToString();
        // Starts from the current look, so nested tags add up.
        var now = looks[look];
        TextLook? changed = (name, split >= 0) switch
        {
            ("b", false) => now with { Bold = true },
            ("i", false) => now with { Italic = true },
            ("link", true) => now with { Link = value },
            ("color", true) => ColorOf(value, colorByName) is { } color ? now with { Color = color } : null,
            _ => null,
        };
        // An unknown name, a missing or needless value or an unknown colour ends here, and the tag
        // stays visible.
        if (changed == null)
            return false;
        // Remembers the look before the tag, which Close returns to.
        open.Push((name, look));
        looks.Add(changed.Value);
        look = looks.Count - 1;
        return true;
    }

    static Color? ColorOf(string value, Func<string, Color?> colorByName) =>
        Color.TryParse(value, out var color) ? color : colorByName(value);

    /// <summary>
    /// Closing an outer tag also closes those inside it: after "&lt;b&gt;&lt;i&gt;x&lt;/b&gt;" the
    /// look is plain again, and a later "&lt;/i&gt;" stays visible as text. The check comes first
    /// because popping without a match would empty the stack and throw.
    /// </summary>
    static bool Close(string name, Stack<(string Tag, int Before)> open, ref int look)
    {
        if (!open.Any(tag => tag.Tag == name))
            return false;
        string closed;
        do
            (closed, look) = open.Pop();
        while (closed != name);
        return true;
    }
}
