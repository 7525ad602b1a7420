using System.Text.Json.Serialization;

namespace Quenvar.Framework;

/// <summary>The groups of sounds that have a volume setting each.</summary>
public sealed class SoundGroupID : QVStringEnum<SoundGroupID>
{
    public static readonly SoundGroupID Effect = new("Snd-fx");
    public static readonly SoundGroupID Background = new("Music");

    SoundGroupID(string value) : base(value) { }
}

/// <summary>Sounds that share their limits, and that can be stopped together.</summary>
public sealed class SoundTypeID : QVStringEnum<SoundTypeID>
{
    public static readonly SoundTypeID Music = new("Music");
    public static readonly SoundTypeID UIEffect = new("UIEffect");
    public static readonly SoundTypeID BattleEffect = new("BattleEffect");
    public static readonly SoundTypeID Ambience = new("Ambience");
    public static readonly SoundTypeID Footsteps = new("Footsteps");
    public static readonly SoundTypeID Movement = new("Movement");
    public static readonly SoundTypeID ArmorEffect = new("ArmorEffect");
    public static readonly SoundTypeID EmotesEffect = new("EmotesEffect");
    public static readonly SoundTypeID Voice = new("Voice");
    public static readonly SoundTypeID Cutscene = new("Cutscene");
    public static readonly SoundTypeID Execution = new("Execution");

    SoundTypeID(string value) : base(value) { }
}

/// <summary>What happens when as many sounds of a type play as may play at once.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<MaxClipMode>))]
public enum MaxClipMode { StopOldest, StopLatest, DontPlay }
