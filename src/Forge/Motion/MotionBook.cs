using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Quenvar.Forge;

/// <summary>The clips of all weapon sets, read from "poses.txt" and "clips.txt" and fitted to the times of the battle rules.</summary>
public sealed partial class MotionBook
{
    /// <summary>The times of a blow's poses as fractions of the time until it hits.</summary>
    const float Raised = .60f, Held = .77f, HalfWay = .90f;
    const int FollowThrough = 60;
    const float Rest = .3f;

    static readonly string[] sides = ["Down", "Up", "Left", "Right", "Middle"];

    readonly PoseBook poses;
    readonly Func<string, string, MoveTimes?> times;
    readonly Dictionary<string, WeaponSet> sets = [];
    readonly Dictionary<(string Set, string Name), Clip> clips = [];
    readonly Dictionary<(string Set, string Name), Lazy<Clip>> nearClips = [];

    /// <param name="folder">The folder "look" of the content.</param>
    /// <param name="skeleton">The body for which the rolls of the hands are measured: the male one.</param>
    /// <param name="times">Returns the rules' times for a weapon set and a clip; null if they have none.</param>
    public MotionBook(string folder, Skeleton skeleton, Func<string, string, MoveTimes?> times)
    {
        this.times = times;
        poses = new(Path.Combine(folder, "poses.txt"), new Poser(skeleton));
        var lines = File.ReadAllLines(Path.Combine(folder, "clips.txt")).Where(line => line.Length > 0 && line[0] != '#').ToList();
        foreach (var line in lines.Where(line => line[0] == '@'))
            AddSet(line);
        var own = sets.Keys.ToArray();
        foreach (var line in lines)
        {
            if (line[0] == '@')
                own = [line[1..line.IndexOf(' ')]];
            else
                foreach (var set in own)
                    AddClips(set, line);
        }
    }

    public IEnumerable<WeaponSet> Sets => sets.Values;
    public PoseBook Poses => poses;

    /// <summary>The rules' times for a clip; null if they have none.</summary>
    public MoveTimes? Times(string set, string clip) => times(set, clip);

    public WeaponSet Set(string name) => sets[name];

    public IEnumerable<Clip> Clips(string set) => clips.Where(pair => pair.Key.Set == set).Select(pair => pair.Value);

    /// <summary>A clip by the name of its state, or null.</summary>
    public Clip? Find(string set, string name) => clips.GetValueOrDefault((set, name));

    /// <summary>The clip for a fighter close to the opponent: an authored one, or else with the pose "near" in place of "guard".</summary>
    public Clip? FindNear(string set, string name) => Find(set, name + "Near") ?? nearClips.GetValueOrDefault((set, name))?.Value;

    void AddSet(string line)
    {
        var words = line[1..].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var values = words.Skip(1).Select(word => word.Split('=')).ToDictionary(pair => pair[0],
            pair => pair[1].Split(',').Select(value => float.Parse(value, CultureInfo.InvariantCulture)).ToArray());
        float One(string name, float otherwise) => values.TryGetValue(name, out var value) ? value[0] : otherwise;
        sets.Add(words[0], new(words[0])
        {
            BladeRoot = values["blade"][0],
            BladeTip = values["blade"][1],
            HandGap = One("handGap", .155f),
            Free = values.TryGetValue("free", out var free) ? new Vector3(free) : null,
            FreeX = One("freeX", 0),
            Follow = One("follow", 0),
            Chest = One("chest", 1),
            GripX = One("gripX", 1),
            GripY = One("gripY", 0),
            HipY = One("hipY", 0),
        });
    }

    void AddClips(string set, string line)
    {
        var name = line[..line.IndexOf(' ')];
        if (!name.Contains('?'))
        {
            var key = (set, name.Split('*')[0]);
            clips[key] = Read(set, line);
            nearClips[key] = new(() => Read(set, line, guard: "near"));
        }
        else
            foreach (var side in sides)
                AddClips(set, line.Replace("?", side));
    }

