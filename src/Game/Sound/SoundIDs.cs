using System.Reflection;
using System.Text.Json.Serialization;
using Quenvar.Json;

namespace Quenvar.Lirra.Sound;

/// <summary>How the concrete sound of a catalogue entry is found.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<SoundIDsType>))]
public enum SoundIDsType { None, SimpleSound, ConditionalSound, RandomSound }

/// <summary>How one of an entry's clips is chosen.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<MemberSelectionTypes>))]
public enum MemberSelectionTypes { Sequential, Random, RandomExcludePrevious }

[JsonConverter(typeof(JsonStringEnumConverter<SoundCategories>))]
public enum SoundCategories
{
    None, UI, BattleAttackLongSword, BattleAttackSwordAndShield, BattleAttackGreatWeapon, BattleAttackGeneric, BattleGetHit,
    BattleArmor, Emote, Execution, Ambient, BGM, BattleVoiceOver, BattleAttackCustom,
}

/// <summary>
/// Every sound of the game, from "content/sound/catalogue.json". Moves, emotes and layouts name them by their value; those that
/// the code plays have a member here.
/// </summary>
public sealed class SoundIDs : QVStringEnum<SoundIDs>
{
#pragma warning disable CS8618, CS0649 // Filled from the catalogue; a member without an entry throws at the first use.
    public static readonly SoundIDs
        None,
        // Music
        MainTheme, Overtime, StoryModeTheme, BossFightMainTheme, BossFightBattleScene, SceneMusic, ExecutionJingle, BattleResultVictory,
        BattleResultDefeat,
        // The interface
        GeneralClick, CardTransition, Notify, SpendSoftCurrency, ConvertToGold, MessageIncoming, LootBoxReceived, RankSelection,
        EmotesAmbience, AchievementCompletedDropDown, QuestCompletedDropDown, ClanPositiveNotification, ClanNegativeNotification,
        HomeScreenGreatWeaponAnimation, HomeScreenLongswordAnimation, HomeScreenSwordAndShieldAnimation,
        // Character creation
        FemaleCharacterPreview, MaleCharacterPreview, FemaleCharacterSelect, MaleCharacterSelect, MaleLSCharacterSelect,
        MaleSASCharacterSelect, MaleGWCharacterSelect, FemaleLSCharacterSelect, FemaleSASCharacterSelect, FemaleGWCharacterSelect,
        CharacterSelectNextStep,
        // The fight
        Ambience, BossSwarmIntroduction, Footstep, GetHit, GetHitLightArmor, GetHitMediumArmor, GetHitHeavyArmor, GetHitKickArmor,
        OverGetHit, Parry, Curse, Healing, PositiveSup, NegativeSup;

    static SoundIDs()
    {
        var all = AuthoredFile.Read<CatalogueSection[]>(ContentFiles.PathOf("sound/catalogue.json"))
            .SelectMany(section => section.Sounds.Select(entry => (entry.Name, Sound: new SoundIDs(section, entry))))
            .ToDictionary(row => row.Name, row => row.Sound);
        foreach (var member in typeof(SoundIDs).GetFields(BindingFlags.Public | BindingFlags.Static))
            member.SetValue(null, all[member.Name]);
    }
#pragma warning restore

    SoundIDs(CatalogueSection section, CatalogueEntry entry) : base(entry.Value ?? entry.Name)
    {
        Path = section.Folder + entry.File;
        Category = section.Category;
        Type = entry.Type;
        Clips = entry.Clips ?? [entry.Clip];
        VolumeMultiplier = entry.Volume;
        Selection = Type == SoundIDsType.RandomSound ? MemberSelectionTypes.Random : entry.Selection;
        Wielders = section.Wielders;
        Replaces = entry.Replaces;
        Pitch = section.Pitch;
        Over = entry.Over ?? section.Over;
    }

    /// <summary>Its path in the assets; empty for <see cref="None"/>.</summary>
    public string Path { get; }
    public SoundCategories Category { get; }
    public SoundIDsType Type { get; }

    /// <summary>Recipes of which one is played, with placeholders like "{armour}" for a fighter's values; empty for silence.</summary>
    internal string[] Clips { get; }
    internal string Clip => Clips[0];
    internal MemberSelectionTypes Selection { get; }
    internal float VolumeMultiplier { get; }
    internal float Pitch { get; }

    /// <summary>A recipe that plays on top of it in a fight, such as the flame of a burning blade.</summary>
    internal string? Over { get; }

    /// <summary>The weapons ("lantern-ls"), or "boss", for which it replaces other sounds.</summary>
    public string[] Wielders { get; }

    /// <summary>The values of the replaced sounds; "idle" and "idleOpponent" are the ambient sounds of a weapon.</summary>
    public string[] Replaces { get; }
}

sealed record CatalogueSection
{
    [JsonPropertyName("category")] public SoundCategories Category { get; init; }
    [JsonPropertyName("folder")] public string Folder { get; init; } = "";
    [JsonPropertyName("wielders")] public string[] Wielders { get; init; } = [];
    [JsonPropertyName("pitch")] public float Pitch { get; init; } = 1;
    [JsonPropertyName("over")] public string? Over { get; init; }
    [JsonPropertyName("sounds")] public CatalogueEntry[] Sounds { get; init; } = [];
}

sealed record CatalogueEntry
{
    [JsonPropertyName("name")] public string Name { get; init; } = "";
    [JsonPropertyName("value")] public string? Value { get; init; }
    [JsonPropertyName("type")] public SoundIDsType Type { get; init; } = SoundIDsType.SimpleSound;
    [JsonPropertyName("file")] public string File { get; init; } = "";
    [JsonPropertyName("clip")] public string Clip { get; init; } = "";
    [JsonPropertyName("clips")] public string[]? Clips { get; init; }
    [JsonPropertyName("selection")] public MemberSelectionTypes Selection { get; init; }
    [JsonPropertyName("replaces")] public string[] Replaces { get; init; } = [];
    [JsonPropertyName("over")] public string? Over { get; init; }
    [JsonPropertyName("volume")] public float Volume { get; init; } = 1;
}
