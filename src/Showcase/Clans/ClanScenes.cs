using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Lets things happen in a made-up player's clan at once, instead of waiting for the residents.</summary>
sealed class ClanScenes : ServerRules
{
    readonly Membership player;

    public ClanScenes(LocalServer server, Account account)
    {
        Server = server;
        player = Clans.FindMembership(account)!;
    }

    ClanRegistry Clans => Feature<ClanRegistry>();
    StoredClan Clan => player.Clan;

    /// <summary>Residents without a clan apply, whatever rating the clan requires.</summary>
    public void Apply(int count)
    {
        var settings = Clan.Data;
        Clan.Data = settings with { Type = ClanType.Request, PvpRatingRequired = 0 };
        foreach (var resident in Feature<Residents>().All.Where(one => one.ClanID == "").OrderByDescending(one => one.UsualRating)
            .Take(count))
            Feature<Memberships>().JoinOrApply(Feature<Residents>().GetAccount(resident), Clan);
        Clan.Data = settings;
    }

    public void Challenge() => Feature<Challenges>().Post(Clans.GetMembership(Clan, Clan.Leader.PlayerID), region: "");

    public void Talk()
    {
        Feature<ClanLife>().CatchUp(Clan);
        Say("Sent one. Boss first, then we spar?", GameData.ChatBubbles[0].ID);
        Feature<ClanTalk>().Say(Clan, "spar_ask", Clan.Leader);
        Say("Last try for me. Wish me luck.", GameData.ChatBubbles[^1].ID);

        void Say(string text, string bubble) => Clans.Announce(player, new SayEvent { UserMessage = text, ChatBubbleID = bubble });
    }

    /// <summary>The player asked for a common card some hours ago, and the residents have filled the request.</summary>
    public void FillRequest()
    {
        var card = player.Account.Data.Cards.First(card => card.GetGameData(GameData)!.Rarity == Rarity.Common);
        Feature<Donations>().Request(player, card.GameDataID);
        player.Member.RequestCardTimeStamp = player.Account.Donations.RequestTime = Now.AddHours(-3);
        Feature<ClanLife>().CatchUp(Clan);
    }
}
