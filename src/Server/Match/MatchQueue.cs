namespace Quenvar.Lirra.Server;

/// <summary>Brings together players who look for a match. Only who is still there counts, so nobody has to sign off.</summary>
sealed class MatchQueue(LocalServer server)
{
    /// <summary>Whoever comes within this time may find a closer opponent, and hears first that he is in the queue.</summary>
    static readonly TimeSpan lookingAround = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, Caller> waiting = [];

    public void Enter(string playerID)
    {
        waiting[playerID] = server.FindCaller(playerID)!;
        _ = PairSoon();
    }

    public void Leave(string playerID) => waiting.Remove(playerID);

    async Task PairSoon()
    {
        await Task.Delay(lookingAround);
        try
        {
            server.Run(Pair);
        }
        catch (OperationCanceledException)
        {
            // The server has stopped, and the search with it.
        }
    }

    /// <summary>Players of like rating meet; with an odd number the one at the end goes on waiting.</summary>
    bool Pair(Documents documents)
    {
        foreach (var (id, caller) in waiting)
            if (server.FindCaller(id) != caller)
                waiting.Remove(id);
        foreach (var pair in waiting.Keys.Select(id => documents.Find<Account>(id)!).OrderBy(player => player.Data.User.PVPRating).Chunk(2))
            if (pair is [var one, var other])
                Start(one, other);
        return true;
    }

    void Start(Account one, Account other)
    {
        var roomID = Guid.NewGuid().ToString();
        var fighters = new Dictionary<string, MatchmakingUserData> { [one.ID] = Describe(one), [other.ID] = Describe(other) };
        Announce(one, other);
        Announce(other, one);

        void Announce(Account player, Account opponent)
        {
            var ticket = server.Relay.Invite(roomID);
            var caller = waiting[player.ID];
            waiting.Remove(player.ID);
            player.Match = new(roomID);
            server.Push(player.ID, MatchmakingData.ActionName, new MatchmakingData
            {
                PlayerId = player.ID, OpponentId = opponent.ID, Data = fighters, RoomId = roomID, RelayTicket = ticket,
            });
            caller.Left = () =>
            {
                if (!server.Relay.HasArrived(roomID, ticket))
                    server.Push(opponent.ID, MatchmakingData.DisconnectionEvent, new { });
            };
        }
    }

    /// <summary>What a player brings into a match: his active preset, and what he wears over it.</summary>
    static MatchmakingUserData Describe(Account player)
    {
        var (data, preset) = (player.Data, player.Data.User.ActivePreset);
        var weapon = PresetRules.GetWeaponType(preset).Value;
        return new()
        {
            User = data.User,
            Cards = [.. data.CardPresets.GetValueOrDefault(preset, []).Select(card => data.Cards.Find(card.GameDataID)).OfType<PlayerCard>()],
            Equipments = [.. data.EquipmentPresets.GetValueOrDefault(preset, []).Select(piece => data.Equipments.Find(piece.EquipmentDbId)).OfType<PlayerEquipment>()],
            EquipmentSkins = [.. data.SkinPresets.GetValueOrDefault(weapon, []).Select(data.EquipmentSkins.Find).OfType<PlayerEquipmentSkin>()],
            FullBodySkinSetID = data.FullBodySkinPresets.GetValueOrDefault(weapon, ""),
            IntroBanner = data.IntroBanners.FirstOrDefault(banner => banner.IsActive),
        };
    }
}

sealed class EnqueuePVPMatchAction : GameAction<EnqueuePVPMatch, NoData>
{
    protected override NoData Answer(EnqueuePVPMatch request, Account player)
    {
        if (player.Data.User.PresetValidationFailedDict.GetValueOrDefault(player.Data.User.ActivePreset))
            throw new Refused(ErrorCode.BadRequest, "The active preset is not complete");
        Server.MatchQueue.Enter(player.ID);
        return new();
    }
}

sealed class DequeuePVPMatchAction : GameAction<DequeuePVPMatch, NoData>
{
    protected override NoData Answer(DequeuePVPMatch request, Account player)
    {
        Server.MatchQueue.Leave(player.ID);
        return new();
    }
}
