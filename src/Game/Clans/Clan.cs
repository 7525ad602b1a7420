using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Lirra.Clans;

/// <summary>A clan with its members. The player's own is a <see cref="PlayerClan"/>; any other stays as it was loaded.</summary>
public class Clan(ClanData data, IEnumerable<ClanMemberData> members)
{
    public Clan(ClanData data) : this(data, data.MembersData) { }

    public ClanData Data { get; protected set; } = data;
    public IReadOnlyList<ClanMemberData> Members => MemberList;
    protected List<ClanMemberData> MemberList { get; } = [.. members];

    /// <summary>The player's role; null in any other clan than his own.</summary>
    public virtual Role? PlayerRole => null;

    public ClanMemberData? GetMemberByID(string playerID) => MemberList.Find(member => member.PlayerID == playerID);
    public int GetOnlinePlayersCount() => MemberList.Count(member => member.Online);

    /// <summary>The clan's strength.</summary>
    public int GetClanPvpRating() => ClanRules.GetStrength(MemberList, GameData.Current);

    public bool CanReduceMemberCount() => Data.CanReduceMemberCount(MemberList.Count, GameData.Current);
    public bool IsInEvent() => Data.IsInEvent(GameData.Current, BackendService.Instance.ServerDateTime);

    /// <summary>An event runs or still pays its rewards, so that leaving the clan may cost some.</summary>
    public static bool HasRewardsOpen => TournamentManager.HasActiveTournament() || BossFightStatus.IsOpen;
}
