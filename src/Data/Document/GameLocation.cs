/*
 * Forms a closed set of places, each an object around one text that the constructor hands to
 * QVStringEnum. The base type's Value and FromString, which TextForms uses for packed texts, lead
 * from a member to its text and back. The text identifies a place outside the code, so renaming a
 * field is harmless there, while changing its text breaks data that holds the old one.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The places of the game that buttons and messages lead to.</summary>
public sealed class GameLocation : QVStringEnum<GameLocation>
{
    /// <summary>
    /// A real member with the text "none", not null, so a null check does not catch it.
    /// </summary>
    public static readonly GameLocation None = new("none");
    public static readonly GameLocation MainMenu = new("main_menu");
    /// <summary>
    /// The text does not follow the field name: "shop_special" leads here, while "offer" belongs to
    /// Offer.
    /// </summary>
    public static readonly GameLocation ShopOffer = new("shop_special");
    public static readonly GameLocation ShopCurrency = new("shop_currency");
    public static readonly GameLocation ShopSoftCurrency = new("shop_soft_currency");
    public static readonly GameLocation ShopHardCurrency = new("shop_hard_currency");
    public static readonly GameLocation ShopEquipment = new("shop_equipment");
    public static readonly GameLocation ShopCard = new("shop_card");
    public static readonly GameLocation ShopSkin = new("shop_skin");
    public static readonly GameLocation ShopEmote = new("shop_emote");
    public static readonly GameLocation TournamentOverview = new("tournament");
    public static readonly GameLocation Inbox = new("inbox");
    public static readonly GameLocation ClanInfo = new("clan_info");
    public static readonly GameLocation News = new("news");
    public static readonly GameLocation Lootbox = new("loot_box");
    public static readonly GameLocation ReceiveDailyLootbox = new("receive_daily_loot_box");
    public static readonly GameLocation Quest = new("quest");
    public static readonly GameLocation CardDonation = new("card_donation");
    public static readonly GameLocation Offer = new("offer");
    /// <summary>
    /// Differs from TournamentOverview's "tournament" only in the capital letter, so a comparison
    /// that ignores case would merge the two places.
    /// </summary>
    public static readonly GameLocation Tournament = new("Tournament");
    public static readonly GameLocation Inventory = new("inventory");
    public static readonly GameLocation CardInventory = new("inventory_card");
    public static readonly GameLocation EquipmentInventory = new("inventory_equipment");
    public static readonly GameLocation CampaignSelect = new("campaign_select");
    public static readonly GameLocation MatchHistory = new("match_history");
    public static readonly GameLocation BossFight = new("boss_fight");
    public static readonly GameLocation SeasonPass = new("season_pass");
    public static readonly GameLocation ShopFacial = new("shop_facial");
    public static readonly GameLocation PlayerProfile = new("player_profile");
    public static readonly GameLocation PurchaseEnergy = new("purchase_energy");
    public static readonly GameLocation OverchargeCurrency = new("overcharge_currency");

    /// <summary>
    /// Private, so a new place has to be added as a field of this class.
    /// </summary>
    GameLocation(string value) : base(value) { }
}
