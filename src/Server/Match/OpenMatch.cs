namespace Quenvar.Lirra.Server;

/// <summary>A match that a player was given and has not ended yet.</summary>
/// <param name="IsStarted">The fighters have met.</param>
/// <param name="IsCustom">Fought among friends, for nothing but fun.</param>
sealed record OpenMatch(string RoomID, bool IsStarted = false, bool IsCustom = false);

sealed partial class Account
{
    /// <summary>A new match takes the place of one that was never ended.</summary>
    public OpenMatch? Match { get; set; }
}

sealed class StartAIMatchAction : GameAction<StartAIMatchRequest, StartAIMatchResponse>
{
    protected override StartAIMatchResponse Answer(StartAIMatchRequest request, Account player)
    {
        if (GameData.AIEquipments.FirstOrDefault(row => row.AINumber == request.Number) is not { Matchmaking: true } opponent)
            throw new Refused(ErrorCode.NotFound, "There is no such opponent");
        player.Match = new(Guid.NewGuid().ToString());
        var level = opponent.GetLevel(player.Data.User.Level, GameData.MaxPlayerLevel, Random.Shared);
        return new()
        {
            RoomID = player.Match.RoomID, AIID = Guid.NewGuid().ToString(),
            Equipments = opponent.CreateEquipments(GameData, level), Skins = opponent.CreateSkins(GameData),
        };
    }
}

sealed class StartRoundAction : GameAction<StartRoundRequest, NoData>
{
    protected override NoData Answer(StartRoundRequest request, Account player)
    {
        if (player.Match?.RoomID == request.RoomID)
            player.Match = player.Match with { IsStarted = true };
        return new();
    }
}

/// <summary>Ends a fight between members of one clan. Nothing is won or lost by it.</summary>
sealed class EndFriendlyMatchAction : GameAction<EndFriendlyMatchRequest, NoData>
{
    protected override NoData Answer(EndFriendlyMatchRequest request, Account player)
    {
        if (player.Match is not { IsCustom: true })
            throw new Refused(ErrorCode.NotFound, "This player has no such match");
        player.Match = null;
        return new();
    }
}
