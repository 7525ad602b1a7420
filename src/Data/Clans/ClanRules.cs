using Quenvar.BadWords;

namespace Quenvar.Lirra.Data;

/// <summary>The rank of a clan member. A smaller value is a higher rank.</summary>
public enum Role { Leader = 0, CoLeader = 1, Elder = 2, Member = 3 }

/// <summary>The rules of clans that the screens and the server both apply.</summary>
public static class ClanRules
{
    extension(Role role)
    {
        public bool Outranks(Role other) => role < other;

        /// <summary>Called on the role of the member who would be promoted.</summary>
        public bool CanPromoteTo(Role newRole) => newRole.Outranks(role) && (newRole != Role.Leader || role == Role.CoLeader);

        public bool CanPromote(Role newRole) =>
            (role, newRole) is (Role.Leader, Role.Leader or Role.CoLeader or Role.Elder) or (Role.CoLeader, Role.Elder);

        public bool CanDemote(Role newRole) => (role, newRole) is (Role.Leader, Role.Elder or Role.Member) or (Role.CoLeader, Role.Member);
        public bool CanKick(Role target) => role.Outranks(target);
        public bool CanChangeSettings() => role <= Role.CoLeader;
        public bool CanAcceptJoinRequest() => role <= Role.Elder;
        public bool CanInviteMember() => role <= Role.Elder;

        /// <summary>Whether this role may give a member of the target's role the new one.</summary>
        public bool CanChangeRole(Role target, Role newRole) => role.Outranks(target) && newRole != target
            && (newRole.Outranks(target) ? role.CanPromote(newRole) && target.CanPromoteTo(newRole) : role.CanDemote(newRole));
    }

    extension(ClanData clan)
    {
        /// <summary>A clan that is registered for a tournament must keep enough members.</summary>
        public bool CanReduceMemberCount(int memberCount, GameData data) =>
            clan.TournamentID == "" || memberCount > data.GameConfigLive.TournamentClanMemberRequirement;

        /// <summary>During a tournament or a boss fight, online members cannot be kicked.</summary>
        public bool IsInEvent(GameData data, DateTime now) => clan.TournamentID != ""
            || data.BossFightGameData.Any(fight =>
                fight.GetEventPhase(now, data.GameConfig.BossFightProcessingTime) == BossFightPhase.Start);
    }

    /// <summary>The sum of the members' ratings, highest first, each weighted by the row of the strength table for its place.</summary>
    public static int GetStrength(IEnumerable<ClanMemberData> members, GameData data)
    {
        var table = data.ClanStrength;
        var sum = 0f;
        var row = 0;
        var place = 0;
        foreach (var rating in members.Select(member => member.PvpRating).OrderDescending())
        {
            if (++place > table[row].MemberRank
                && Check.That(row + 1 < table.Length, "MemberRank in ClanStrengthData not match with member count of the clan"))
                row++;
            sum += table[row].Value * rating;
        }
        return (int)MathF.Ceiling(sum);
    }

    /// <summary>Who leads after a leader has left: the highest role, then the longest member. Null when nobody remains.</summary>
    public static ClanMemberData? FindHeir(IEnumerable<ClanMemberData> members, string leaverID) =>
        members.Where(member => member.PlayerID != leaverID).MinBy(member => (member.Role, member.JoinTimestamp));

    /// <summary>When a player who left a clan or was kicked may join or create the next one.</summary>
    public static DateTime GetJoinClanTime(this LirraUser user, GameData data) =>
        user.LeaveClanTimeStamp.AddHours(data.GameConfigLive.JoinClanCooldown);

    public static bool HasInvitationTo(this PlayerData player, string clanID, DateTime now) =>
        player.Inbox.Any(message => message.Tag == InboxTag.Clan && message.SenderClanId == clanID && message.IsAvailable(now));

    /// <summary>The text key, without "/title" or "/description", of what is wrong with a clan's name; null when it is valid.</summary>
    public static string? FindNameProblem(string name, GameConfig config) =>
        // Names appear inside texts with markup, such as banners and mail.
        name.AsSpan().ContainsAny('<', '>') ? "clans/creation-dialog/not-valid" : FindBasicProblem(name)
        ?? (name.Length < config.ClanNameMinLength ? "clans/creation-dialog/name-short"
            : name.Length > config.ClanNameMaxLength ? "clans/creation-dialog/name-long" : null);

    /// <summary>The same for a clan's description.</summary>
    public static string? FindDescriptionProblem(string description, GameConfig config) =>
        FindBasicProblem(description)
        ?? (description.Length < config.ClanDescriptionMinLength ? "clans/create-dialog/description-short"
            : description.Length > config.ClanDescriptionMaxLength ? "clans/creation-dialog/description-long" : null);

    static string? FindBasicProblem(string text) =>
        text == "" || text.Any(char.IsControl) ? "clans/creation-dialog/not-valid"
        : BadWordFilter.Instance.HasBadWord(text) ? "clans/creation-dialog/bad-word" : null;
}
