namespace Quenvar.Lirra.Server;

/// <summary>A clan's one challenge, the friendly match that follows from it, and its result in the chat.</summary>
sealed class Challenges : ServerFeature, IListener<MatchEnded>
{
    const int MaxRegionLength = 32;

    ClanRegistry Clans => Feature<ClanRegistry>();
    int LifetimeSeconds => GameData.GameConfigLive.FriendlyMatchExpiration;

    /// <summary>Null when there is none or it has lapsed.</summary>
    public Challenge? GetPending(StoredClan clan) => clan.Challenge?.End > Now ? clan.Challenge : null;

    public FriendlyMatchEvent? Describe(StoredClan clan) => GetPending(clan) is not { } challenge ? null : new()
    {
        OwnerID = challenge.OwnerID, OwnerName = clan.Find(challenge.OwnerID)!.PlayerName, Region = challenge.Region,
        RemainingTime = (int)Math.Round((challenge.End - Now).TotalSeconds),
    };

    public void Post(Membership challenger, string region)
    {
        if (GetPending(challenger.Clan) != null)
            throw new Refused(ErrorCode.BadRequest, "refused/clan-challenge-pending");
        if (region.Length > MaxRegionLength)
            throw new Refused(ErrorCode.BadRequest);
        MatchMaker.CheckPreset(challenger.Account, GameData);
        challenger.Clan.Challenge = new(challenger.ID, region, Now.AddSeconds(LifetimeSeconds));
        Clans.Announce(challenger, Describe(challenger.Clan)!);
    }

    /// <summary>False when the member has no pending challenge.</summary>
    public bool Cancel(Membership challenger)
    {
        if (GetPending(challenger.Clan)?.OwnerID != challenger.ID)
            return false;
        challenger.Clan.Challenge = null;
        Clans.Announce(challenger, new CancelFriendlySparringEvent());
        return true;
    }

    /// <summary>Cancels the challenge of a player who enters another match.</summary>
    public void Withdraw(Account player)
    {
        if (Clans.FindMembership(player) is { } challenger)
            Cancel(challenger);
    }

    /// <summary>False when there is no challenge of another member any more.</summary>
    public bool Accept(Membership opponent)
    {
        var clan = opponent.Clan;
        if (GetPending(clan) is not { } challenge || challenge.OwnerID == opponent.ID)
            return false;
        MatchMaker.CheckPreset(opponent.Account, GameData);
        var challenger = Clans.GetMembership(clan, challenge.OwnerID);
        if (!challenger.Account.IsResident
            && (Server.FindCaller(challenger.ID) == null || !MatchMaker.CanFight(challenger.Account, GameData)))
        {
            Cancel(challenger);
            return false;
        }
        clan.Challenge = null;
        // A resident can be in several matches at once; a person's earlier match will never end now.
        string[] people = [.. new[] { challenger, opponent }.Where(fighter => !fighter.Account.IsResident).Select(fighter => fighter.ID)];
        clan.FriendlyMatches.RemoveAll(fighters => fighters.Intersect(people).Any());
        clan.FriendlyMatches.Add([challenger.ID, opponent.ID]);
        Clans.Announce(opponent,
            new AcceptFriendlySparringEvent { ChallengerID = challenger.ID, ChallengerName = challenger.Member.PlayerName });
        Feature<MatchMaker>().Start(challenger.Account, opponent.Account, new(MatchKind.Friendly));
        return true;
    }

    /// <summary>The first of the two reports tells the result.</summary>
    public void On(Account player, MatchEnded deed)
    {
        if (deed.Kind != MatchKind.Friendly || !Enum.IsDefined(deed.State) || Clans.FindMembership(player) is not { Clan: var clan } fighter
            || clan.FriendlyMatches.Find(fighters => fighters.Contains(player.ID)) is not { } match)
            return;
        clan.FriendlyMatches.Remove(match);
        if (clan.Find(match.First(id => id != player.ID)) is not { } opponent)
            return;
        Clans.Announce(fighter, new FriendlySparringResultEvent
        {
            OpponentID = opponent.PlayerID, OpponentName = opponent.PlayerName, MatchResult = deed.State,
        });
        if (deed.State != BattleWinState.Draw)
            Feature<ClanTalk>().Plan(clan, deed.IsWin ? "spar_lose" : "spar_win", fighter.Member, speaker: opponent);
    }
}

sealed class SendFriendlySparringAction : MemberAction<SendFriendlySparringRequest, SendFriendlySparringRequestResponse>
{
    protected override SendFriendlySparringRequestResponse Answer(SendFriendlySparringRequest request, Membership actor)
    {
        Feature<Challenges>().Post(actor, request.Region);
        return new() { RequestRemainingTime = GameData.GameConfigLive.FriendlyMatchExpiration };
    }
}

sealed class CancelFriendlySparringAction : MemberAction<CancelFriendlySparringRequest, CancelFriendlySparringRequestResponse>
{
    protected override CancelFriendlySparringRequestResponse Answer(CancelFriendlySparringRequest request, Membership actor) =>
        new() { Cancelled = Feature<Challenges>().Cancel(actor) };
}

sealed class AcceptFriendlySparringAction : MemberAction<AcceptFriendlySparringRequest, AcceptFriendlySparringRequestResponse>
{
    protected override AcceptFriendlySparringRequestResponse Answer(AcceptFriendlySparringRequest request, Membership actor) =>
        new() { Accepted = Feature<Challenges>().Accept(actor) };
}
