namespace Quenvar.Lirra.Data;

/// <summary>Removes the declined applications to these clans, which the player has been shown.</summary>
public sealed class MarkDeclinedSeenRequest(string[] clanIDs) : GameRequest<NoData>("mark_decline_seen"), IPlayerChange
{
    [Parameter("clan_ids")] public string[] ClanIDs => clanIDs;

    public void Apply(PlayerData player)
    {
        foreach (var request in player.DeclinedClanJoinRequests.Where(request => clanIDs.Contains(request.ClanID)).ToArray())
            player.ClanJoinRequests.Remove(request);
    }
}
