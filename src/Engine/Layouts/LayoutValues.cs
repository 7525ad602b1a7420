/*
 * Turns the attribute text of a layout into typed values or into actions on a Rect. LayoutPlan
 * calls Read with the type of the property it found, and turns to ReadRect when the element's
 * component has no property of that name. Both split text through the shared helpers Numbers and
 * ReadPlace, and both answer null for text they can't use, which LayoutPlan records as a problem
 * instead of throwing. ReadRect changes no Rect itself: it parses once and returns an action that
 * does the change when it is run.
 */
using System.Globalization;
using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Reads the values of attributes.</summary>
static class LayoutValues
{
    /// <summary>Returns null if the text is not a value of the type.</summary>
    public static object? Read(string text, Type type, IPainter painter)
    {
        // A float? property is read like a float. Null stays reserved for failure, so no text can
        // set such a property to null.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return bool.TryParse(text, out var flag) ? flag : null;
        if (type == typeof(int))
            return int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole) ? whole : null;
        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: true, out var named) ? named : null;
        if (type.IsAssignableTo(typeof(QVStringEnum)))
            return QVStringEnum.FromString(type, text);
        if (type == typeof(Color))
            return painter.FindColor(text);
        // Words are tried before numbers: "top left" gives (0, 1), while "0.5 1" fails in
        // ReadPlace at its first word and is parsed as numbers below. Empty text names no axis and
        // so gives the centre.
        if (type == typeof(Vector2) && ReadPlace(text) is { } place)
            return place;
        if (Numbers(text) is not { } numbers)
            return null;
        if (type == typeof(float) && numbers is [var number])
            return number;
        if (type == typeof(double) && numbers is [var precise])
            return (double)precise;
        // A single number serves both axes: "2" gives (2, 2).
        if (type == typeof(Vector2))
            return numbers is [var x, var y] ? new Vector2(x, y) : numbers is [var both] ? new Vector2(both) : null;
        if (type == typeof(Insets))
            return ReadInsets(numbers);
        return null;
    }

    /// <summary>One distance for all edges; one for the sides and one for the ends; or left, top, right, bottom.</summary>
    static Insets? ReadInsets(float[]? numbers) => numbers switch
    {
        [var all] => new Insets(all),
        [var sides, var ends] => new Insets(sides, ends),
        [var left, var top, var right, var bottom] => new Insets(left, top, right, bottom),
        _ => null,
    };

    /// <summary>
    /// One bad word rejects the whole text, and text without words gives null, so callers never get
    /// an empty array. The invariant culture keeps "0.5" the same number on every machine.
    /// </summary>
    public static float[]? Numbers(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (var i = 0; i < words.Length; i++)
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        return numbers.Length > 0 ? numbers : null;
    }

    /// <summary>Reads words such as "top left" as shares of width and height; an axis that is not named is centred.</summary>
    public static Vector2? ReadPlace(string text)
    {
        // Y counts upwards, so "top" alone gives (0.5, 1). If two words name the same axis, the
        // later one wins.
        var place = new Vector2(0.5f);
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left": place.X = 0; break;
                case "right": place.X = 1; break;
                case "bottom": place.Y = 0; break;
                case "top": place.Y = 1; break;
                case "center": break;
                default: return null;
            }
        }
        return place;
    }

    /// <summary>
    /// Attributes that every element has, about its rectangle. Anchors are a place ("top left"), "fill", "wide" and "tall" with
    /// a place, or four numbers: the shares of width and height at which the lower left and the upper right corner are.
    /// </summary>
    public static Action<Rect>? ReadRect(string name, string text)
    {
        var numbers = Numbers(text);
        // The name and the count of numbers choose the case together. Text that isn't numeric
        // leaves numbers null, which no list pattern matches, so a known name with an unusable
        // value ends at null just like an unknown name.
        return (name, numbers) switch
        {
            ("anchor", _) => ReadAnchor(text, numbers),
            ("pivot", _) when (ReadPlace(text) ?? (numbers is [var x, var y] ? new Vector2(x, y) : null)) is { } pivot
                => rect => rect.Pivot = pivot,
            ("margin", _) when ReadInsets(numbers) is { } margin => rect => rect.Margin = margin,
            ("size", [var w, var h]) => rect => SetSize(rect, w, h),
            ("width", [var w]) => rect => SetSize(rect, w, null),
            ("height", [var h]) => rect => SetSize(rect, null, h),
            ("position", [var x, var y]) => rect => rect.Position = new(x, y),
            ("scale", [var scale]) => rect => rect.Scale = new(scale),
            ("scale", [var x, var y]) => rect => rect.Scale = new(x, y),
            ("rotation", [var degrees]) => rect => rect.Rotation = degrees,
            ("grow", [var share]) => rect => rect.Grow = share,
            ("maxWidth", [var width]) => rect => rect.MaxWidth = width,
            ("aspect", [var aspect]) => rect => rect.Aspect = aspect,
            ("ignoreLayout", _) when bool.TryParse(text, out var ignores) => rect => rect.IgnoreLayout = ignores,
            _ => null,
        };
    }

    /// <summary>Sets a fixed size, and moves stretched anchors together at the pivot.</summary>
    static void SetSize(Rect rect, float? width, float? height)
    {
        // Works on the anchors and pivot present when the action runs, so running it before or
        // after an anchor action gives different results. An axis whose size is null keeps its
        // values.
        var shape = rect.Shape;
        if (width is { } w)
            shape = shape with
            {
                SizeDelta = shape.SizeDelta with { X = w }, FitWidth = false,
                AnchorMin = shape.AnchorMin with { X = Fixed(shape).X }, AnchorMax = shape.AnchorMax with { X = Fixed(shape).X },
            };
        if (height is { } h)
            shape = shape with
            {
                SizeDelta = shape.SizeDelta with { Y = h }, FitHeight = false,
                AnchorMin = shape.AnchorMin with { Y = Fixed(shape).Y }, AnchorMax = shape.AnchorMax with { Y = Fixed(shape).Y },
            };
        rect.Shape = shape;
        // Finds the point between the anchors at the pivot's share: 0.2 and 0.6 with pivot 0.5
        // give 0.4 for both. Anchors that already coincide stay put.
        static Vector2 Fixed(RectShape shape) => shape.AnchorMin + (shape.AnchorMax - shape.AnchorMin) * shape.Pivot;
    }

    static Action<Rect>? ReadAnchor(string text, float[]? numbers)
    {
        // Four numbers leave the pivot alone, unlike the words below: "0 0 0.5 1" spans the left
        // half.
        if (numbers is [var left, var bottom, var right, var top])
            return rect => rect.Shape = rect.Shape with { AnchorMin = new(left, bottom), AnchorMax = new(right, top) };
        var isWide = text.Contains("wide", StringComparison.Ordinal) || text == "fill";
        var isTall = text.Contains("tall", StringComparison.Ordinal) || text == "fill";
        // ReadPlace rejects words it doesn't know, so the stretching words are removed first.
        // "fill" leaves nothing, which gives a centred pivot.
        if (ReadPlace(text.Replace("wide", "").Replace("tall", "").Replace("fill", "")) is not { } place)
            return null;
        // A stretched axis runs from 0 to 1, and the place still sets its pivot: "wide top" gives
        // anchors (0, 1) and (1, 1) with pivot (0.5, 1).
        return rect => rect.Shape = rect.Shape with
        {
            AnchorMin = new(isWide ? 0 : place.X, isTall ? 0 : place.Y),
            AnchorMax = new(isWide ? 1 : place.X, isTall ? 1 : place.Y),
            Pivot = place,
        };
    }
}
