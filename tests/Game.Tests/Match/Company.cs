using System.Diagnostics;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>
/// Several players of one server on one thread. Their games run a frame each in turn, so that nobody gets ahead of the
/// others, however busy the machine is. A player's script yields what he waits for.
/// </summary>
sealed class Company(LocalServer server) : IDisposable
{
    const float Frame = 1 / 30f;

    /// <summary>How much faster than real time fights run. Loading and matchmaking run in real time.</summary>
    const int FightSpeed = 16;

    readonly List<Player> players = [];

    /// <summary>Games that run no frames, as if they hung. Meanwhile time runs fast for the others, who only wait for them.</summary>
    public HashSet<TestGame> Frozen { get; } = [];

    /// <summary>Ends a player's rounds after some steps. All who do so in one match still fight the same.</summary>
    /// <param name="first">Earlier rounds go on by themselves.</param>
    public static void EndRoundsEarly(int step, int first = 1) => BattleLoop.Instance.Stepped += () =>
    {
        if (BattleLoop.Instance.Gameplay is { IsRoundActive: true } fight && fight.Score.RoundCount + 1 >= first &&
            fight.CurrentNetworkFrame == step)
            fight.OnRoundEnd(fight.Slave);
    };

    /// <param name="life">Null begins at the very first start; otherwise the script begins on the main menu.</param>
    public void Join(string name, Func<TestGame, IEnumerable<Func<bool>>> play, Life? life = null)
    {
        var game = new TestGame(server);
        GameAuthentication.Instance.AllDataAvailable += LengthenTimeouts;
        _ = life is { } ready ? game.Play(ready) : game.Play();
        players.Add(new(name, game, play(game).GetEnumerator()));
    }

    /// <summary>The relay answers in real time, also while the clocks of the games run faster.</summary>
    void LengthenTimeouts()
    {
        var live = server.Run(_ => server.Content.Data.GameConfigLive);
        GameData.Current.UpdateGameConfigLive(live with
        {
            HighLatencyTimeout = FightSpeed * live.HighLatencyTimeout, BattleTimeout = FightSpeed * live.BattleTimeout,
        });
    }

    /// <summary>Runs the games until every script has ended.</summary>
    public void Run(float seconds = 480)
    {
        var watch = Stopwatch.StartNew();
        var turnEnd = 0.0;
        var waiting = players.Where(player => player.Act(player.Script.MoveNext)).ToList();
        while (waiting.Count > 0)
        {
            Assert.True(watch.Elapsed.TotalSeconds < seconds,
                $"They wait for ever: {string.Join(", ", players.Select(player => $"{player.Name} in {player.State}"))}");
            foreach (var player in players)
                if (!Frozen.Contains(player.Game))
                    player.Game.World.RunFrame(Frame);
            Faults.AssertNone();
            waiting.RemoveAll(player => player.Act(() => player.Script.Current() && !player.Script.MoveNext()));
            turnEnd = Math.Max(turnEnd, watch.Elapsed.TotalSeconds - Frame) + Frame / (IsFighting || Frozen.Count > 0 ? FightSpeed : 1);
            if (turnEnd - watch.Elapsed.TotalSeconds is > 0 and var rest)
                Thread.Sleep(TimeSpan.FromSeconds(rest));
        }
    }

    /// <summary>Somebody fights, and the others fight too or are at home.</summary>
    bool IsFighting
    {
        get
        {
            var states = players.Where(player => !Frozen.Contains(player.Game)).Select(player => player.State).ToArray();
            return states.Any(state => state >= StateType.BattleRound) &&
                states.All(state => state is StateType.None or >= StateType.BattleRound);
        }
    }

    public void Dispose()
    {
        for (var i = players.Count - 1; i >= 0; i--)
            players[i].Game.Dispose();
    }

    sealed record Player(string Name, TestGame Game, IEnumerator<Func<bool>> Script)
    {
        public StateType? State => Act(() => BattleController.Instance?.CurrentStateType);

        public T Act<T>(Func<T> action)
        {
            using (Game.World.Enter())
                return action();
        }
    }
}
