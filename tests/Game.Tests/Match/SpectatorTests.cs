using Quenvar.GameState;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;

namespace Quenvar.Tests;

public sealed class SpectatorTests
{
    [Fact]
    public void A_spectator_follows_a_match_from_either_side()
    {
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").Until(() => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu);

        var (ada, bo) = (Describe("Ada", "Long Sword"), Describe("Bo", "Great Weapon"));
        var match = new SparringMatch(new()
        {
            Data = GameData.Current, Moves = Move.ReadAll(),
            Master = PlayerBattleData.Create(GameData.Current, ada), Slave = PlayerBattleData.Create(GameData.Current, bo),
        }, seed: 3);
        var (master, guest) = (new RelayLine(1), new RelayLine(2));
        (master.Other, guest.Other) = (guest, master);
        var broadcast = new ObserverBroadcast(master, new(match.Gameplay, ada, bo));
        var found = new MatchmakingData { PlayerId = "Ada", OpponentId = "Bo", Data = { ["Ada"] = ada, ["Bo"] = bo } };
        BattleController.Instance.StartFlow(new ObserverFlow(found, guest));
        var hashes = match.Run().Hashes;
        broadcast.SendWinnerEmote("");

        game.Hasten(() => BattleController.Instance.CurrentStateType == StateType.BattleObserverRound &&
            BattleLoop.Instance.Gameplay is { IsRoundActive: true, CurrentNetworkFrame: > 200 });
        game.Hasten(game.Clicks("switchViewButton"));
        game.Hasten(game.Clicks("hideDeckButton"));
        Assert.True(BattleLoop.Instance.IsOpponentHandHidden);
        var (seen, end) = (BattleLoop.Instance.Gameplay, 0UL);
        Assert.False(seen.MyController.IsMasterClient);
        seen.Stepped += () => end = end == 0 && !seen.IsRoundActive ? seen.StateHash : end;
        game.World.Clock.Scale = 3;
        game.Hasten(() => end != 0);
        Assert.Equal(hashes[0], end);
        game.Hasten(game.Clicks("resultNextButton"));
        game.Hasten(() => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu);

        static MatchmakingUserData Describe(string name, string weapon)
        {
            var (data, type) = (GameData.Current, WeaponType.FromString(weapon)!);
            return new()
            {
                User = new() { PlayerId = name, Name = name, Level = 1, Gender = Gender.Male },
                Cards = [.. data.Cards.Where(card => card.InitWeaponType == type.Shorten).Select(card => new PlayerCard(card.ID, 1))],
                Equipments = [new() { GameDataID = data.EquipmentWeapons.First(row => row.WeaponType == type).ID, Level = 1, Stats = 200 }],
            };
        }
    }
}
