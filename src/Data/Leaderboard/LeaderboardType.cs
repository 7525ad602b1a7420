namespace Quenvar.Lirra.Data;

public enum LeaderboardTabType { PVPDiff, Player, Clan, Tournament, BossFight }

public enum LeaderboardDataType
{
    Daily, Weekly, Monthly, Local, Global, CurrentRank, ClanStrength, ClanTournament, IndividualTournament,
    TournamentClan, TournamentPlayer, TournamentPlayerClan, BossFightClan, BossFightPlayer, Friends,
}

/// <summary>Names a leaderboard: its main tab, and the board within that tab.</summary>
public readonly record struct LeaderboardType(LeaderboardTabType TabType, LeaderboardDataType DataType);
