using System.Diagnostics;
using Quenvar.Collections;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>
/// Plays the real game with pointer and keys, preferring what it has pressed least. It stops at a fault in the log, at a screen that
/// no longer answers, and at a player whose records differ from the server's.
/// </summary>
sealed class Wanderer(World world, LocalServer server, PlayerFile player, int seed) : IDisposable
{
    const float FrameSeconds = .1f;
    const int RememberedPresses = 25;

    /// <summary>A dialog that stays on top for so many steps, back key included, is a trap.</summary>
    const int MaxStepsInDialog = 150;

    /// <summary>Game time: no round lasts so long, and nobody waits longer before a screen.</summary>
    const double MaxFightSeconds = 1200, MaxWaitSeconds = 20;

    static readonly TimeSpan timeout = TimeSpan.FromSeconds(90);
    static readonly string[] texts =
        ["Edda", "a", "", "SOUP", "12", "Stone Circle", "<b>{0}</b> '\"\\ %", "Żółć 剣 שלום", new('W', 400)];

    readonly Random random = new(seed);
    readonly Pupil pupil = new();
    readonly FaultLog faults = new();
    readonly Dictionary<string, int> uses = [];
    readonly RingBuffer<string> presses = new(RememberedPresses);
    BaseDialog? lastDialog;
    int stepsInDialog;
    double lastTimeOutsideFight;

