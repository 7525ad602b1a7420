using System.Globalization;
using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Takes a line of text in any script.</summary>
public sealed class TextField : Control
{
    const float CaretWidth = 3;

    /// <summary>Two presses within this time select a word.</summary>
    const double DoublePressSeconds = 0.4;

    static readonly PanelPicture caretPicture = new("caret"), selectionPicture = new("selection");

    Label? label;
    string text = "", before = "";
    int caret, anchor;
    double shownSince, lastPress = double.NegativeInfinity;

    public TextField() => Style = "input";

    public event Action<string>? Changed;

    /// <summary>Raised with a valid text when the field loses the focus, also by Enter.</summary>
    public event Action<string>? EditEnded;
    public event Action<string>? Submitted;

    /// <summary>Raised when the text was not valid and the previous one has been restored.</summary>
    public event Action? ValidationFailed;

    public string Text
    {
        get => text;
        set
        {
            value = Limited(value ?? "");
            if (value == text)
                return;
            text = value;
            (caret, anchor) = (Math.Min(caret, text.Length), Math.Min(anchor, text.Length));
            ShowText();
            Changed?.Invoke(text);
        }
    }

    /// <summary>Shown while there is no text and the field is not focused.</summary>
    [Localized] public string Placeholder { get; set { field = value; ShowText(); } } = "";

    /// <summary>The maximum number of characters as people count them; 0 for no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Enter submits the text, and the next one can be typed at once. Escape then only leaves the field.</summary>
    public bool KeepsFocus { get; set; }

    /// <summary>Called with the text, a place in it and a typed character; returns the character to insert, or '\0' for none.</summary>
    public Func<string, int, char, char>? Validate { get; set; }

    /// <summary>Decides whether the whole text is valid when editing ends.</summary>
    public Func<string, bool>? Validation { get; set; }

    public (int Start, int End) Selection => (Math.Min(caret, anchor), Math.Max(caret, anchor));

    /// <summary>Gives the keyboard to this field.</summary>
    public void Focus() => World.Input.Focused = this;

    public void SelectAll() => (anchor, caret) = (0, text.Length);

    protected override bool ShowsPress => false;
    protected override bool ShowsFocus => IsFocused;
    protected internal override bool TakesDrag => true;
    protected internal override PointerLook Look => PointerLook.Text;

    /// <summary>Also in a dialog that is still moving, so that no typed letter is lost.</summary>
    internal override bool AcceptsClicks => Object.GetInParents<IClickGate>() is not { Interactable: false };

    protected internal override void OnWake()
    {
        var measures = Painter.FindMeasures(Style);
        label ??= Object.Create("Text").Add<Label>();
        label.IsPlain = true;
        label.Style = measures?.TextStyle ?? "body";
        label.Overflow = TextOverflow.Spill;
        label.Rect.Margin = new(measures?.PaddingX ?? 0, 0);
        ShowText();
    }

    void ShowText()
    {
        if (label == null)
            return;
        label.Text = text.Length == 0 && !IsFocused ? Placeholder : text;
        label.Alpha = text.Length > 0 ? 1 : 0.6f;
        shownSince = World.Clock.UnscaledTime;
    }

    string Limited(string value)
    {
        if (Limit <= 0 || value.Length <= Limit)
            return value;
        var info = new StringInfo(value);
        return info.LengthInTextElements <= Limit ? value : info.SubstringByTextElements(0, Limit);
    }

    protected override void Operate() => Focus();

    protected internal override void OnFocused()
    {
        before = text;
        ShowText();
        if (World.Input.IsFocusShown)
            SelectAll();
    }

    protected internal override void OnFocusLost()
    {
        anchor = caret;
        ShowText();
        if (IsValid)
        {
            EditEnded?.Invoke(text);
            return;
        }
        Text = before;
        ValidationFailed?.Invoke();
    }

    bool IsValid => Validation?.Invoke(text) != false;

    protected internal override void OnPress(PointerEvent pointer)
    {
        base.OnPress(pointer);
        if (!IsInteractable)
            return;
        Focus();
        caret = anchor = PlaceAt(pointer.Position);
        var isDouble = Clock.UnscaledTime - lastPress < DoublePressSeconds;
        lastPress = Clock.UnscaledTime;
        if (!isDouble)
            return;
        anchor = caret > 0 ? text.LastIndexOf(' ', caret - 1) + 1 : 0;
        caret = text.IndexOf(' ', caret) is >= 0 and var end ? end : text.Length;
    }

    protected internal override void OnDragged(PointerEvent pointer)
    {
        base.OnDragged(pointer);
        if (IsFocused)
            caret = PlaceAt(pointer.Position);
    }

    protected internal override void OnTyped(string typed) => Insert(typed);

    void Insert(string typed)
    {
        var (start, end) = Selection;
        var kept = text.Remove(start, end - start);
        var at = start;
        foreach (var letter in typed)
        {
            var valid = char.IsControl(letter) ? '\0' : Validate?.Invoke(kept, at, letter) ?? letter;
            if (valid == '\0')
                continue;
            var longer = kept.Insert(at, valid.ToString());
            // Half of a surrogate pair counts as much as the pair, so the other half always fits.
            if (Limited(longer) != longer)
                break;
            (kept, at) = (longer, at + 1);
        }
        SetText(kept, at);
    }

