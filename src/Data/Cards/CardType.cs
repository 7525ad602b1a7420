namespace Quenvar.Lirra.Data;

/// <summary>The three kinds of card.</summary>
public sealed class CardType : QVStringEnum<CardType>
{
    public static readonly CardType Attack = new("Attack");
    public static readonly CardType Defense = new("Defense");
    public static readonly CardType Support = new("Support");

    CardType(string value) : base(value) { }

    [Text] public string NameLocalizationKey => $"common/card-type-name/{Value.ToLowerInvariant()}";
    [Text] public string SmallNameLocalizationKey => $"{NameLocalizationKey}-small";

    /// <summary>The word that quests use for this kind.</summary>
    public string QuestObjective => $"card_type_{Value}";
}

/// <summary>How rare a card or an item is.</summary>
public sealed class Rarity : QVStringEnum<Rarity>, IComparable<Rarity>
{
    public static readonly Rarity Common = new("Common", 0, "#dceeef", "#ffffff");
    public static readonly Rarity Uncommon = new("Uncommon", 1, "#ee8b8b", "#4de474");
    public static readonly Rarity Rare = new("Rare", 2, "#9fc6ee", "#00aeef");
    public static readonly Rarity Legendary = new("Legendary", 3, "#eae297", "#ddbfff");

    Rarity(string value, int level, string color, string increaseColor) : base(value)
    {
        RarityLevel = level;
        RarityColorText = color;
        RarityIncreaseColorText = increaseColor;
    }

    public int RarityLevel { get; }
    public string RarityColorText { get; }

    /// <summary>The colour when the rarity stands for a stat that grows.</summary>
    public string RarityIncreaseColorText { get; }

    [Text] public string NameLocalizationKey => $"common/misc/rarity-{Value.ToLowerInvariant()}";
    [Text] public string SmallNameLocalizationKey => $"{NameLocalizationKey}-small";

    public string GetColorCode(bool isStatIncrease) => isStatIncrease ? RarityIncreaseColorText : RarityColorText;

    /// <summary>The one of four values that belongs to this rarity.</summary>
    public T Pick<T>(T common, T uncommon, T rare, T legendary) => RarityLevel switch
    {
        0 => common,
        1 => uncommon,
        2 => rare,
        _ => legendary,
    };

    public int CompareTo(Rarity? other) => other == null ? 1 : RarityLevel.CompareTo(other.RarityLevel);
}

/// <summary>The three weapon types.</summary>
public sealed class WeaponType : QVStringEnum<WeaponType>
{
    public static readonly WeaponType LongSword = new("Long Sword", AnimationWeaponSet.LS, "ls", "weapon_sword");
    public static readonly WeaponType SwordAndShield = new("Sword and Shield", AnimationWeaponSet.SAS, "ss", "weapon_swordShield");
    public static readonly WeaponType GreatWeapon = new("Great Weapon", AnimationWeaponSet.Axe, "gw", "weapon_great");

    WeaponType(string value, AnimationWeaponSet weaponSet, string shorten, string questObjective) : base(value)
    {
        WeaponSet = weaponSet;
        Shorten = shorten;
        QuestObjective = questObjective;
    }

    public AnimationWeaponSet WeaponSet { get; }

    /// <summary>The code by which cards name the weapon whose first deck they belong to.</summary>
    public string Shorten { get; }

    /// <summary>The word that quests use for this weapon.</summary>
    public string QuestObjective { get; }

    [Text] public string NameLocalizationKey => $"common/weapon-type-name/{Value.ToLowerInvariant().Replace(' ', '-')}";
    [Text] public string SmallNameLocalizationKey => $"{NameLocalizationKey}-small";

    public static WeaponType? FromShortenString(string code) => FromString(code, (weapon, text) => weapon.Shorten == text);
    public static WeaponType? FromQuestObjectiveString(string token) => FromString(token, (weapon, text) => weapon.QuestObjective == text);
}