    /// <summary>All dialogs of the game, without those of the developers' tools.</summary>
    public static IReadOnlyList<Type> Dialogs { get; } =
        [.. typeof(LirraDialog).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(BaseDialog)) && !type.IsAbstract
            && !type.IsSubclassOf(typeof(DebugUI.DebugDialog)))];

    /// <summary>
    /// The buttons that lead to a feature. While some are in reach, the wanderer presses nothing else on the main menu, and one of them
    /// half of the time on another dialog.
    /// </summary>
    public IReadOnlyList<string> Way { get; init; } = [];
    public int Steps { get; private set; }
    public HashSet<Type> Seen { get; } = [];
    public IEnumerable<string> LastPresses => presses;

    static BaseDialog? TopDialog => PlayedScreen.TopDialog;
    static bool IsFighting => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true } && TopDialog is BattleDialog;
    static bool IsAsking => BackendService.HasInstance && BackendService.Instance.IsAsking;

    /// <summary>Returns what went wrong, or null.</summary>
    public string? Wander(int steps)
    {
        using var scope = world.Enter();
        player.Write();
        GameScenes.Play(world);
        try
        {
            for (; Steps < steps; Steps++)
                Step();
            RunUntil(() => !IsAsking, "the last reply");
            return null;
        }
        catch (Broken broken)
        {
            return broken.Message;
        }
    }

    void Step()
    {
        List<Reach> reachable = [];
        RunUntil(() => IsAtRest() && (reachable = world.Input.FindReachable()).Count > 0, "something to press");
        if (PlayerFile.Read()?.PlayerID != player.PlayerID)
        {
            // Signing out would leave the rest of the run to a new player.
            Note("the player comes back");
            player.Write();
            GameRestart.RestartGame();
            return;
        }
        if (TopDialog is MainMenuDialog)
            CompareRecords();
        CheckForTrap();
        Act(reachable);
        RunFrames(random.Next(2, 8));
    }

    /// <summary>Fights run by themselves, with a press now and then that is not counted as a step.</summary>
    bool IsAtRest()
    {
        if (!IsFighting)
        {
            lastTimeOutsideFight = world.Clock.UnscaledTime;
            // An impatient player presses before the reply to a request without an overlay has come.
            return PlayedScreen.IsAtRest && (!IsAsking || random.Next(4) == 0);
        }
        if (world.Clock.UnscaledTime - lastTimeOutsideFight > MaxFightSeconds)
            throw new Broken("A round does not end.");
        // Taps alone never walk far enough for a fight lesson.
        if (Pupil.Tutorial?.IsInitialBattleTutorial() == true)
            pupil.Act();
        else if (random.Next(4) == 0 && world.Input.FindReachable() is { Count: > 0 } controls)
            world.Input.Tap(controls[random.Next(controls.Count)].Pixel);
        return false;
    }

    void Act(List<Reach> reachable)
    {
        if (random.Next(60) == 0)
        {
            var hours = random.Next(1, 40);
            Note($"{hours} hours pass");
            server.Clock.Shift += TimeSpan.FromHours(hours);
            return;
        }
        var next = reachable.FindAll(reach => Way.Contains(reach.Target.Name));
        if (next.Count > 0 && (TopDialog is MainMenuDialog || random.Next(2) == 0))
        {
            Use(next[random.Next(next.Count)]);
            return;
        }
        // A screen with hardly anything to press may lead on by itself, as the search for an opponent does.
        if (reachable.Count <= 2 && TopDialog is { } top and not LirraModalDialog && stepsInDialog == 0 && random.Next(3) > 0)
        {
            Note("wait");
            var end = world.Clock.UnscaledTime + MaxWaitSeconds;
            RunUntil(() => TopDialog != top || world.Clock.UnscaledTime > end, "time to pass");
            return;
        }
        var weights = reachable.GroupBy(NameOf).Select(group => (Group: group.ToArray(), Weight: Weigh(group.Key))).ToArray();
        // The back key is one more thing to press. It wins when the dialog has nothing new left, unless it cannot close the dialog.
        var keyWeight = TopDialog switch
        {
            MainMenuDialog => .002,
            LirraDialog dialog when !dialog.IsCloseAllowed() => .02,
            _ => .02 * (1 + stepsInDialog),
        };
        var draw = random.NextDouble() * (weights.Sum(choice => choice.Weight) + keyWeight);
        if (Array.Find(weights, choice => (draw -= choice.Weight) < 0).Group is { } alike)
        {
            Use(alike[random.Next(alike.Length)]);
            return;
        }
        var key = random.Next(8) == 0 ? Key.Enter : Key.Escape;
        Note($"key {key}");
        world.Input.Tap(key);
    }

    double Weigh(string name) => 1 / Math.Pow(1 + uses.GetValueOrDefault(name), 1.5);

    /// <summary>Rows of one list share a name, so that a long list does not crowd out the buttons beside it.</summary>
    static string NameOf(Reach reach) => string.Concat(reach.Target.Object.Path.Where(letter => !char.IsDigit(letter)));

    void Use(Reach reach)
    {
        uses[NameOf(reach)] = uses.GetValueOrDefault(NameOf(reach)) + 1;
        var (input, name) = (world.Input, $"{reach.Target.Object.Parent?.Name}/{reach.Target.Name}");
        if (reach.Target is TextField)
        {
            var text = texts[random.Next(texts.Length)];
            Note($"type \"{text[..Math.Min(20, text.Length)]}\" into {name}");
            input.Tap(reach.Pixel);
            input.Tap(Key.A, KeyModifiers.Control);
            input.Tap(Key.Backspace);
            input.Type(text);
            if (random.Next(2) == 0)
                input.Tap(Key.Enter);
        }
        else if (!reach.TakesPress || reach.Target is Slider or ScrollView)
        {
            Note($"drag {name}");
            var end = reach.Pixel + new Vector2(random.Next(-600, 600), random.Next(-600, 400));
            input.Press(reach.Pixel);
            input.Move(Vector2.Lerp(reach.Pixel, end, .5f));
            RunFrames(1);
            input.Release(end);
        }
        else
        {
            Note($"press {name}");
            input.Tap(reach.Pixel);
        }
    }

    void CheckForTrap()
    {
        stepsInDialog = TopDialog == lastDialog && TopDialog is not MainMenuDialog ? stepsInDialog + 1 : 0;
        lastDialog = TopDialog;
        if (stepsInDialog > MaxStepsInDialog)
            throw new Broken($"Nothing leads out of {lastDialog?.GetType().Name ?? "a screen without a dialog"}.");
    }

    /// <summary>A push may still be on its way, so a difference counts only when it lasts.</summary>
    void CompareRecords()
    {
        var watch = Stopwatch.StartNew();
        while (true)
        {
            RunUntil(() => !IsAsking, "a reply");
            if (TopDialog is not MainMenuDialog)
                return;
            var stored = server.Run(documents => RecordDifferences.ToJson(documents.Find<Account>(player.PlayerID)!.Data));
            string[] differences = [.. RecordDifferences.Between(RecordDifferences.ToJson(CurrentPlayer.Data), stored)];
            if (differences.Length == 0)
                return;
            if (watch.Elapsed.TotalSeconds > 3)
                throw new Broken($"The player's records differ from the server's:\n  {string.Join("\n  ", differences)}");
            RunFrames(1);
            Thread.Sleep(20);
        }
    }

    void RunUntil(Func<bool> holds, string what)
    {
        var watch = Stopwatch.StartNew();
        for (var frames = 0; !holds(); frames++)
        {
            if (IsFighting)
                watch.Restart();
            else if (watch.Elapsed > timeout)
                throw new Broken($"The screen stopped answering: waited for {what} in {TopDialog?.GetType().Name ?? world.ActiveScene.Name}"
                    + (world.Input.IsBlocked ? ", under the loading overlay." : "."));
            // Other threads need real time: the game's own timeouts must not run out a hundred times too early.
            else if (IsAsking || frames > 100)
                Thread.Sleep(IsAsking ? 2 : 10);
            RunFrames(1);
        }
    }

    void RunFrames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            world.RunFrame(FrameSeconds);
            if (TopDialog is { } top && Dialogs.Contains(top.GetType()))
                Seen.Add(top.GetType());
            if (!faults.IsEmpty)
                throw new Broken($"The log has a fault: {faults}");
        }
        // Frames run faster than real time; the server's clock keeps up with the game's.
        if (CurrentPlayer.Exists && BackendService.Instance.ServerDateTime - server.Clock.Now is { Ticks: > 0 } ahead)
            server.Clock.Shift += ahead;
    }

    void Note(string press) => presses.Add($"{Steps} {TopDialog?.GetType().Name}: {press}");

    public void Dispose() => faults.Dispose();

    sealed class Broken(string message) : Exception(message);
}
