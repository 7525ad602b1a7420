namespace Quenvar.Lirra.Server;

/// <summary>Sends players into a match, each with a ticket for its relay room.</summary>
sealed class MatchMaker(LocalServer server)
{
    /// <param name="observers">Who is going to watch, <paramref name="observerDelay"/> seconds later.</param>
    public void Start(Account one, Account other, OpenMatch match, int observerDelay = 0, params IEnumerable<string> observers)
    {
        var fighters = new[] { one, other }.ToDictionary(fighter => fighter.ID, fighter => Describe(fighter, server.LobbyRooms.GetJoinTime(fighter.ID)));
        Announce(one, other);
        Announce(other, one);
        foreach (var observer in observers)
            Tell(observer, one, other, isObserver: true);

        void Announce(Account player, Account opponent)
        {
            player.Match = match with { OpponentRating = opponent.Data.User.PVPRating };
            var ticket = Tell(player.ID, player, opponent);
            server.FindCaller(player.ID)?.Left = () =>
            {
                if (!server.Relay.HasArrived(match.RoomID, ticket))
                    server.Push(opponent.ID, MatchmakingData.DisconnectionEvent, new { });
            };
        }

        string Tell(string receiver, Account player, Account opponent, bool isObserver = false)
        {
            var ticket = server.Relay.Invite(match.RoomID, isObserver);
            server.Push(receiver, match.Kind == MatchKind.Tournament ? MatchmakingData.TournamentActionName : MatchmakingData.ActionName, new MatchmakingData
            {
                PlayerId = player.ID, OpponentId = opponent.ID, Data = fighters, RoomId = match.RoomID, RelayTicket = ticket,
                TournamentId = match.TournamentID, Observer = isObserver, ObserverDelay = observerDelay,
            });
            return ticket;
        }
    }

    /// <summary>What a player brings into a match: his active preset, and what he wears over it.</summary>
    public static MatchmakingUserData Describe(Account player, DateTime joinTime = default)
    {
        var (data, preset) = (player.Data, player.Data.User.ActivePreset);
        var weapon = PresetRules.GetWeaponType(preset).Value;
        return new()
        {
            User = data.User.ForOthers(), JoinTime = joinTime,
            Cards = [.. data.CardPresets.GetValueOrDefault(preset, []).Select(card => data.Cards.Find(card.GameDataID)).OfType<PlayerCard>()],
            Equipments = [.. data.EquipmentPresets.GetValueOrDefault(preset, []).Select(piece => data.Equipments.Find(piece.EquipmentDbId)).OfType<PlayerEquipment>()],
            EquipmentSkins = [.. data.SkinPresets.GetValueOrDefault(weapon, []).Select(data.EquipmentSkins.Find).OfType<PlayerEquipmentSkin>()],
            FullBodySkinSetID = data.FullBodySkinPresets.GetValueOrDefault(weapon, ""),
            IntroBanner = data.IntroBanners.FirstOrDefault(banner => banner.IsActive),
        };
    }

    /// <summary>Nobody fights with half a deck.</summary>
    public static void CheckPreset(Account player)
    {
        if (player.Data.User.PresetValidationFailedDict.GetValueOrDefault(player.Data.User.ActivePreset))
            throw new Refused(ErrorCode.BadRequest, "refused/preset-incomplete");
    }
}
