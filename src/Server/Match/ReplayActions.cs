namespace Quenvar.Lirra.Server;

/// <summary>The last matches of one player, the newest first.</summary>
[Stored("match_history")]
sealed class MatchHistory
{
    [JsonPropertyName("matches")] public List<MatchResult> Matches { get; init; } = [];

    public MatchResult? Find(string roomID) => Matches.Find(match => match.RoomID == roomID);
}

/// <summary>Adds matches to the histories of those who fought or watched them, and the outcomes that count.</summary>
sealed class MatchHistories : ServerFeature
{
    public MatchResult? Find(string keeperID, string roomID) => Documents.Find<MatchHistory>(keeperID)?.Find(roomID);

    /// <summary>
    /// Adds an entry that describes both fighters as they are now, and removes the oldest above the limit. Watched matches have a limit of
    /// their own, so that they never take the place of one that the player fought.
    /// </summary>
    /// <param name="opponentID">Of an account, or of a computer opponent, whom the caller describes.</param>
    public MatchResult Add(string keeperID, Account player, string opponentID, string roomID, ReplayType? type)
    {
        var opponent = Documents.Find<Account>(opponentID);
        // The clans are those of the accounts, whatever ids a request names.
        var ownClan = Feature<ClanRegistry>().FindMembership(player);
        var otherClan = opponent == null ? null : Feature<ClanRegistry>().FindMembership(opponent);
        var match = new MatchResult
        {
            // Until somebody reports its end.
            Ending = MatchEnding.Voided,
            // The server only answers games of its own build.
            ClientVersion = Build.BuildInfo.GetBuildNumber(),
            ReplayType = type, ReplayOwnerID = player.ID, PlayerID = player.ID, OpponentID = opponentID, RoomID = roomID,
            PlayerName = player.Data.User.Name, OpponentName = opponent?.Data.User.Name ?? "",
            PlayerPVPRating = (int)player.Data.User.PVPRating, CardDataPlayer = [.. MatchMaker.Describe(player).Cards],
            CardDataOpponent = opponent == null ? [] : [.. MatchMaker.Describe(opponent).Cards],
            PlayerClanID = ownClan?.Clan.ID ?? "", PlayerClanName = ownClan?.Clan.Data.Name ?? "",
            PlayerClanBadgeData = ownClan?.Clan.Data.Badge, PlayerClanRole = (int?)ownClan?.Role,
            OpponentClanID = otherClan?.Clan.ID ?? "", OpponentClanName = otherClan?.Clan.Data.Name ?? "",
            OpponentClanBadgeData = otherClan?.Clan.Data.Badge, OpponentClanRole = (int?)otherClan?.Role,
        };
        var matches = Documents.FindOrAdd<MatchHistory>(keeperID).Matches;
        matches.Insert(0, match);
        var isWatched = type == ReplayType.Observer;
        foreach (var old in matches.Where(one => one.ReplayType == ReplayType.Observer == isWatched)
            .Skip(GameData.GameConfigLive.MatchesRecordedLimit).ToArray())
        {
            Documents.Remove<StoredMatch>(StoredMatch.GetID(keeperID, old.RoomID));
            matches.Remove(old);
        }
        return match;
    }

    /// <summary>Writes how a match has ended for a player, and what it brought, into every history that has it.</summary>
    public void End(Account player, OpenMatch match, BattleResult result, BattleRewards rewards)
    {
        var theirs = Find(match.OpponentID, match.RoomID);
        var ending = result.PlayerDisconnected ? MatchEnding.Left
            : result.OpponentDisconnected ? MatchEnding.OpponentLeft : MatchEnding.Fought;
        // Whoever leaves in the first round has no entry yet.
        if (ending == MatchEnding.Left && match.Kind == MatchKind.Ranked && Find(player.ID, match.RoomID) == null)
            Add(player.ID, player, match.OpponentID, match.RoomID, ReplayType.PVP);
        foreach (var entry in match.GetKeepers(player).Select(keeperID => Find(keeperID, match.RoomID)).OfType<MatchResult>())
        {
            (entry.Ending, entry.PlayerDamageDone, entry.PlayerDamageAvoided) = (ending, result.DamageDone, result.DamageAvoided);
            (entry.TrophiesWinPlayer, entry.PlayerSoftCurrencyEarned) = ((int)rewards.PVPRating, (int)rewards.SoftCurrency);
            entry.TrophiesWinOpponent = theirs?.TrophiesWinPlayer ?? 0;
        }
        theirs?.TrophiesWinOpponent = (int)rewards.PVPRating;
        // The match of a lobby room is only reported by the player who stays.
        if (ending == MatchEnding.OpponentLeft && Documents.Find<Account>(match.OpponentID) is { Match: { } left } leaver
            && left.RoomID == match.RoomID)
            foreach (var keeperID in left.GetKeepers(leaver))
                Find(keeperID, match.RoomID)?.Ending = MatchEnding.Left;
    }

