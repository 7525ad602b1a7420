namespace Quenvar.Lirra.Server;

/// <summary>Who offers a voucher, and for which quest.</summary>
/// <param name="TitleKey">The text key of the voucher's name.</param>
[ServerTable("sponsors")]
sealed record Sponsor(
    [property: JsonPropertyName("deal")] string Deal,
    [property: JsonPropertyName("quest_id")] string QuestID,
    [property: JsonPropertyName("title")] string TitleKey,
    [property: JsonPropertyName("texture_url")] string TextureURL);

sealed partial class Account
{
    /// <summary>The tokens of the coupons on offer, by their deals.</summary>
    [JsonPropertyName("offered_coupons")] public Dictionary<string, string> OfferedCoupons { get; init; } = [];

    /// <summary>The id of the player's <see cref="VoucherBook"/>; null before the first use.</summary>
    [JsonPropertyName("voucher_book")] public string? VoucherBookID { get; set; }
}

/// <summary>Offers coupons, and ends a sponsor quest whose time has run out.</summary>
sealed class SponsorQuests : ServerFeature
{
    public override void CatchUp(Account player) => player.Data.EndExpiredSponsorQuest(GameData.GameConfig, Now);

    public bool MayChoose(Account player) => player.Data.User.IsSocialLoggedIn() && !player.Data.User.IsSponsorQuestCoolingDown(Now)
        && !player.Data.Quests.Any(quest => quest.IsSponsorQuest || quest.IsCombatTutorialQuest(GameData));

    public SponsorCouponData Describe(Sponsor sponsor, string token, string language) => new()
    {
        Title = Server.Content.GetTexts(Server.Languages.Contains(language) ? language : GameData.DefaultLanguageCode)
            .Table[sponsor.TitleKey],
        Token = token, Deal = sponsor.Deal, TextureURL = sponsor.TextureURL,
    };

    public override IEnumerable<string> CheckContent() =>
        from sponsor in Table<Sponsor>()
        where !GameData.SponsorQuests.Any(quest => quest.ID == sponsor.QuestID)
            || !Server.Content.GetTexts(GameData.DefaultLanguageCode).Table.ContainsKey(sponsor.TitleKey)
        select $"{ServerTables.FileOf(typeof(Sponsor))}: {sponsor.Deal} names a quest or a text that does not exist";
}

sealed class GetSponsorQuestsAction : GameAction<GetSponsorQuestCoupons, GetSponsorQuestCouponsResponse>
{
    protected override GetSponsorQuestCouponsResponse Answer(GetSponsorQuestCoupons request, Account player)
    {
        var sponsors = Feature<SponsorQuests>();
        var offered = sponsors.MayChoose(player) ? Table<Sponsor>() : [];
        foreach (var sponsor in offered)
            player.OfferedCoupons.TryAdd(sponsor.Deal, AccountSecret.Make());
        return new()
        {
            User = player.Data.User,
            CouponsData = [.. offered.Select(sponsor => sponsors.Describe(sponsor, player.OfferedCoupons[sponsor.Deal], request.Language))],
        };
    }
}

sealed class SelectSponsorQuestAction : GameAction<SelectSponsorQuest, SelectSponsorQuestResponse>
{
    protected override SelectSponsorQuestResponse Answer(SelectSponsorQuest request, Account player)
    {
        var offered = player.OfferedCoupons;
        var sponsors = Feature<SponsorQuests>();
        foreach (var (deal, _) in offered.Where(coupon => request.RevokedCouponTokens?.Contains(coupon.Value) == true).ToArray())
            offered.Remove(deal);
        if (request.SelectedCouponToken is not { Length: > 0 } token)
            return new();
        if (Table<Sponsor>().FirstOrDefault(row => row.Deal == request.SelectedDeal) is not { } sponsor
            || offered.GetValueOrDefault(sponsor.Deal) != token || !sponsors.MayChoose(player))
            throw new Refused(ClaimSponsorQuest.InvalidCouponToken, "quest/sponsor-request-error-dialog/error-description");

        offered.Clear();
        var quest = Feature<QuestRules>().Give(player, GameData.GetSponsorQuestByID(sponsor.QuestID)!, order: 0);
        var end = Now.AddHours(GameData.GameConfig.SponsorQuestDuration);
        quest.CouponData = sponsors.Describe(sponsor, token, request.Language) with { ExpiredTime = end };
        return new() { SponsorQuest = quest };
    }
}

sealed class ClaimSponsorQuestAction : GameAction<ClaimSponsorQuest, ClaimSponsorQuestResponse>
{
    protected override ClaimSponsorQuestResponse Answer(ClaimSponsorQuest request, Account player)
    {
        if (player.Data.Quests.Find(request.QuestDbID) is not { CouponData: { } coupon } quest)
            throw new Refused(ClaimSponsorQuest.InvalidCouponToken, "quest/sponsor-reward-negative-razeze-dialog/error-description");
        if (!quest.IsCompleted(GameData))
            throw new Refused(ErrorCode.BadRequest, "quest/refused/unfinished");
        var row = quest.GetData(GameData)!;
        player.Data.EndSponsorQuest(quest, Now, GameData.GameConfig);
        Feature<QuestRules>().GiveXP(player, row);
        SendMail(player, new PlayerInboxItem
        {
            Tag = InboxTag.Event, Message = "quest/sponsor/mail", Rewards = [new(RewardType.LootBox, row.LootBoxID)],
        });
        var book = VoucherBook.Of(player, Documents);
        book.Vouchers.Add(new(coupon.Deal, Now));
        Report(player, new QuestClaimed(row.ID));
        return new()
        {
            User = player.Data.User, DeeplinkURL = VoucherBook.LinkOf(player), UnlockBackground = player.UnlockBackground(GameData),
        };
    }
}

sealed class GetCouponDeeplinkAction : GameAction<GetCouponDeeplinkRequest, GetCouponDeeplinkResponse>
{
    protected override GetCouponDeeplinkResponse Answer(GetCouponDeeplinkRequest request, Account player)
    {
        VoucherBook.Of(player, Documents);
        return new() { DeeplinkURL = VoucherBook.LinkOf(player) };
    }
}
