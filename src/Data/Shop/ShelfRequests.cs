/*
 * Carries the shop's daily offers, weekly emotes and weekly skins from the server. Each shelf has
 * one request that fetches it and one that resets it; the reply to a reset derives from the reply
 * to a fetch, so code that reads a shelf can take either. Through ShelfModel a caller gets the ids
 * and the end without knowing which shelf it holds. The replies to resets also show the number of
 * resets and the hard currency, both taken from the User in the reply.
 */
namespace Quenvar.Lirra.Data;

/// <summary>A selection that the server has drawn for one player. The profile comes with it, for the count of resets.</summary>
public abstract class ShelfModel : PlayerResponse
{
    public abstract IEnumerable<string> GetItemIDs();

    /// <summary>When the server replaces the selection.</summary>
    /// <param name="received">The server's time when this reply arrived.</param>
    public abstract DateTime GetEnd(DateTime received);
}

/// <summary>
/// Ties the text in the JSON to a number, so "slot_2" can be used as 2. The constructor is private,
/// so a new slot has to be added here, with its text and number together.
/// </summary>
public sealed class SlotNumber : QVStringEnum<SlotNumber>
{
    public static readonly SlotNumber SlotNumber1 = new("slot_1", 1);
    public static readonly SlotNumber SlotNumber2 = new("slot_2", 2);
    public static readonly SlotNumber SlotNumber3 = new("slot_3", 3);

    SlotNumber(string value, int number) : base(value) => Number = number;

    public int Number { get; }
}

/// <summary>One of today's offers.</summary>
public abstract class BaseDailyOfferItemData
{
    [JsonPropertyName("item_id")] public string ItemId { get; set; } = "";
    [JsonPropertyName("bought")] public bool Bought { get; set; }
    /// <summary>
    /// Starts as the first slot, so an offer whose JSON names no slot counts as slot 1 and not as
    /// null.
    /// </summary>
    [JsonPropertyName("slot_no")] public SlotNumber SlotNumber { get; set; } = SlotNumber.SlotNumber1;
    [JsonPropertyName("soft_currency_price")] public long SoftCurrencyPrice { get; set; }
    [JsonPropertyName("hard_currency_price")] public long HardCurrencyPrice { get; set; }

    /// <summary>In hard currency when it has such a price.</summary>
    public Price GetCurrencyPairData()
    {
        // Positive puts hard currency first and drops prices that are not above zero. Prices of 50
        // hard and 1000 soft therefore cost 50 hard; 0 hard and 1000 soft cost 1000 soft.
        var prices = Price.Positive(HardCurrencyPrice, SoftCurrencyPrice);
        // The array is empty when neither price is above zero, and the check keeps its first
        // element from being read then.
        return Check.That(prices.Length > 0, "Incorrect price data") ? prices[0] : Price.Hard(0);
    }
}

public sealed class SkillShopCardItemData : BaseDailyOfferItemData;

public sealed class EquipmentShopItem : BaseDailyOfferItemData
{
    [JsonPropertyName("level")] public int Level { get; set; }
}

public sealed class GetDailyOfferShopRequest() : GameRequest<GetDailyOfferShopModel>("get_daily_offer_shop");

public class GetDailyOfferShopModel : ShelfModel
{
    [JsonPropertyName("equipment_shop_items")] public EquipmentShopItem[] EquipmentShopItems { get; init; } = [];
    [JsonPropertyName("cards")] public SkillShopCardItemData[] CardItems { get; init; } = [];

    /// <summary>In seconds.</summary>
    [JsonPropertyName("time_remaining")] public long TimeRemaining { get; init; }

    /// <summary>
    /// Cards come first, then equipment, whatever their slots, and offers already bought are
    /// included. The type argument is needed because the two arrays share only their base class.
    /// </summary>
    public override IEnumerable<string> GetItemIDs() => CardItems.Concat<BaseDailyOfferItemData>(EquipmentShopItems).Select(o => o.ItemId);
    /// <summary>
    /// The seconds count from the arrival of the reply, so pass that time and not the current one,
    /// or the end moves with each call. Received at 10:00 with 3600 seconds left, the shelf ends at
    /// 11:00.
    /// </summary>
    public override DateTime GetEnd(DateTime received) => received.AddSeconds(TimeRemaining);
}

public sealed class ResetDailyShopRequest() : GameRequest<ResetDailyShopModel>("reset_daily_shop");

/// <summary>
/// A reset brings a whole new selection in the same form as a fetch, so it can replace the old one
/// directly.
/// </summary>
public sealed class ResetDailyShopModel : GetDailyOfferShopModel
{
    /// <summary>
    /// Computed from the User and without a setter, so a JSON member of this name does not fill it.
    /// It is 0 when the reply has no User.
    /// </summary>
    [JsonPropertyName("daily_shop_offer_reset_attempt")] public int DailyOfferShopResetAttempt => User?.DailyOfferShopResetAttempt ?? 0;
    [JsonPropertyName("hard_currency")] public long HardCurrency => User?.HardCurrency ?? 0;
}

/// <summary>A selection that lasts until Monday.</summary>
public abstract class WeeklyShelfModel : ShelfModel
{
    [JsonPropertyName("valid_until")] public DateTime ValidUntil { get; init; }

    /// <summary>
    /// The server names a fixed moment here, so the time of arrival does not matter.
    /// </summary>
    public override DateTime GetEnd(DateTime received) => ValidUntil;
}

public sealed class GetEmoteShopRequest() : GameRequest<GetEmoteShopModel>("get_emote_shop");

public class GetEmoteShopModel : WeeklyShelfModel
{
    [JsonPropertyName("weekly_emotes")] public string[] EmoteShopItems { get; init; } = [];

    /// <summary>
    /// Gives the ids in the order in which the server sent them.
    /// </summary>
    public override IEnumerable<string> GetItemIDs() => EmoteShopItems;
}

public sealed class ResetEmoteShopRequest() : GameRequest<ResetEmoteShopModel>("reset_emote_shop");

public sealed class ResetEmoteShopModel : GetEmoteShopModel
{
    /// <summary>
    /// The profile calls this count EmoteShopOfferResetAttempt; without a User it reads as 0, the
    /// same as no resets.
    /// </summary>
    [JsonPropertyName("emote_shop_reset_attempt")] public int EmoteShopResetAttempt => User?.EmoteShopOfferResetAttempt ?? 0;
    [JsonPropertyName("hard_currency")] public long HardCurrency => User?.HardCurrency ?? 0;
}

public sealed class GetSkinShopRequest() : GameRequest<GetSkinShopResponse>("get_skin_shop");

public class GetSkinShopResponse : WeeklyShelfModel
{
    [JsonPropertyName("weekly_skin")] public string[] WeeklySkin { get; init; } = [];

    public override IEnumerable<string> GetItemIDs() => WeeklySkin;
}

public sealed class ResetSkinShopRequest() : GameRequest<ResetSkinShopModel>("reset_skin_shop");

public sealed class ResetSkinShopModel : GetSkinShopResponse
{
    [JsonPropertyName("skin_shop_reset_attempt")] public int SkinShopResetAttempt => User?.SkinShopResetAttempt ?? 0;
    /// <summary>
    /// The balance in the User of this reply; 0 can also mean that no User came with it.
    /// </summary>
    [JsonPropertyName("hard_currency")] public long HardCurrency => User?.HardCurrency ?? 0;
}
