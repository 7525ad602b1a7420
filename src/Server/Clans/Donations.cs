namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>Kept with the player, so that changing clans resets no limit.</summary>
    [JsonPropertyName("donations")] public DonationCounters Donations { get; init; } = new();
}

/// <summary>When a player last asked for cards, and how many the player gave on the latest day and in the latest week.</summary>
sealed class DonationCounters
{
    [JsonPropertyName("request_time")] public DateTime RequestTime { get; set; }
    [JsonPropertyName("day")] public DateTime Day { get; set; }
    [JsonPropertyName("given_on_day")] public int GivenOnDay { get; set; }
    [JsonPropertyName("week")] public DateTime Week { get; set; }
    [JsonPropertyName("given_in_week")] public int GivenInWeek { get; set; }

    public int GetGivenOn(DateTime day) => day > Day ? 0 : GivenOnDay;
    public int GetGivenIn(DateTime week) => week > Week ? 0 : GivenInWeek;

    public void Count(int amount, DateTime day, DateTime week)
    {
        GivenOnDay = GetGivenOn(day) + amount;
        GivenInWeek = GetGivenIn(week) + amount;
        (Day, Week) = (day, week);
    }
}

/// <summary>Asking for cards, giving them and claiming them.</summary>
sealed class Donations : ServerFeature
{
    ClanRegistry Clans => Feature<ClanRegistry>();

    public void Request(Membership requester, string cardID)
    {
        var (player, _, member) = Clans.Refresh(requester);
        if (player.Data.Cards.Find(cardID)?.GetGameData(GameData) is not { } card || card.Rarity == Rarity.Legendary)
            throw new Refused(ErrorCode.BadRequest);
        if (!member.CanRequestCardDonation(Now))
            throw new Refused(ErrorCode.BadRequest, "refused/clan-request-too-soon");
        var amount = GetRequestAmount(player, card);
        if (amount <= 0)
            throw new Refused(ErrorCode.BadRequest);
        member.RequestCardTimeStamp = player.Donations.RequestTime = Now;
        member.DonationRequest = new() { GameDataCardID = cardID, CardRequestAmount = amount };
        Clans.Announce(requester, new DonationRequestEvent { CardID = cardID, Amount = amount });
    }

    public int GetRequestAmount(Account player, GameDataCard card) => player.Data.User.GetPVPRank(GameData) is { } rank
        ? card.Rarity.Pick(rank.CommonCardRequestLimit, rank.UncommonCardRequestLimit, rank.RareCardRequestLimit, 0) : 0;

    /// <summary>Returns the donor's card.</summary>
    /// <param name="time">When it is given: now, unless a resident gave it while the server was off.</param>
    public PlayerCard Donate(Membership donor, ClanMemberData requester, int amount, DateTime time)
    {
        var player = Clans.Refresh(donor).Account;
        var request = requester.DonationRequest;
        if (player.Data.Cards.Find(request.GameDataCardID) is not { } card || amount <= 0
            || amount > donor.Member.GetDonatableAmount(requester, card.Amount, time))
            throw new Refused(ErrorCode.BadRequest, "refused/clan-donation");
        card.Amount -= amount;
        player.Data.User.AddCurrency(CurrencyID.SoftCurrency,
            amount * GameData.GameConfig.GetDonationRewardAmount(card.GetGameData(GameData)!.Rarity));
        player.Donations.Count(amount, Today, ThisWeek);
        request.ReceivedCards[donor.ID] = request.GetReceivedCardAmount(donor.ID) + amount;
        Clans.Announce(Clans.Refresh(donor), new DonationReceivedEvent
        {
            RequesterID = requester.PlayerID, RequesterName = requester.PlayerName, ReceivedCards = new(request.ReceivedCards),
        }, time);
        if (!player.IsResident)
            Report(player, new CardsDonated(amount));
        return card;
    }

    public PlayerCard Claim(Membership requester)
    {
        if (!requester.Member.CanClaimCardRequest(Now))
            throw new Refused(ErrorCode.BadRequest, "refused/clan-nothing-to-claim");
        Clans.Announce(requester, new DonationClaimEvent());
        return HandOver(requester)!;
    }

    /// <summary>Ends a member's request and gives what has arrived, also beyond the collecting limit. Null without a request.</summary>
    public PlayerCard? HandOver(Membership requester)
    {
        var request = requester.Member.DonationRequest;
        requester.Member.DonationRequest = new();
        var card = requester.Account.Data.Cards.Find(request.GameDataCardID);
        card?.Amount += request.GetTotalCardReceivedAmount();
        return card;
    }
}

sealed class RequestCardDonationAction : MemberAction<RequestCardDonation, RequestCardDonationResponse>
{
    protected override RequestCardDonationResponse Answer(RequestCardDonation request, Membership actor)
    {
        Feature<Donations>().Request(actor, request.CardID);
        return new() { RequesterClanMemberData = actor.Member };
    }
}

sealed class SendCardDonationAction : MemberAction<SendCardDonation, SendCardDonationResponse>
{
    protected override SendCardDonationResponse Answer(SendCardDonation request, Membership actor)
    {
        var requester = actor.Clan.Find(request.RequesterID) ?? throw new Refused(ErrorCode.NotFound, "refused/clan-member-gone");
        var isFirstGift = requester.DonationRequest.GetReceivedCardAmount(actor.ID) == 0;
        var card = Feature<Donations>().Donate(actor, requester, request.Amount, Now);
        if (isFirstGift)
            Feature<ClanTalk>().Plan(actor.Clan, "thanks", actor.Member, speaker: requester);
        return new()
        {
            User = actor.Account.Data.User, DonatedCard = card, DonorClanMemberData = actor.Member, RequesterClanMemberData = requester,
        };
    }
}

sealed class ClaimDonationAction : MemberAction<ClaimDonation, ClaimDonationResponse>
{
    protected override ClaimDonationResponse Answer(ClaimDonation request, Membership actor) =>
        new() { ClaimedCard = Feature<Donations>().Claim(actor) };
}
