namespace Quenvar.Lirra.Server;

/// <summary>The kinds of match: ranked, in a lobby room, between clan members, in a tournament, or in the campaign.</summary>
enum MatchKind { Ranked = 0, Custom = 1, Friendly = 2, Tournament = 3, Campaign = 4 }

/// <summary>A match that a player was given and has not ended yet.</summary>
/// <param name="TournamentID">Only set for a tournament match.</param>
sealed record OpenMatch(
    [property: JsonPropertyName("kind")] MatchKind Kind, [property: JsonPropertyName("tournament_id")] string TournamentID = "")
{
    [JsonPropertyName("room_id")] public string RoomID { get; init; } = Guid.NewGuid().ToString();

    /// <summary>Both fighters were ready for the first round.</summary>
    [JsonPropertyName("is_started")] public bool IsStarted { get; init; }
    [JsonPropertyName("start_time")] public DateTime StartTime { get; init; }

    /// <summary>The other account, a person or a resident; empty for a computer opponent of the game data.</summary>
    [JsonPropertyName("opponent_id")] public string OpponentID { get; init; } = "";

    /// <summary>Null for a computer opponent of the game data.</summary>
    [JsonPropertyName("opponent_rating")] public long? OpponentRating { get; init; }

    /// <summary>Null until a human opponent has reported the match.</summary>
    [JsonPropertyName("opponent_report")] public MatchReport? OpponentReport { get; init; }

    /// <summary>The ids of the spectators. Only the host's match names them.</summary>
    [JsonPropertyName("observers")] public string[] Observers { get; init; } = [];

    /// <summary>Whose histories get what the player reports: his own, and those of the spectators of a match that he hosts.</summary>
    public string[] GetKeepers(Account player) => [player.ID, .. Observers];
}

sealed partial class Account
{
    /// <summary>A new match takes the place of one that was never ended.</summary>
    [JsonPropertyName("match")] public OpenMatch? Match { get; set; }
}

sealed class StartAIMatchAction : GameAction<StartAIMatchRequest, StartAIMatchResponse>
{
    /// <summary>How far an opponent's rating may be from the player's.</summary>
    const int RatingMargin = 150;

    protected override StartAIMatchResponse Answer(StartAIMatchRequest request, Account player)
    {
        if (GameData.AIEquipments.FirstOrDefault(row => row.AINumber == request.Number) is not { Matchmaking: true } opponent)
            throw new Refused(ErrorCode.NotFound);
        Feature<MatchOutcomes>().Settle(player);
        player.Match = new(MatchKind.Ranked);
        var rating = (int)player.Data.User.PVPRating;
        var level = opponent.GetLevel(GetOpponentLevel(player), GameData.MaxPlayerLevel, Chance);
        return new()
        {
            RoomID = player.Match.RoomID, AIID = Guid.NewGuid().ToString(), Level = level,
            PVPRating = Math.Abs(request.PvpRating - rating) <= RatingMargin ? request.PvpRating
                : Chance.Next(Math.Max(0, rating - RatingMargin), rating + RatingMargin),
            Equipments = opponent.CreateEquipments(GameData, level, Chance), Skins = opponent.CreateSkins(GameData),
        };
    }

    /// <summary>
    /// The level of opponents without a fixed one: the player's. With a weapon that is behind his best one it is at most one above that
    /// weapon's, so that he can win whenever he takes up another.
    /// </summary>
    int GetOpponentLevel(Account player)
    {
        var level = player.Data.User.Level;
        var weapons = player.Data.Equipments.Where(piece => piece.GetWeaponType(GameData) != null);
        var held = MatchMaker.Describe(player).Equipments.FirstOrDefault(weapons.Contains);
        return held != null && weapons.Any(weapon => weapon.Level > held.Level) ? Math.Min(level, held.Level + 1) : level;
    }
}

sealed class StartRoundAction : GameAction<StartRoundRequest>
{
    protected override void Execute(StartRoundRequest request, Account player)
    {
        // Nobody can accept a challenge whose owner is fighting.
        Feature<Challenges>().Withdraw(player);
        if (player.Match is { } match && match.RoomID == request.RoomID)
            Feature<MatchOutcomes>().Begin(player, match);
    }
}

/// <summary>Ends a fight between members of one clan. Nothing is won or lost by it.</summary>
sealed class EndFriendlyMatchAction : GameAction<EndFriendlyMatchRequest>
{
    protected override void Execute(EndFriendlyMatchRequest request, Account player)
    {
        if (player.Match is not { Kind: MatchKind.Friendly } match)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        player.Match = null;
        var result = new BattleResult { PlayerDisconnected = request.PlayerDisconnected == 1 };
        if (match.IsStarted)
            Report(player, new MatchEnded(MatchKind.Friendly, (BattleWinState)request.WinState, result));
    }
}
