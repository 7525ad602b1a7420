using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Sets scenes of the first tournament and the first boss fight for a member of a clan. For use inside a transaction.</summary>
sealed class ClanEventScenes : ServerRules
{
    readonly Account player;

    public ClanEventScenes(LocalServer server, Account player) => (Server, this.player) = (server, player);

    string ClanID => player.Data.User.ClanID;
    BossFightGameData Fight => Feature<Server.BossFights>().GetCurrent();
    ClanBossFight Bosses => Feature<Server.BossFights>().GetBosses(Fight, ClanID);

    public void ScoreInTournament(int points, int wins = 0)
    {
        var tournaments = Feature<Server.Tournaments>();
        tournaments.Open(tournaments.GetCurrent()).Add(player.ID, ClanID, points).Wins += wins;
    }

    /// <summary>Counts a battle against a boss who still stands.</summary>
    public void HitBoss(int damage, int minutesAgo = 0)
    {
        var scores = Feature<Server.BossFights>().Open(Fight);
        Feature<Server.BossFights>().CountBattle(Fight, scores, ClanID, new()
        {
            PlayerID = player.ID, PlayerName = player.Data.User.Name, ClanRole = Role.CoLeader, TimeStamp = Now.AddMinutes(-minutesAgo),
            AINumber = Bosses.RemainingHP.First(boss => boss.Value > 0).Key, TotalDamage = damage,
        });
    }

    /// <summary>Fells bosses until a new set is due, and at least so many are cleared.</summary>
    public void ClearSets(int count, int minutesAgo = 0)
    {
        Feature<Server.BossFights>().Open(Fight);
        for (var goal = Math.Max(count, Bosses.ClearedSets + 1); Bosses.ClearedSets < goal;)
            HitBoss(int.MaxValue, minutesAgo);
    }

    /// <summary>Moves the player into another clan after a battle for the first one.</summary>
    public void ChangeClan()
    {
        HitBoss(2400);
        var (clans, memberships) = (Feature<ClanRegistry>(), Feature<Memberships>());
        memberships.Leave(clans.FindMembership(player)!);
        memberships.Add(player, clans.Get("C-02"), Role.Member, Now);
    }

    public void SpendAttempts(int recharges = 0) =>
        player.BossFight = new() { EventID = Fight.BossEventID, Day = Now.Date, Recharges = recharges };
}
