using System.Diagnostics;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

public sealed class OnlineMatchTests
{
    [Fact]
    public async Task Two_games_find_each_other_and_one_goes_on_when_the_other_leaves()
    {
        using var server = LocalServer.Start(Directory.CreateTempSubdirectory("lirra-").FullName);
        var hashes = new Dictionary<string, Dictionary<int, ulong>> { ["stays"] = [], ["leaves"] = [] };
        using var bothAtHome = new Barrier(hashes.Count);
        await Task.WhenAll(hashes.Keys.ToArray().Select(role => Task.Factory.StartNew(() => Play(role), TaskCreationOptions.LongRunning)));

        var shared = hashes["stays"].Keys.Intersect(hashes["leaves"].Keys).ToArray();
        Assert.True(shared.Length > 200);
        Assert.All(shared, frame => Assert.Equal(hashes["leaves"][frame], hashes["stays"][frame]));

        void Play(string role)
        {
            using var game = new TestGame(server).Play();
            game.Press("agreeButton").Press("startGameButton").WaitFor("BattleButton");
            Assert.True(bothAtHome.SignalAndWait(TimeSpan.FromMinutes(2)), $"{role} is alone");
            var battle = BattleController.Instance;
            battle.StartOnlineFlow();
            Run(() => battle.CurrentStateType == StateType.BattleRound && BattleLoop.Instance.Gameplay.IsRoundActive);
            Assert.Equal(BattleType.PVP, battle.Type);
            var fight = BattleLoop.Instance.Gameplay;
            fight.Stepped += () =>
            {
                if (!fight.IsSwitchToSingleBattle)
                    hashes[role][fight.CurrentNetworkFrame] = fight.StateHash;
            };
            if (role == "leaves")
            {
                Run(() => hashes[role].Count > 400);
                return;
            }
            Run(() => fight.IsSwitchToSingleBattle);
            // The rest is like any battle; it need not last.
            Run(() => battle.CurrentStateType == StateType.BattleResult, () => fight.OnRoundEnd(fight.EnemyController));
            game.Press("resultNextButton").WaitFor("BattleButton");

            void Run(Func<bool> until, Action? meanwhile = null)
            {
                for (var watch = Stopwatch.StartNew(); !until(); Thread.Sleep(1))
                {
                    Assert.True(watch.Elapsed.TotalSeconds < 120, $"{role} waits for ever in {battle.CurrentStateType}");
                    meanwhile?.Invoke();
                    game.World.RunFrame(1 / 30f);
                }
            }
        }
    }
}
