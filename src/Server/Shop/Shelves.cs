namespace Quenvar.Lirra.Server;

sealed record DailyShelf(
    [property: JsonPropertyName("end")] DateTime End,
    [property: JsonPropertyName("cards")] SkillShopCardItemData[] Cards,
    [property: JsonPropertyName("equipment")] EquipmentShopItem[] Equipment);

sealed record WeeklyShelf([property: JsonPropertyName("end")] DateTime End, [property: JsonPropertyName("ids")] string[] IDs);

sealed partial class Account
{
    [JsonPropertyName("daily_shelf")] public DailyShelf? DailyShelf { get; set; }
    [JsonPropertyName("skin_shelf")] public WeeklyShelf? SkinShelf { get; set; }
    [JsonPropertyName("emote_shelf")] public WeeklyShelf? EmoteShelf { get; set; }

    public void Pay(Price price) => Pay(price.Currency, price.Amount);

    /// <summary>Takes the price of one reset of a shelf and returns the new count, or refuses beyond the limit.</summary>
    public int PayReset(int used, int limit, long price)
    {
        if (used >= limit)
            throw new Refused(ErrorCode.BadRequest, "refused/no-refresh-left");
        Pay(CurrencyID.HardCurrency, price);
        return used + 1;
    }
}

/// <summary>Draws a player's three shelves when they are first needed, and keeps them until their end.</summary>
sealed class Shelves : ServerFeature
{
    const int SkinSetCount = 3, EmoteCount = 4;
    const long SoftPerHardCurrency = 80;

    public override void BeginDay(Account player)
    {
        var user = player.Data.User;
        user.DailyOfferShopResetAttempt = user.SkinShopResetAttempt = user.EmoteShopOfferResetAttempt = 0;
    }

    public DailyShelf GetDaily(Account player) => player.DailyShelf?.End > Now ? player.DailyShelf : DrawDaily(player);
    public WeeklyShelf GetSkins(Account player) => player.SkinShelf?.End > Now ? player.SkinShelf : DrawSkins(player);
    public WeeklyShelf GetEmotes(Account player) => player.EmoteShelf?.End > Now ? player.EmoteShelf : DrawEmotes(player);

    public DailyShelf DrawDaily(Account player)
    {
        var rank = player.Data.User.GetPVPRank(GameData)?.Rank ?? 1;
        var cards = GameData.Cards.Where(card => card.UnlockRank <= rank)
            .Select(card => new Ware(card.ID, card.Rarity, (long)card.NPCRandomAmount * card.PriceSoftCurrency));
        var pieces = GameData.Equipments.Where(piece => piece.UnlockRank <= rank)
            .Select(piece => new Ware(piece.ID, piece.Rarity, piece.PriceSoftCurrency));
        var shelf = new DailyShelf(Tomorrow, DrawSlots(cards, player.DailyShelf?.Cards), DrawSlots(pieces, player.DailyShelf?.Equipment));
        foreach (var offer in shelf.Equipment)
            offer.Level = GameData.GetStartingLevel(GameData.GetGameDataEquipmentById(offer.ItemId)!);
        return player.DailyShelf = shelf;
    }

    /// <summary>The last slot holds the best rarity and costs hard currency. What was on the shelf before comes last.</summary>
    T[] DrawSlots<T>(IEnumerable<Ware> wares, T[]? before) where T : BaseDailyOfferItemData, new()
    {
        Ware[] pool = [.. wares.Where(ware => ware.Price > 0).OrderBy(ware => before?.Any(offer => offer.ItemId == ware.ID) == true)
            .ThenBy(_ => Chance.Next())];
        if (pool.MaxBy(ware => ware.Rarity.RarityLevel) is not { } best)
            return [];
        return
        [
            .. pool.Where(ware => ware != best).Zip([SlotNumber.SlotNumber1, SlotNumber.SlotNumber2],
                (ware, slot) => new T { ItemId = ware.ID, SlotNumber = slot, SoftCurrencyPrice = ware.Price }),
            new T
            {
                ItemId = best.ID, SlotNumber = SlotNumber.SlotNumber3,
                HardCurrencyPrice = (best.Price + SoftPerHardCurrency - 1) / SoftPerHardCurrency,
            },
        ];
    }

    public WeeklyShelf DrawSkins(Account player) =>
        player.SkinShelf = DrawWeekly(WeeklyWares.GetSkinSets(GameData, player.Data), SkinSetCount, player.SkinShelf);

    public WeeklyShelf DrawEmotes(Account player) =>
        player.EmoteShelf = DrawWeekly(WeeklyWares.GetEmotes(GameData, player.Data), EmoteCount, player.EmoteShelf);

    /// <summary>What the player lacks comes first. A reset that could bring nothing of that is refused.</summary>
    WeeklyShelf DrawWeekly(IEnumerable<(string ID, bool IsOwned)> wares, int count, WeeklyShelf? before)
    {
        var old = before?.IDs ?? [];
        if (before?.End > Now && !wares.HasNewFor(old))
            throw new Refused(ErrorCode.BadRequest, "refused/nothing-new");
        return new(NextWeek, [.. wares.OrderBy(ware => ware.IsOwned).ThenBy(ware => old.Contains(ware.ID)).ThenBy(_ => Chance.Next())
            .Take(count).Select(ware => ware.ID)]);
    }

    /// <param name="Price">In soft currency.</param>
    sealed record Ware(string ID, Rarity Rarity, long Price);
}
