/*
 * Defines the kinds of reward and the currencies as closed sets of instances, each named by a
 * string. The private constructors run only for the static fields, so other code picks a member or
 * looks one up and cannot add any. GrantedItemsConverter turns a key of a reply into a member with
 * FromString and reads the items as its ObjectType. RewardData.Of goes from a currency to the
 * member that carries it.
 */
namespace Quenvar.Lirra.Data;

/// <summary>How a reward is shown.</summary>
public enum RewardCategory { Card, Equipment, Cosmetic, LootBox, Currency, EXP }

/// <summary>The kinds of reward.</summary>
public sealed class RewardType : QVStringEnum<RewardType>
{
    /// <summary>
    /// The converter casts what it reads to IRewardable, so an ObjectType has to implement that
    /// interface.
    /// </summary>
    public static readonly RewardType LootBox = new("loot_box", "common/item-name/loot-box", RewardCategory.LootBox, typeof(PlayerLootBox));
    /// <summary>
    /// The id of such a reward may name a skin set; GameData.Resolve then returns one reward of
    /// amount 1 for each skin in it.
    /// </summary>
    public static readonly RewardType Skin =
        new("skin", "common/cosmetic-item-name/skin", RewardCategory.Cosmetic, typeof(PlayerEquipmentSkin));
    public static readonly RewardType FullBodySkinSet =
        new("full_body_skin_set", "common/cosmetic-item-name/full-body-skin", RewardCategory.Cosmetic, typeof(PlayerFullBodySkinSet));
    public static readonly RewardType IntroBanner =
        new("intro_banner", "common/cosmetic-item-name/intro-banner", RewardCategory.Cosmetic, typeof(PlayerIntroBanner));
    public static readonly RewardType ChatBubble =
        new("chat_bubble", "common/cosmetic-item-name/chat-bubble", RewardCategory.Cosmetic, typeof(PlayerChatBubble));
    public static readonly RewardType BackgroundImage =
        new("bg_image", "common/cosmetic-item-name/background", RewardCategory.Cosmetic, typeof(PlayerBackground));
    public static readonly RewardType Emote = new("emote", "common/cosmetic-item-name/emote", RewardCategory.Cosmetic, typeof(PlayerEmote));
    public static readonly RewardType Emoticon =
        new("emoticon", "common/cosmetic-item-name/emoticon", RewardCategory.Cosmetic, typeof(PlayerEmoticon));
    public static readonly RewardType Equipment =
        new("equipment", "common/misc/equipment", RewardCategory.Equipment, typeof(PlayerEquipment));
    public static readonly RewardType Card = new("card", "common/misc/card", RewardCategory.Card, typeof(PlayerCard));
    /// <summary>
    /// RewardData.Of takes the first member with a matching Currency, so a currency needs one here,
    /// or First throws.
    /// </summary>
    public static readonly RewardType HardCurrency =
        new("hard_currency", "common/misc/hard-currency", RewardCategory.Currency, currency: CurrencyID.HardCurrency);
    public static readonly RewardType SoftCurrency =
        new("soft_currency", "common/misc/soft-currency", RewardCategory.Currency, currency: CurrencyID.SoftCurrency);
    public static readonly RewardType OverchargeCurrency =
        new("overcharge_currency", "common/misc/overcharge-currency", RewardCategory.Currency, currency: CurrencyID.OverchargeCurrency);
    public static readonly RewardType CampaignEnergy =
        new("campaign_energy", "common/misc/campaign-energy", RewardCategory.Currency, currency: CurrencyID.CampaignEnergy);
    /// <summary>
    /// Neither this nor PlayerXp has an ObjectType or a Currency, so as granted items they would be
    /// reported and left out.
    /// </summary>
    public static readonly RewardType XpBoost = new("xp_boost", "common/misc/season-xp-boost", RewardCategory.EXP);
    public static readonly RewardType PlayerXp = new("player_xp", "common/misc/player-xp", RewardCategory.EXP);

    RewardType(string value, string nameLocalizationKey, RewardCategory category, Type? objectType = null, CurrencyID? currency = null)
        : base(value)
    {
        Currency = currency;
        ObjectType = objectType;
        NameLocalizationKey = nameLocalizationKey;
        Category = category;
    }

    [Text] public string NameLocalizationKey { get; }
    /// <summary>
    /// Derived from the full key: common/misc/card gives common/misc/card-small, so a changed key
    /// moves both texts.
    /// </summary>
    [Text] public string SmallNameLocalizationKey => $"{NameLocalizationKey}-small";
    public RewardCategory Category { get; }

    public CurrencyID? Currency { get; }

    /// <summary>The record with which a player owns it; amounts have none.</summary>
    public Type? ObjectType { get; }
}

/// <summary>The four currencies.</summary>
public sealed class CurrencyID : QVStringEnum<CurrencyID>
{
    public static readonly CurrencyID SoftCurrency = new("sc-01");
    public static readonly CurrencyID HardCurrency = new("hc-01");
    public static readonly CurrencyID OverchargeCurrency = new("oc-01");
    /// <summary>
    /// RewardResponseData.AddCurrency counts whatever is not one of the other three as campaign
    /// energy, so a new currency needs its own branch there.
    /// </summary>
    public static readonly CurrencyID CampaignEnergy = new("ce-01");

    CurrencyID(string value) : base(value) { }
}
