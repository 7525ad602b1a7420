namespace Quenvar.Lirra.Data;

/// <summary>The non-player characters of the game.</summary>
public sealed class NPC : QVStringEnum<NPC>
{
    public static readonly NPC Blacksmith = new("blacksmith");
    public static readonly NPC WeaponMaster = new("weapon_master");
    public static readonly NPC Commander = new("commander");
    public static readonly NPC Tournament = new("tournament");
    public static readonly NPC Mercenary = new("mercenary");
    public static readonly NPC All = new("all", hasTitle: false);
    public static readonly NPC Nightglove = new("nightglove");
    public static readonly NPC Tollkeeper = new("tollkeeper");
    public static readonly NPC Advocate = new("advocate");
    public static readonly NPC Unbeaten = new("unbeaten");
    public static readonly NPC Villager = new("villager", hasTitle: false);
    public static readonly NPC Wick = new("wick", hasTitle: false);
    public static readonly NPC Gatekeeper = new("gatekeeper", hasTitle: false);
    public static readonly NPC Bridgewoman = new("bridgewoman", hasTitle: false);
    public static readonly NPC Innkeeper = new("innkeeper", hasTitle: false);
    public static readonly NPC Collier = new("collier", hasTitle: false);
    public static readonly NPC Patrolman = new("patrolman", hasTitle: false);
    public static readonly NPC Arbiter = new("arbiter", hasTitle: false);
    public static readonly NPC ClanLeader = new("clan_leader", hasTitle: false);
    public static readonly NPC Soldier = new("soldier", hasTitle: false);
    public static readonly NPC General = new("general", hasTitle: false);
    public static readonly NPC Hero = new("hero", hasTitle: false);
    public static readonly NPC Shepherdess = new("shepherdess", hasTitle: false);
    public static readonly NPC Oldteacher = new("oldteacher", hasTitle: false);

    readonly bool hasTitle;

    NPC(string value, bool hasTitle = true) : base(value) => this.hasTitle = hasTitle;

    [Text] public string NameLocalizationKey => $"{Key}/name";

    /// <summary>Empty for people without a title.</summary>
    [Text] public string TitleLocalizationKey => hasTitle ? $"{Key}/title" : "";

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
    [Text] public string NameLocalizationKey => $"common/misc/{Value}";

    /// <summary>Powers that differ by less than the range count as an even fight.</summary>
    public static Difficulty Of(long playerPower, long targetPower, int range) =>
        Math.Abs(playerPower - targetPower) <= range ? Normal : playerPower < targetPower ? Hard : Easy;
}
