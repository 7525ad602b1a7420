namespace Quenvar.Lirra.Server;

/// <summary>How residents ask for cards and give them. They find whatever copies they need, but keep all other limits.</summary>
sealed class ClanTrade : ResidentBehavior
{
    const int MinRequests = 2, MaxRequests = 3;

    /// <summary>A person's request fills in this many steps.</summary>
    const int Steps = 8;
    const double ShareOfOwnedCards = 0.85;

    static readonly TimeSpan fillTime = TimeSpan.FromMinutes(9);

    Donations Donations => Feature<Donations>();

    public void Update(StoredClan clan)
    {
        CatchUp(clan);
        foreach (var person in GetPeople(clan).Where(member => member.CanReceiveCards(Now)))
            if (IsDue(clan, $"fill/{person.PlayerID}", 20, 55))
                Give(clan, person, (person.DonationRequest.CardRequestAmount + Steps - 1) / Steps, Now);
        var asking = GetResidents(clan).Where(member => member.CanReceiveCards(Now)).ToArray();
        if (IsDue(clan, "give", 120, 300) && Draw(asking) is { } requester)
            Give(clan, requester, 1, Now);
        if (asking.Length < MaxRequests && IsDue(clan, "ask", 60, 600))
            Ask(clan);
    }

    /// <summary>Fills people's old requests, also those made just before the server stopped, and keeps some residents asking.</summary>
    public void CatchUp(StoredClan clan)
    {
        foreach (var person in GetPeople(clan).Where(member => Now - member.RequestCardTimeStamp >= fillTime))
        {
            var time = person.Online && person.CanReceiveCards(Now) ? Now : person.RequestCardTimeStamp + fillTime;
            while (Give(clan, person, (person.DonationRequest.CardRequestAmount + 2) / 3, time))
                continue;
        }
        var residents = GetResidents(clan);
        foreach (var member in residents.Where(member => member.CanClaimCardRequest(Now)))
            Donations.Claim(Clans.GetMembership(clan, member.PlayerID));
        for (var open = residents.Count(member => member.CanReceiveCards(Now)); open < MinRequests && Ask(clan);)
            open++;
    }

    /// <summary>False when no resident can give anything.</summary>
    bool Give(StoredClan clan, ClanMemberData requester, int wanted, DateTime time)
    {
        var able = GetResidents(clan).Where(member => member.GetDonatableAmount(requester, wanted, time) > 0).ToArray();
        var awake = able.Where(member => member.Online).ToArray();
        if (Draw(awake.Length > 0 ? awake : able, member => FindResident(member)!.Donates) is not { } chosen)
            return false;
        var donor = Clans.Refresh(Clans.GetMembership(clan, chosen.PlayerID));
        var request = requester.DonationRequest;
        var amount = chosen.GetDonatableAmount(requester, wanted, time);
        if (amount <= 0)
            return true;
        var isFirstGift = request.ReceivedCards.Count == 0;
        var card = FindCard(donor.Account, request.GameDataCardID, amount);
        Donations.Donate(donor, requester, amount, time);
        if (isFirstGift && !requester.IsResident)
            Feature<ClanTalk>().Say(clan, "gave_card", chosen, keys: NameOf(card), time: time);
        return true;
    }

    /// <summary>Lets one resident ask, mostly for a card of which a person has copies. False when none may ask now.</summary>
    bool Ask(StoredClan clan)
    {
        if (Draw(GetResidents(clan).Where(member => member.CanRequestCardDonation(Now)), member => member.Online ? 1 : 0) is not { } member)
            return false;
        var requester = Clans.GetMembership(clan, member.PlayerID);
        var person = Draw(GetPeople(clan)) is { } one && Chance.NextDouble() < ShareOfOwnedCards
            ? Documents.Find<Account>(one.PlayerID) : null;
        if ((Draw(GetAskable(person), card => card.Amount) ?? Draw(GetAskable(requester.Account))) is not { } wanted)
            return false;
        var card = FindCard(requester.Account, wanted.GameDataID, 0);
        Donations.Request(requester, card.GameDataID);
        if (member.Online)
            Feature<ClanTalk>().Say(clan, "ask_card", member, new() { ["level"] = $"{card.Level + 1}" }, NameOf(card));
        return true;

        IEnumerable<PlayerCard> GetAskable(Account? owner) => owner?.Data.Cards.Where(card =>
            card.GetGameData(GameData) is { } data && Donations.GetRequestAmount(requester.Account, data) > 0
            && !clan.Members.Exists(other => other.DonationRequest.GameDataCardID == card.GameDataID)) ?? [];
    }

    static PlayerCard FindCard(Account resident, string cardID, int copies)
    {
        var card = resident.Data.Cards.Find(cardID) ?? new(cardID, 1) { PlayerID = resident.ID };
        card.Amount = Math.Max(card.Amount, copies);
        resident.Data.Cards.Put(card);
        return card;
    }

    Dictionary<string, string> NameOf(PlayerCard card) => new() { ["card"] = card.GetGameData(GameData)!.LocalizationName };
}
