namespace Quenvar.Lirra.Data;

/// <summary>The non-player characters of the game.</summary>
public sealed class NPC : QVStringEnum<NPC>
{
    public static readonly NPC Blacksmith = new("blacksmith", "NPCBlackSmith");
    public static readonly NPC WeaponMaster = new("weapon_master", "NPCWeaponMaster");
    public static readonly NPC Commander = new("commander", "NPCCommander");
    public static readonly NPC Tournament = new("tournament", "NPCTournament");
    public static readonly NPC Mercenary = new("mercenary", "NpcMercenary");
    public static readonly NPC All = new("all", "", hasTitle: false);
    public static readonly NPC Nightglove = new("nightglove", "NpcGenericFemale01");
    public static readonly NPC Tollkeeper = new("tollkeeper", "NpcGenericMale02");
    public static readonly NPC Advocate = new("advocate", "NpcGenericFemale01");
    public static readonly NPC Unbeaten = new("unbeaten", "NpcGenericMale02");
    public static readonly NPC Villager = new("villager", "NpcGenericMale01", hasTitle: false);
    public static readonly NPC Gatekeeper = new("gatekeeper", "NpcGenericMale01", hasTitle: false);
    public static readonly NPC Bridgewoman = new("bridgewoman", "NpcGenericFemale01", hasTitle: false);
    public static readonly NPC Innkeeper = new("innkeeper", "NpcGenericMale01", hasTitle: false);
    public static readonly NPC Collier = new("collier", "NpcGenericMale01", hasTitle: false);
    public static readonly NPC Patrolman = new("patrolman", "NpcGenericMale02", hasTitle: false);
    public static readonly NPC Arbiter = new("arbiter", "NpcGenericMale02", hasTitle: false);
    public static readonly NPC ClanLeader = new("clan_leader", "NpcGenericMale02", hasTitle: false);
    public static readonly NPC Soldier = new("soldier", "NpcGenericMale02", hasTitle: false);
    public static readonly NPC General = new("general", "NpcGenericMale02", hasTitle: false);
    public static readonly NPC Hero = new("hero", "NpcGenericFemale01", hasTitle: false);
    public static readonly NPC Shepherdess = new("shepherdess", "NpcGenericFemale01", hasTitle: false);
    public static readonly NPC Oldteacher = new("oldteacher", "NpcGenericMale02", hasTitle: false);

    readonly string portrait;
    readonly bool hasTitle;

    NPC(string value, string portrait, bool hasTitle = true) : base(value)
    {
        this.portrait = portrait;
        this.hasTitle = hasTitle;
    }

    public string NameLocalizationKey => $"{Key}/name";

    /// <summary>Empty for people without a title.</summary>
    public string TitleLocalizationKey => hasTitle ? $"{Key}/title" : "";
    public string SpritePath => portrait == "" ? "" : $"AssetBundles/UI/Common/NPC/{portrait}";

    string Key => $"npc/{Value.Replace('_', '-')}";
}

/// <summary>How hard a chapter of the campaign is for the player who looks at it.</summary>
public sealed class Difficulty : QVStringEnum<Difficulty>
{
    public static readonly Difficulty Easy = new("easy", "#75BABF");
    public static readonly Difficulty Normal = new("normal", "#CCCCCC");
    public static readonly Difficulty Hard = new("hard", "#D47F7A");

    Difficulty(string value, string colorCode) : base(value) => ColorCode = colorCode;

    public string ColorCode { get; }
    public string NameLocalizationKey => $"common/misc/{Value}";

    /// <summary>Powers that differ by less than the range count as an even fight.</summary>
    public static Difficulty Of(long playerPower, long targetPower, int range) =>
        Math.Abs(playerPower - targetPower) <= range ? Normal : playerPower < targetPower ? Hard : Easy;
}
