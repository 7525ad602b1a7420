namespace Quenvar.Lirra.Server;

/// <summary>The player has a new name.</summary>
sealed record PlayerRenamed : Deed;

/// <summary>Finds clans, keeps their member records up to date, and tells their rooms what happens.</summary>
sealed class ClanRegistry : ServerFeature, IListener<RatingChanged>, IListener<PlayerRenamed>, IListener<PlayerSignedIn>
{
    /// <summary>How old the copies of other members' accounts may be. Reading fifty accounts takes several milliseconds.</summary>
    static readonly TimeSpan copyLifetime = TimeSpan.FromSeconds(30);

    /// <summary>When all member records of each clan were last renewed.</summary>
    readonly Dictionary<string, DateTime> refreshTimes = [];

    public StoredClan Get(string clanID) =>
        Documents.Find<StoredClan>(clanID) ?? throw new Refused(ErrorCode.NotFound, "refused/clan-gone");

    /// <summary>Null for a player without a clan.</summary>
    public Membership? FindMembership(Account player) =>
        player.Data.User.ClanID is { Length: > 0 } clanID && Documents.Find<StoredClan>(clanID) is { } clan
            && clan.Find(player.ID) is { } member
            ? new(player, clan, member) : null;

    public Membership GetMembership(StoredClan clan, string playerID) =>
        clan.Find(playerID) is { } member && Documents.Find<Account>(playerID) is { } player
            ? new(player, clan, member) : throw new Refused(ErrorCode.NotFound, "refused/clan-member-gone");

    /// <summary>A player's clan as a row of a list, without reading the clan; null without one.</summary>
    public ClanSearchResultData? FindRow(Account player) => Documents.Query(StoredClan.ByStrength).Find(player.Data.User.ClanID)?.Row;

    /// <summary>Stamps a record, keeps it in the history, and sends it to the clan's room once the transaction is stored.</summary>
    /// <param name="time">For what residents did while nobody was there; now by default.</param>
    public void Announce(StoredClan clan, string ownerID, string ownerName, ChatEvent record, DateTime? time = null)
    {
        record.OwnerID = ownerID;
        record.OwnerName = ownerName;
        record.MessageID = Guid.NewGuid().ToString("N");
        record.Timestamp = (long)((time ?? Now) - DateTime.UnixEpoch).TotalMilliseconds;
        clan.Keep(record);
        Feature<ChatRooms>().Send(clan.ID, record);
    }

    public void Announce(StoredClan clan, ClanMemberData owner, ChatEvent record, DateTime? time = null) =>
        Announce(clan, owner.PlayerID, owner.PlayerName, record, time);

    public void Announce(Membership owner, ChatEvent record, DateTime? time = null) => Announce(owner.Clan, owner.Member, record, time);

    /// <summary>Renews the member records from the accounts, unless that was done today and just now.</summary>
    public StoredClan Refresh(StoredClan clan)
    {
        var last = refreshTimes.GetValueOrDefault(clan.ID);
        if (last.Date != Today || Now - last > copyLifetime)
        {
            refreshTimes[clan.ID] = Now;
            foreach (var member in clan.Members.ToArray())
                if (Documents.Find<Account>(member.PlayerID) is { } player)
                    Copy(player, member);
                // A resident gets a new account on the next day.
                else if (!Documents.IsUnreadable<Account>(member.PlayerID) && Feature<Residents>().Find(member.PlayerID) == null)
                    clan.Members.Remove(member);
            // A damaged store may have lost the leader.
            ClanRules.FindHeir(clan.Members, leaverID: "")?.Role = Role.Leader;
            UpdateStrength(clan);
        }
        Feature<Tournaments>().CopyScores(clan);
        Feature<ClanLife>().UpdatePresence(clan);
        return clan;
    }

    /// <summary>Renews one member's record from the account.</summary>
    public Membership Refresh(Membership membership)
    {
        Copy(membership.Account, membership.Member);
        UpdateStrength(membership.Clan);
        return membership;
    }

    public void UpdateStrength(StoredClan clan) => clan.Strength = ClanRules.GetStrength(clan.Members, GameData);

    void Copy(Account player, ClanMemberData member)
    {
        var user = player.Data.User;
        var donations = player.Donations;
        member.PlayerName = user.Name;
        member.PlayerLevel = user.Level;
        member.PvpRating = user.PVPRating;
        member.Look = PortraitData.Of(MatchMaker.Describe(player), GameData);
        member.RequestCardTimeStamp = donations.RequestTime;
        member.RemainingDailyDonation = Math.Max(0, (user.GetPVPRank(GameData)?.DailyCardDonationLimit ?? 0) - donations.GetGivenOn(Today));
        member.DonationSentPerWeek = donations.GetGivenIn(ThisWeek);
        // Residents also give to each other while nobody is there to see it.
        if (player.IsResident && Feature<Residents>().Find(player.ID) is { } resident)
            member.DonationSentPerWeek += resident.Donates * Math.Max(0, (Today - new[] { ThisWeek, member.JoinTimestamp }.Max()).Days);
    }

    /// <summary>Residents' ratings change all at once at midnight, which is no news.</summary>
    public void On(Account player, RatingChanged deed)
    {
        if (!player.IsResident && FindMembership(player) is { } membership)
            Announce(Refresh(membership), new UpdatePVPRatingEvent { UpdatedPVPRating = player.Data.User.PVPRating });
    }

    /// <summary>A damaged store may have lost the clan, and nobody can join another one as long as he names it.</summary>
    public void On(Account player, PlayerSignedIn deed)
    {
        if (Server.Recovery != null && FindMembership(player) == null)
            player.Data.User.ClanID = "";
    }

    public void On(Account player, PlayerRenamed deed)
    {
        if (FindMembership(player) is { } membership)
            Announce(Refresh(membership), new ChangedNameEvent { NewName = player.Data.User.Name });
    }
}