    void SetText(string value, int place)
    {
        (caret, anchor) = (place, place);
        if (value == text)
            return;
        text = value;
        ShowText();
        Changed?.Invoke(text);
    }

    protected internal override bool OnKey(Key key, KeyModifiers modifiers)
    {
        // Of two quick Enters the second must not end the edit that the first one has begun.
        var isRepeat = text + before == "" && Clock.UnscaledTime - shownSince < Button.RepeatSeconds;
        shownSince = Clock.UnscaledTime;
        var (start, end) = Selection;
        var controls = modifiers.HasFlag(KeyModifiers.Control);
        switch (key)
        {
            case Key.Escape or Key.Enter when !base.AcceptsClicks:
                return false;
            case Key.Escape:
                var isEdited = text != before;
                if (!KeepsFocus)
                    SetText(before, before.Length);
                World.Input.Focused = null;
                return isEdited || KeepsFocus;
            case Key.Enter when isRepeat:
                return true;
            case Key.Enter:
                var isValid = IsValid;
                if (!KeepsFocus)
                    World.Input.Focused = null;
                // Afterwards, because whoever listens may lead back to this field.
                if (isValid)
                    Submitted?.Invoke(text);
                if (KeepsFocus)
                    before = text;
                return true;
            case Key.Backspace or Key.Delete:
                if (start == end)
                    (start, end) = key == Key.Backspace ? (Step(caret, -1, controls), caret) : (caret, Step(caret, 1, controls));
                SetText(text.Remove(start, end - start), start);
                return true;
            case Key.Left or Key.Right or Key.Home or Key.End:
                caret = key switch
                {
                    Key.Home => 0,
                    Key.End => text.Length,
                    _ when start != end && !modifiers.HasFlag(KeyModifiers.Shift) => key == Key.Left ? start : end,
                    _ => Step(caret, key == Key.Left ? -1 : 1, controls),
                };
                if (!modifiers.HasFlag(KeyModifiers.Shift))
                    anchor = caret;
                return true;
            case Key.A when controls:
                SelectAll();
                return true;
            case Key.C or Key.X when controls:
                if (start != end)
                    World.Platform.Clipboard = text[start..end];
                if (key == Key.X)
                    SetText(text.Remove(start, end - start), start);
                return true;
            case Key.V when controls:
                Insert(World.Platform.Clipboard.TrimEnd('\r', '\n').ReplaceLineEndings(" "));
                return true;
            default:
                return key is not (Key.Tab or Key.Up or Key.Down);
        }
    }

    /// <summary>The next caret position between two characters as people see them, or between two words.</summary>
    int Step(int from, int direction, bool byWord)
    {
        int[] places = [.. StringInfo.ParseCombiningCharacters(text), text.Length];
        var index = Array.FindIndex(places, place => place >= from);
        do
            index += direction;
        while (byWord && index > 0 && index < places.Length - 1 && !(text[places[index] - 1] == ' ' && text[places[index]] != ' '));
        return places[Math.Clamp(index, 0, places.Length - 1)];
    }

    TextLine? Line => text.Length > 0 && label!.Layout.Lines is [var line, ..] ? line : null;

    bool IsRightToLeft => text.FirstOrDefault(char.IsLetter) is >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFEFC';

    /// <summary>How far a place in the text is from the left edge of the label.</summary>
    float Find(int place)
    {
        if (Line is not { } line)
            return 0;
        var width = 0f;
        for (var i = 0; i < place && i < line.Advances.Length; i++)
            width += line.Advances[i];
        return line.Left + (IsRightToLeft ? line.Width - width : width);
    }

    int PlaceAt(Vector2 point)
    {
        var x = label!.Rect.FromScreen(point).X;
        return StringInfo.ParseCombiningCharacters(text).Append(text.Length).MinBy(place => Math.Abs(Find(place) - x));
    }

    protected internal override void Draw(DrawPass pass)
    {
        base.Draw(pass);
        pass.Clip();
        if (!IsFocused)
        {
            label!.Rect.Shift = default;
            return;
        }
        // The text moves so that the caret is always in sight, and no further than its end.
        var room = label!.Rect.Width;
        var at = Find(caret);
        var furthest = room - (Line?.Width ?? 0) - CaretWidth;
        var shift = Math.Min(0, Math.Clamp(Math.Max(label.Rect.Shift.X, furthest), -at, Math.Max(-at, room - at - CaretWidth)));
        label.Rect.Shift = new(shift, 0);
        var left = label.Rect.Margin.Left + shift;
        var height = pass.Size.Y * 0.6f;
        var bottom = pass.Size.Y * 0.2f;
        if (caret != anchor)
        {
            var (a, b) = (at, Find(anchor));
            pass.Add(this, selectionPicture, new(left + Math.Min(a, b), bottom), new(Math.Abs(a - b), height));
        }
        else if ((Clock.UnscaledTime - shownSince) % 1 < 0.6)
            pass.Add(this, caretPicture, new(left + at, bottom), new(CaretWidth, height));
    }
}
