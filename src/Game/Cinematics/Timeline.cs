using System.Text.Json.Serialization;
using Quenvar.Forge;
using Quenvar.Json;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Cinematics;

/// <summary>A cinematic as authored: tracks with keys in the order of their seconds. Positions are x, y and z in metres.</summary>
sealed record Timeline
{
    [JsonPropertyName("scene")] public PVPScene Scene { get; init; }
    [JsonPropertyName("seconds")] public float Seconds { get; init; }
    [JsonPropertyName("camera")] public CameraKey[] Camera { get; init; } = [];
    [JsonPropertyName("light")] public LightKey[] Light { get; init; } = [];
    [JsonPropertyName("actors")] public ActorTrack[] Actors { get; init; } = [];
    [JsonPropertyName("effects")] public EffectSpan[] Effects { get; init; } = [];
    [JsonPropertyName("cues")] public Cue[] Cues { get; init; } = [];

    public static Timeline Load(CinematicScene scene) =>
        AuthoredFile.Read<Timeline>(ContentFiles.PathOf($"cinematics/{scene.Value}.json"));

    /// <summary>The keys before and after a moment, and the share of the way between them. Two keys at one time are a cut.</summary>
    public static (T From, T To, float Share) Around<T>(T[] keys, float time) where T : TimedKey
    {
        var index = Math.Max(0, Array.FindLastIndex(keys, key => key.At <= time));
        var (from, to) = (keys[index], keys[Math.Min(index + 1, keys.Length - 1)]);
        return (from, to, to.At > from.At ? Math.Clamp((time - from.At) / (to.At - from.At), 0, 1) : 0);
    }
}

/// <summary>Reports names of effects, props, people and sounds in the cinematics and films that do not exist.</summary>
public static class CinematicCheck
{
    public static IEnumerable<string> Findings(string contentFolder, IEnumerable<string> effects, IEnumerable<string> scenes) =>
        from scene in CinematicScene.Members!.Select(scene => (Name: scene.Value, Timeline: Timeline.Load(scene)))
            .Concat(FilmFiles.ReadFlights(contentFolder))
        let timeline = scene.Timeline
        let props = timeline.Effects.Select(span => span.Prop).Where(prop => prop != "")
        from name in timeline.Effects.Select(span => span.Name).Except(effects)
            .Concat(new[] { $"{timeline.Scene}" }.Except(scenes))
            .Concat(props.Except(ArenaBuilder.ReadPropNames(Path.Combine(contentFolder, "look"))))
            .Concat(timeline.Actors.Where(actor => !actor.IsPlayer && NPC.FromString(actor.Person) == null).Select(actor => actor.Person))
            .Concat(timeline.Cues.Select(cue => cue.Sound).Where(sound => sound != "" && SoundIDs.FromString(sound) == null))
        select $"The cinematic {scene.Name} has \"{name}\", which does not exist.";
}

abstract record TimedKey
{
    [JsonPropertyName("at")] public float At { get; init; }
}

sealed record CameraKey : TimedKey
{
    [JsonPropertyName("position")] public float[] Position { get; init; } = [];
    [JsonPropertyName("target")] public float[] Target { get; init; } = [];
}

/// <summary>Multiplies the picture's red, green and blue.</summary>
sealed record LightKey : TimedKey
{
    [JsonPropertyName("tint")] public float[] Tint { get; init; } = [];
}

/// <summary>One of the story's people or the player's own fighter, and what that person does.</summary>
sealed record ActorTrack
{
    const string Player = "player";

    [JsonPropertyName("person")] public string Person { get; init; } = "";
    [JsonPropertyName("weapon")] public bool ShowsWeapon { get; init; }
    [JsonPropertyName("keys")] public ActorKey[] Keys { get; init; } = [];

    public bool IsPlayer => Person == Player;
    public Look GetLook() => IsPlayer ? MatchFighters.PlayerLook : Stories.Person.LookOf(NPC.FromString(Person)!);
}

sealed record ActorKey : TimedKey
{
    [JsonPropertyName("position")] public float[] Position { get; init; } = [];

    /// <summary>Degrees: 0 looks to the right, -90 at the audience.</summary>
    [JsonPropertyName("facing")] public float Facing { get; init; }

    /// <summary>The clip that starts here; empty for none.</summary>
    [JsonPropertyName("clip")] public string Clip { get; init; } = "";
}

/// <summary>An effect that burns for a time, or a short one without an end.</summary>
sealed record EffectSpan : TimedKey
{
    [JsonPropertyName("name")] public string Name { get; init; } = "";
    [JsonPropertyName("position")] public float[] Position { get; init; } = [];
    [JsonPropertyName("until")] public float? Until { get; init; }

    /// <summary>The arena prop that stands on the ground under the effect, until the next such effect; empty for none.</summary>
    [JsonPropertyName("prop")] public string Prop { get; init; } = "";
}

/// <summary>What happens at one moment.</summary>
sealed record Cue : TimedKey
{
    [JsonPropertyName("sound")] public string Sound { get; init; } = "";

    /// <summary>The key of the subtitle from now on; empty for none, null to keep the last.</summary>
    [JsonPropertyName("subtitle")] public string? Subtitle { get; init; }

    /// <summary>Lights or puts out the arena's own fires.</summary>
    [JsonPropertyName("fires")] public bool? Fires { get; init; }
}
