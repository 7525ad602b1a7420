using Quenvar.Json;
using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

public sealed class ResidentTests
{
    [Fact]
    public void Every_resident_has_a_legal_loadout_and_nobody_signs_in_as_one()
    {
        using var server = new TestServer();
        var (data, person, residents) = (server.GameData, server.Register(), server.Server.Features.Get<Residents>().All);
        Assert.NotEmpty(residents);
        Assert.All(residents, resident =>
        {
            var fighter = server.Server.Run(documents => MatchMaker.Describe(documents.Find<Account>(resident.ID)!));
            var rank = data.GetPVPRankByRatingAndLevel(resident.UsualRating, resident.Level, false)!.Rank;
            Assert.True(PresetRules.IsValid(data, fighter.User.ActivePreset, [.. fighter.Equipments], fighter.Cards));
            Assert.Equal(resident.Weapon, PresetRules.GetWeaponType(fighter.User.ActivePreset));
            Assert.Equal(data.GameConfig.PresetCardAmount, fighter.Cards.DistinctBy(card => card.GameDataID).Count());
            Assert.All(fighter.Cards, card => Assert.InRange(card.GetGameData(data)!.UnlockRank, 0, rank));
            Assert.All(fighter.Cards, card => Assert.NotNull(card.GetLevelByRarity(data)));
            Assert.All(fighter.Equipments, piece => Assert.InRange(piece.GetEquipmentLevel(data)!.PlayerLevelRequired, 1, resident.Level));
        });
        person.Refused(new GetUserRequest("") { PlayerID = residents[0].ID });
    }

    [Fact]
    public void Residents_reach_the_same_state_day_by_day_and_in_one_step()
    {
        var (now, later) = (Live(), Live(1, 2, 3, 20));
        Assert.Equal(now.Level + 1, later.Level);
        Assert.Equal(later, Live(20));

        static (int Level, string State) Live(params int[] days)
        {
            using var server = new TestServer();
            foreach (var day in days)
            {
                server.Now = TestServer.Start.AddDays(day);
                server.Register();
            }
            var beginner = server.Server.Features.Get<Residents>().All.MinBy(resident => resident.Level)!;
            var player = server.Server.Run(documents => documents.Find<Account>(beginner.ID)!.Data);
            return (player.User.Level, JsonText.Write(new
            {
                player.User.PVPRating, player.User.XP, player.User.FacePreset, player.PlayerStats, player.Cards,
                Equipment = player.Equipments.Select(piece => piece.Stats),
            }));
        }
    }

    [Fact]
    public void Residents_whom_an_earlier_version_let_rise_return_with_their_equipment()
    {
        using var server = new TestServer();
        var resident = server.Server.Features.Get<Residents>().All[0];
        var begun = Raise(0);
        Raise(10);
        server.Now += TimeSpan.FromDays(1);
        Assert.Equal(begun.Select(level => level + 1), Raise(0));

        int[] Raise(int levels) => server.Server.Run<int[]>(documents =>
        {
            var player = documents.Find<Account>(resident.ID)!.Data;
            player.User.XP = server.GameData.GetMinimumXPRequireToLevelUp(player.User.Level += levels);
            foreach (var piece in player.Equipments)
                piece.Level += levels;
            return [player.User.Level, .. player.Equipments.Select(piece => piece.Level)];
        });
    }
}
