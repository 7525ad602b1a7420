namespace Quenvar.Lirra.Server;

/// <summary>Announces matches: to two people with a ticket each for their relay room, or to one person who fights a resident.</summary>
sealed class MatchMaker : ServerFeature
{
    /// <summary>One of the two may be a resident, whom the computer then plays on the other's machine.</summary>
    /// <param name="observers">Who is going to watch two people, <paramref name="observerDelay"/> seconds later.</param>
    public void Start(Account one, Account other, OpenMatch match, int observerDelay = 0, params IEnumerable<string> observers)
    {
        foreach (var person in new[] { one, other }.Where(fighter => !fighter.IsResident))
        {
            // Checked again, because a preset can be changed while its owner waits.
            CheckPreset(person, GameData);
            Feature<MatchOutcomes>().Settle(person);
            Feature<MatchQueue>().Remove(person.ID);
            Feature<Challenges>().Withdraw(person);
        }
        var fighters = new[] { one, other }
            .ToDictionary(fighter => fighter.ID, fighter => Describe(fighter, Feature<LobbyRooms>().GetJoinTime(fighter.ID), Chance));
        foreach (var fighter in new[] { one, other })
            fighters[fighter.ID].ClanInfo = Feature<ClanRegistry>().FindRow(fighter);
        Announce(one, other);
        Announce(other, one);
        if (observers.Any())
            one.Match = one.Match! with { Observers = [.. observers] };
        foreach (var observer in observers)
            Tell(observer, one, other, Server.Relay.Invite(match.RoomID, observer, isObserver: true), isObserver: true);

        void Announce(Account player, Account opponent)
        {
            if (player.IsResident)
                return;
            player.Match = match with { OpponentID = opponent.ID, OpponentRating = opponent.Data.User.PVPRating };
            if (opponent.IsResident)
            {
                Tell(player.ID, player, opponent, ticket: "");
                return;
            }
            Tell(player.ID, player, opponent, Server.Relay.Invite(match.RoomID, player.ID));
            Server.FindCaller(player.ID)?.Left = () =>
            {
                // The opponent may be in another match by now, which the event would end.
                if (Documents.Find<Account>(opponent.ID)?.Match?.RoomID == match.RoomID
                    && !Server.Relay.HasArrived(match.RoomID, player.ID))
                    Server.Push(opponent.ID, MatchmakingData.DisconnectionEvent, new { });
            };
        }

        void Tell(string receiver, Account player, Account opponent, string ticket, bool isObserver = false)
        {
            var action = match.Kind == MatchKind.Tournament ? MatchmakingData.TournamentActionName : MatchmakingData.ActionName;
            Server.Push(receiver, action, new MatchmakingData
            {
                PlayerId = player.ID, OpponentId = opponent.ID, Data = fighters, RoomId = match.RoomID, RelayTicket = ticket,
                TournamentId = match.TournamentID, IsFriendly = match.Kind == MatchKind.Friendly, IsResident = opponent.IsResident,
                Observer = isObserver, ObserverDelay = observerDelay,
            });
        }
    }

    /// <summary>What a player brings into a match: his active preset, and what he wears over it.</summary>
    /// <param name="chance">Draws his banner for a match; without it the description has none.</param>
    public static MatchmakingUserData Describe(Account player, DateTime joinTime = default, Random? chance = null)
    {
        var data = player.Data;
        var preset = data.User.ActivePreset;
        var weapon = PresetRules.GetWeaponType(preset).Value;
        return new()
        {
            User = data.User.ForOthers(), JoinTime = joinTime,
            Cards = [.. data.CardPresets.GetValueOrDefault(preset, [])
                .Select(card => data.Cards.Find(card.GameDataID)).OfType<PlayerCard>()],
            Equipments = [.. data.EquipmentPresets.GetValueOrDefault(preset, [])
                .Select(piece => data.Equipments.Find(piece.EquipmentDbId)).OfType<PlayerEquipment>()],
            EquipmentSkins = [.. data.SkinPresets.GetValueOrDefault(weapon, [])
                .Select(data.EquipmentSkins.Find).OfType<PlayerEquipmentSkin>()],
            FullBodySkinSetID = data.FullBodySkinPresets.GetValueOrDefault(weapon, ""),
            IntroBanner = chance == null ? null : data.DrawIntroBanner(chance),
        };
    }

    /// <summary>The power of the player's active preset.</summary>
    public static int GetPower(Account player, GameData data) =>
        EquipmentPowerCalculator.GetEquipmentsPower(data, player.Data.User.Level, [.. Describe(player).Equipments]);

    /// <summary>Refuses the action if the player's active preset is not complete.</summary>
    public static void CheckPreset(Account player, GameData data)
    {
        if (!CanFight(player, data))
            throw new Refused(ErrorCode.BadRequest, "refused/preset-incomplete");
    }

    /// <summary>The game fills a deck before a match. One of six cards or fewer runs out, which ends the fight for both.</summary>
    public static bool CanFight(Account player, GameData data) =>
        !player.Data.User.PresetValidationFailedDict.GetValueOrDefault(player.Data.User.ActivePreset)
        && Describe(player).Cards.Count == data.GameConfig.PresetCardAmount;
}
