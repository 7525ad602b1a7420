/*
 * Reads named poses from a text file and answers requests such as "guard*0.5@90" by altering a
 * stored pose. The constructor builds the pose of each line through Change and lets the Poser
 * measure its hand rolls. The indexer looks up the full text first; only on a miss does it parse
 * the text with Form, apply the modifiers and store the result under that same text. Authored and
 * derived poses thus share one dictionary, which grows with each new text.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Quenvar.Forge;

/// <summary>The authored poses by name, with the modifiers that clips apply to them. Thread-safe.</summary>
public sealed partial class PoseBook
{
    readonly ConcurrentDictionary<string, Pose> poses = [];
    readonly Poser poser;
    readonly WeaponSet bothHands = new("measure");

    public PoseBook(string file, Poser poser)
    {
        this.poser = poser;
        foreach (var line in File.ReadLines(file).Where(line => line.Length > 0 && line[0] != '#'))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // A second word without "=" names the pose to start from. It must stand on an earlier
            // line, because the lookup below throws for a name that is not stored yet.
            var start = words.Length > 1 && !words[1].Contains('=') ? words[1] : null;
            var pose = start is null ? new Pose { Two = 1 } : poses[start];
            foreach (var word in words.Skip(start is null ? 1 : 2))
                Change(ref pose, word);
            if (!poses.TryAdd(words[0], poser.WithHandRolls(pose, bothHands)))
                throw new FormatException($"There are two poses \"{words[0]}\".");
        }
    }

    /// <summary>
    /// A pose by name with modifiers, in this order: ~ for the other side, *fraction of the way from guard, ^metres aimed higher,
    /// +metres off the ground, @degrees turned, !side and force of a received blow.
    /// </summary>
    public Pose this[string text]
    {
        get
        {
            if (poses.TryGetValue(text, out var pose))
                return pose;
            var form = Form().Match(text);
            if (!form.Success || !poses.TryGetValue(form.Groups["name"].Value, out pose))
                throw new FormatException($"There is no pose \"{text}\".");
            if (form.Groups["other"].Length > 0)
                pose = pose.OtherSide();
            // Mirroring has already happened, so the blend runs from the unmirrored guard to the
            // mirrored pose. It needs a pose named "guard" in the file.
            if (Number(form, "part") is { } part)
                pose = Pose.Blend(poses["guard"], pose, part);
            pose = pose.Aimed(Number(form, "aim") ?? 0);
            if (Number(form, "raise") is { } metres)
                pose = pose.Raised(metres);
            // The steps above can move the hands and the blade, so the rolls are measured again.
            // The turn may follow, because WithHandRolls measures with a turn of 0.
            pose = poser.WithHandRolls(pose, bothHands);
            pose.Turn += Number(form, "turn") ?? 0;
            // "!Left0.5" gives the push (-.25, 0, .425), followed by the force .5.
            if (Number(form, "force") is { } force)
                pose.Push = new(Blow(form.Groups["side"].Value) * force, force);
            // Two threads may work out the same text at once; both write to the same key and the
            // last one stays.
            return poses[text] = pose;
        }
    }

    /// <summary>Changes a pose by "key=values".</summary>
    static void Change(ref Pose pose, string change)
    {
        var (key, text) = (change[..change.IndexOf('=')], change[(change.IndexOf('=') + 1)..]);
        var n = text.Split(',').Select(value => float.Parse(value, CultureInfo.InvariantCulture)).ToArray();
        switch (key)
        {
            case "hip": pose.Hip = new(n); break;
            case "hr": pose.Pelvis = new(n); break;
            case "ch": pose.Chest = new(n); break;
            case "hd": pose.Head = new(n); break;
            case "fl": pose.LeftFoot = new(n); break;
            case "fr": pose.RightFoot = new(n); break;
            case "g": pose.Fist = new(n); break;
            // Authored directions may have any length but zero; Rotation.Arc, which receives the
            // blade later, needs length 1.
            case "b": pose.Blade = Vector3.Normalize(new(n)); break;
            case "o": pose.Free = new(n); break;
            case "two": pose.Two = n[0]; break;
            case "slide": pose.Slide = n[0]; break;
            case "flat": pose.Flat = n[0]; break;
            case "tilt": pose.Tilt = new(n); break;
            case "turn": pose.Turn = n[0]; break;
            default: throw new FormatException($"A pose has no \"{key}\".");
        }
    }

    /// <summary>The direction in which a blow from each side pushes the struck fighter.</summary>
    static Vector3 Blow(string side) => side switch
    {
        "Down" => new(-.5f, .6f, .2f),
        "Up" => new(-.45f, -.85f, 0),
        "Left" => new(-.5f, 0, .85f),
        "Right" => new(-.5f, 0, -.85f),
        "Middle" => new(-.8f, 0, 0),
        _ => throw new FormatException($"No blow comes from \"{side}\"."),
    };

    static float? Number(Match form, string group) =>
        form.Groups[group] is { Success: true } found ? float.Parse(found.ValueSpan, CultureInfo.InvariantCulture) : null;

    [GeneratedRegex(@"^(?<other>~?)(?<name>\w+)(\*(?<part>[\d.]+))?(\^(?<aim>-?[\d.]+))?(\+(?<raise>[\d.]+))?"
        + @"(@(?<turn>-?\d+))?(!(?<side>[A-Z][a-z]+)(?<force>[\d.]+))?$")]
    private static partial Regex Form();
}