    /// <param name="guard">The pose that takes the place of "guard".</param>
    Clip Read(string set, string line, string guard = "guard")
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var (name, loop) = words[0].Split('*') is [var plain, var from] ? (plain, from) : (words[0], null);
        var move = times(set, name);
        var keys = new List<Clip.Key>();
        var cues = new List<Clip.Cue>();
        try
        {
            foreach (var word in words.Skip(1))
            {
                if (Blow().Match(word) is { Success: true } blow)
                {
                    var number = int.Parse(blow.Groups[1].ValueSpan, CultureInfo.InvariantCulture);
                    AddBlow(keys, move!, number, blow.Groups[2].Value.Split('>'));
                }
                else if (word.Split('!') is [var when, var cue] && !when.Contains(':'))
                    cues.Add(new(Time(when, move), cue));
                else
                {
                    // A left hand that returns to the grip would have to flip in any guard but the usual one.
                    var holdsGrip = keys.Count == 0 || keys[^1].Pose.Two >= .5f;
                    keys.Add(Key(holdsGrip ? Guard().Replace(word, guard) : word, move));
                }
            }
            Complete(keys, poses[guard], move, loop is not null);
        }
        catch (Exception error) when (
            error is FormatException or NullReferenceException or ArgumentOutOfRangeException or KeyNotFoundException)
        {
            throw new FormatException($"Clip {name} of {set}: {error.Message}", error);
        }
        return new(name, [.. keys], [.. cues], loop is null ? null : Time(loop, move));
    }

    Clip.Key Key(string word, MoveTimes? move)
    {
        var parts = word.Split(':');
        return new(Time(parts[0], move), poses[parts[1]], parts.Length > 2 ? parts[2][0] : 's');
    }

    /// <summary>Adds the keys of a blow: raised, held, perhaps half way, contact exactly when it hits, follow-through.</summary>
    void AddBlow(List<Clip.Key> keys, MoveTimes move, int number, string[] names)
    {
        var hit = move.Hits[number - 1];
        var start = number > 1 ? move.Hits[number - 2] + FollowThrough : 0;
        float TimeAt(float part) => (start + (hit - start) * part) / 1000;
        keys.Add(new(TimeAt(Raised), poses[names[0]], 'o'));
        keys.Add(new(TimeAt(Held), poses[names[0]], 'l'));
        if (names.Length > 3)
            keys.Add(new(TimeAt(HalfWay), poses[names[1]], 'i'));
        keys.Add(new(hit / 1000f, poses[names[^2]], names.Length > 3 ? 'l' : 'i'));
        keys.Add(new((hit + FollowThrough) / 1000f, poses[names[^1]], 'o'));
    }

    /// <summary>Adds missing guard poses at the start and end, and fits the clip to the length in the rules.</summary>
    static void Complete(List<Clip.Key> keys, Pose guard, MoveTimes? move, bool loops)
    {
        if (keys[0].Time > 0)
            keys.Insert(0, new(0, guard, 's'));
        if (move is null)
            return;
        var length = move.Length / 1000f;
        var last = keys[^1];
        if (move.Hits.Count + move.Active.Count > 0 || move.Activate is not null)
        {
            if (loops || last.Time >= length - .001f)
                return;
            guard.Turn = MathF.Round(last.Pose.Turn / 360) * 360;
            keys.Add(last with { Time = float.Lerp(last.Time, length, Rest), Easing = 'l' });
            keys.Add(new(length, guard, 's'));
        }
        else
            for (var key = 0; key < keys.Count; key++)
                keys[key] = keys[key] with { Time = keys[key].Time * length / last.Time };
    }

    /// <summary>Reads milliseconds, or a moment of the rules plus milliseconds, such as h1 (first hit), a and z (defence).</summary>
    static float Time(string text, MoveTimes? move)
    {
        var form = Moment().Match(text);
        if (!form.Success)
            throw new FormatException($"\"{text}\" is no time.");
        var offset = form.Groups[2].Length > 0 ? int.Parse(form.Groups[2].ValueSpan, CultureInfo.InvariantCulture) : 0;
        var moment = form.Groups[1].Value;
        return (offset + (moment.Length == 0 ? 0 : moment[0] switch
        {
            'h' => move!.Hits[moment[1] - '1'],
            'a' => move!.Active[0],
            'z' => move!.Active[1],
            'j' => move!.Jump[0],
            'l' => move!.Jump[1],
            'm' => move!.Midpoint!.Value,
            'c' => move!.CounterHit!.Value,
            'x' => move!.Activate!.Value,
            'g' => move!.Grab!.Value,
            _ => move!.Length,
        })) / 1000f;
    }

    [GeneratedRegex(@"^(\d)=(.+)$")]
    private static partial Regex Blow();

    [GeneratedRegex(@"(?<=:)guard(?=B?\b)")]
    private static partial Regex Guard();

    [GeneratedRegex(@"^(h\d|[azjlmcxge])?([+-]?\d+)?$")]
    private static partial Regex Moment();
}
