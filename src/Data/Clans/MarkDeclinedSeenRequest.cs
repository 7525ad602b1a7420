namespace Quenvar.Lirra.Data;

/// <summary>The player has read that these clans did not take him.</summary>
public sealed class MarkDeclinedSeenRequest(string[] clanIDs) : GameRequest<NoData>("mark_decline_seen"), IPlayerChange
{
    [Parameter("clan_ids")] public string[] ClanIDs => clanIDs;

    public void Apply(PlayerData player)
    {
        foreach (var request in player.DeclinedClanJoinRequests.Where(request => clanIDs.Contains(request.ClanID)).ToArray())
            player.ClanJoinRequests.Remove(request);
    }
}