    /// <summary>The match counts for neither player.</summary>
    public void Void(string roomID, params IEnumerable<string> playerIDs)
    {
        foreach (var entry in playerIDs.Select(playerID => Find(playerID, roomID)).OfType<MatchResult>())
            (entry.Ending, entry.TrophiesWinPlayer, entry.TrophiesWinOpponent, entry.PlayerSoftCurrencyEarned) =
                (MatchEnding.Voided, 0, 0, 0);
    }
}

/// <summary>The uploaded rounds of one match as one player saw it.</summary>
[Stored("stored_match")]
sealed class StoredMatch
{
    public const int MaxRounds = BattleResult.MaxRounds;

    [JsonPropertyName("rounds")] public SortedDictionary<int, Replay> Rounds { get; init; } = [];

    public static string GetID(string playerID, string roomID) => $"{playerID}/{roomID}";
}

sealed class UploadReplayAction : GameAction<UploadReplayRequest>
{
    /// <summary>In bytes, as it is stored. A round takes 103,000 if both fighters walk until the end of overtime.</summary>
    const int MaxLength = 130_000;

    /// <summary>For an entry of the history, which every end of a match reads.</summary>
    const int MaxEntryLength = 16_000;

    /// <summary>What the history shows of a record; the rest is for the one who watches it.</summary>
    sealed record Recorded([property: JsonPropertyName("replayData")] Dictionary<string, RecordedFighter> Players);
    sealed record RecordedFighter([property: JsonPropertyName("Player")] MatchmakingUserData Player);

    protected override void Execute(UploadReplayRequest request, Account player)
    {
        if (request.Round is < 0 or >= StoredMatch.MaxRounds || RawJson.From(request.Replay).Text.Length > MaxLength
            || !Enum.IsDefined((BattleWinState)request.RoundWin))
            throw new Refused(ErrorCode.BadRequest);
        if (player.Match is not { } open || open.RoomID != request.RoomID || open.OpponentID != "" && open.OpponentID != request.OpponentID
            || !open.IsStarted)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        var fighters = JsonText.Read<Recorded>(request.Replay)?.Players;
        if (fighters?.GetValueOrDefault(player.ID)?.Player is not { Cards: not null, User: not null } own
            || fighters.GetValueOrDefault(request.OpponentID)?.Player is not { Cards: not null, User: not null } opponent)
            throw new Refused(ErrorCode.BadRequest);
        // Whoever watches the record reads these names.
        if (!HasOwnName(player.ID, own) || !HasOwnName(request.OpponentID, opponent))
            throw new Refused(ErrorCode.BadRequest);

        // Spectators upload nothing: each gets a copy of the host's round.
        foreach (var keeperID in open.GetKeepers(player))
        {
            var match = Feature<MatchHistories>().Find(keeperID, request.RoomID) ?? Begin(keeperID, request, player, own, opponent);
            match.RoundResults[request.Round] = (BattleWinState)request.RoundWin;
            Documents.FindOrAdd<StoredMatch>(StoredMatch.GetID(keeperID, request.RoomID)).Rounds[request.Round] =
                new()
                {
                    PlayerId = player.ID, RoomId = request.RoomID, Round = request.Round, CreatedAt = Now, ReplayData = request.Replay,
                };
        }
    }

    /// <summary>True for a computer opponent, who has no account.</summary>
    bool HasOwnName(string playerID, MatchmakingUserData recorded) =>
        Documents.Find<Account>(playerID) is not { } player || recorded.User.Name == player.Data.User.Name;

    MatchResult Begin(string keeperID, UploadReplayRequest request, Account player, MatchmakingUserData own, MatchmakingUserData opponent)
    {
        var type = keeperID == player.ID ? request.ReplayType : ReplayType.Observer;
        var match = Feature<MatchHistories>().Add(keeperID, player, request.OpponentID, request.RoomID, type);
        if (match.OpponentName == "")
            match.OpponentName = opponent.User.Name;
        match.CardDataPlayer = [.. own.Cards];
        match.CardDataOpponent = [.. opponent.Cards];
        match.Scene = GameData.BattleScenes.FirstOrDefault(scene => scene.Scene.Key == request.Scene)?.Scene;
        return JsonText.Write(match).Length <= MaxEntryLength ? match : throw new Refused(ErrorCode.BadRequest);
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
        var type = Feature<MatchHistories>().Find(player.ID, request.RoomID)?.ReplayType;
        return new() { ReplayType = type, IsTournamentMode = type == ReplayType.Tournament, Replay = [.. match.Rounds.Values] };
    }
}
