using Quenvar.Json;

namespace Quenvar.Lirra.Server;

/// <summary>The last matches of one player, the newest first.</summary>
[Stored("match_history")]
sealed class MatchHistory
{
    [JsonPropertyName("matches")] public List<MatchResult> Matches { get; init; } = [];

    public MatchResult? Find(string roomID) => Matches.Find(match => match.RoomID == roomID);

    /// <summary>Adds a match and returns the oldest ones above the limit, which it removes.</summary>
    public MatchResult[] Add(MatchResult match, int limit)
    {
        Matches.Insert(0, match);
        MatchResult[] old = [.. Matches.Skip(limit)];
        Matches.RemoveRange(Matches.Count - old.Length, old.Length);
        return old;
    }

    public static MatchHistory Of(Account player, Documents documents) => documents.FindOrAdd<MatchHistory>(player.ID);
}

/// <summary>The uploaded rounds of one match as one player saw it.</summary>
[Stored("stored_match")]
sealed class StoredMatch
{
    public const int MaxRounds = BattleResult.MaxRounds;

    [JsonPropertyName("rounds")] public SortedDictionary<int, Replay> Rounds { get; init; } = [];

    public static string GetID(string playerID, string roomID) => $"{playerID}/{roomID}";
}

sealed class UploadReplayAction : GameAction<UploadReplayRequest, NoData>
{
    /// <summary>Twice what a long round with two full decks takes.</summary>
    const int MaxLength = 80_000;

    /// <summary>The same for an entry of the history, which every end of a match reads.</summary>
    const int MaxEntryLength = 16_000;

    /// <summary>What the history shows of a record; the rest is for the one who watches it.</summary>
    sealed record Recorded([property: JsonPropertyName("replayData")] Dictionary<string, RecordedFighter> Players);
    sealed record RecordedFighter([property: JsonPropertyName("Player")] MatchmakingUserData Player);

    protected override NoData Answer(UploadReplayRequest request, Account player)
    {
        if (request.Round is < 0 or >= StoredMatch.MaxRounds || request.Replay.Length > MaxLength
            || !Enum.IsDefined((BattleWinState)request.RoundWin))
            throw new Refused(ErrorCode.BadRequest);
        if (player.Match is not { } open || open.RoomID != request.RoomID || open.OpponentID != "" && open.OpponentID != request.OpponentID)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        var fighters = JsonText.Read<Recorded>(request.Replay)?.Players;
        if (fighters?.GetValueOrDefault(player.ID)?.Player is not { Cards: not null } own
            || fighters.GetValueOrDefault(request.OpponentID)?.Player is not { Cards: not null, User: not null } opponent)
            throw new Refused(ErrorCode.BadRequest);

        // Spectators upload nothing: each gets a copy of the host's round.
        foreach (var keeperID in player.GetReplayKeepers(request.RoomID))
        {
            var history = Documents.FindOrAdd<MatchHistory>(keeperID);
            var match = history.Find(request.RoomID) ?? Begin(keeperID, request, player, own, opponent);
            match.RoundResults[request.Round] = (BattleWinState)request.RoundWin;
            Documents.FindOrAdd<StoredMatch>(StoredMatch.GetID(keeperID, request.RoomID)).Rounds[request.Round] =
                new()
                {
                    PlayerId = player.ID, RoomId = request.RoomID, Round = request.Round, CreatedAt = Now, ReplayData = request.Replay,
                };
        }
        return new();
    }

    MatchResult Begin(string keeperID, UploadReplayRequest request, Account player, MatchmakingUserData own, MatchmakingUserData opponent)
    {
        // The clans are those of the accounts, whatever ids the request names.
        var ownClan = Feature<ClanRegistry>().FindMembership(player);
        var otherClan = Documents.Find<Account>(request.OpponentID) is { } other ? Feature<ClanRegistry>().FindMembership(other) : null;
        var match = new MatchResult
        {
            ReplayType = keeperID == player.ID ? request.ReplayType : ReplayType.Observer,
            ReplayOwnerID = player.ID, PlayerID = player.ID, OpponentID = request.OpponentID, RoomID = request.RoomID,
            PlayerName = player.Data.User.Name, OpponentName = opponent.User.Name, PlayerPVPRating = (int)player.Data.User.PVPRating,
            CardDataPlayer = [.. own.Cards], CardDataOpponent = [.. opponent.Cards],
            PlayerClanID = ownClan?.Clan.ID ?? "", PlayerClanName = ownClan?.Clan.Data.Name ?? "",
            PlayerClanBadgeData = ownClan?.Clan.Data.Badge, PlayerClanRole = (int?)ownClan?.Role,
            OpponentClanID = otherClan?.Clan.ID ?? "", OpponentClanName = otherClan?.Clan.Data.Name ?? "",
            OpponentClanBadgeData = otherClan?.Clan.Data.Badge, OpponentClanRole = (int?)otherClan?.Role,
            Scene = Enum.TryParse<PVPScene>(request.Scene, out var scene) ? scene : null, ClientVersion = request.ClientVersion ?? "",
        };
        if (JsonText.Write(match).Length > MaxEntryLength)
            throw new Refused(ErrorCode.BadRequest);
        foreach (var old in Documents.FindOrAdd<MatchHistory>(keeperID).Add(match, GameData.GameConfigLive.MatchesRecordedLimit))
            Documents.Remove<StoredMatch>(StoredMatch.GetID(keeperID, old.RoomID));
        return match;
    }
}

sealed class MatchHistoryAction : GameAction<MatchHistoryRequest, HistoryMatchDataResults>
{
    protected override HistoryMatchDataResults Answer(MatchHistoryRequest request, Account player) =>
        new() { MatchResults = [.. Documents.Find<MatchHistory>(player.ID)?.Matches ?? []] };
}

sealed class MatchReplayAction : GameAction<MatchReplayRequest, MatchReplayData>
{
    protected override MatchReplayData Answer(MatchReplayRequest request, Account player)
    {
        if (Documents.Find<StoredMatch>(StoredMatch.GetID(player.ID, request.RoomID)) is not { } match)
            throw new Refused(ErrorCode.NotFound);
        var type = MatchHistory.Of(player, Documents).Find(request.RoomID)?.ReplayType;
        return new() { ReplayType = type, IsTournamentMode = type == ReplayType.Tournament, Replay = [.. match.Rounds.Values] };
    }
}
