using Quenvar.Analytics;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.ErrorReports;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Analytics;

/// <summary>A card use of the player, with the enemy's use that overlapped it longest.</summary>
sealed record CardUse(CardUsageHistory Use, CardUsageHistory? EnemyUse, int RoundNumber);

/// <summary>
/// Listens to one played battle and collects what its events report. It lives as long as the battle's flow, so nothing is left for the
/// next battle; replays and watched matches have none.
/// </summary>
sealed class BattleReport : IDisposable
{
    readonly BattleKind kind;
    readonly LirraEngagement? engagement = AnalyticsManager.Instance.GetAnalytics<LirraEngagement>();
    readonly List<RoundReport> rounds = [];
    readonly List<CardUse> cardHistory = [];
    MainGameplayManager gameplay = null!;
    RoundReport round = new(1);
    double? startTime;

    public BattleReport(BattleKind kind)
    {
        this.kind = kind;
        Events.ClearMatchmakingTime();
    }

    static LirraAnalyticsBattle Events => LirraAnalyticsBattle.Instance;
    static double Now => World.Current.Clock.UnscaledTime;

    public BattleType Type => kind.Type;
    public BattleDataManager Data => kind.Data;
    public BattlePerformance Performance { get; } = BattleLoop.Instance.Performance;
    public Field RoomID => ("roomID", Data.MatchmakingData.RoomId);
    public bool IsAIBattle => Type is BattleType.Singleplayer or BattleType.Campaign;
    public long RatingBefore { get; } = CurrentPlayer.Profile.PVPRating;
    public bool WasOnBufferRating { get; } = CurrentPlayer.Profile.IsOnBufferRating;

    /// <summary>Null in a battle without the relay.</summary>
    public string? RelayRegion { get; private set; }

    /// <summary>When the computer took the place of a person who left.</summary>
    public (int Round, float Time)? ReplacedByAI { get; private set; }

    public FighterReport Mine { get; private set; } = null!;
    public FighterReport Enemy { get; private set; } = null!;
    public IReadOnlyList<RoundReport> Rounds => rounds;
    public IReadOnlyList<CardUse> CardHistory => cardHistory;

    /// <summary>Seconds since "battleStart"; 0 before it.</summary>
    public float GetCurrentBattleTime() => (float)(Now - startTime ?? 0);

    public void Follow(MainGameplayManager fight)
    {
        gameplay = fight;
        RelayRegion = (kind.Opponent as OnlineMatch)?.Region;
        Mine = new(fight.MyController, Data.MatchmakingData.PlayerData, isAI: false);
        Enemy = new(fight.EnemyController, Data.MatchmakingData.OpponentData, IsAIBattle);
        fight.MyController.Walked += (direction, distance) => round.Mine.Walk(direction, distance);
        fight.EnemyController.Walked += (direction, distance) => round.Enemy.Walk(direction, distance);
        fight.SwitchedToSingleBattle += () => ReplacedByAI = (round.Number, GetCurrentBattleTime());
        fight.MyController.RecentCards.UseForgotten += use => TryLog(use, waitsForEnemy: false);
        fight.MyController.RecentCards.UseEnded += () => LogCardUses(waitsForEnemy: true);
        fight.EnemyController.RecentCards.UseEnded += () => LogCardUses(waitsForEnemy: true);
        fight.RoundInit += OnRoundInit;
        fight.RoundEnded += (mine, enemy) =>
        {
            round.Mine.Result = mine;
            round.Enemy.Result = enemy;
            round.TimeLeft = fight.TimerStateMachine!.GetTimeLeft();
        };
    }

    /// <summary>Counts the presses of the movement buttons, which are new in each round.</summary>
    public void Follow(MovementPanel movement)
    {
        movement.ForwardButton.HoldStarted += () => round.ForwardTaps++;
        movement.BackwardButton.HoldStarted += () => round.BackwardTaps++;
    }

    public void LogBattleStart()
    {
        Events.LogBattleStart(this);
        startTime = Now;
    }

    /// <summary>Call it after the step that decided the round: that step also ends the last walks and card uses.</summary>
    public void LogRoundEnd()
    {
        var (mine, enemy) = (gameplay.MyController.RecentCards, gameplay.EnemyController.RecentCards);
        rounds.Add(round);
        Events.LogRoundEnd(this, round);
        enemy.OnRoundEnded();
        mine.OnRoundEnded();
        LogCardUses(waitsForEnemy: false);
        round.Mine.CardsUsed = mine.TotalCardsUsed;
        round.Enemy.CardsUsed = enemy.TotalCardsUsed;
        var logged = cardHistory.Count(card => card.RoundNumber == round.Number);
        LirraErrorTrackerHelper.SetKeyValue("battleCardInfo", $"logged: {logged}/{mine.TotalCardsUsed}");
        Check.That(logged == mine.TotalCardsUsed, "Number of logged card mismatch");
        Flush();
    }

    public void Dispose() => Flush();

    void Flush() => SafeInvoke.Invoke(() => engagement?.BackEnd.Flush());

    void OnRoundInit()
    {
        round = new(gameplay.MyController.RoundStatistic.RoundNumber);
        // Keeps the events in memory until the round has ended, so that no frame waits for the disk.
        engagement?.BackEnd.Hold();
    }

    void LogCardUses(bool waitsForEnemy)
    {
        foreach (var use in gameplay.MyController.RecentCards.Histories)
            if (!TryLog(use, waitsForEnemy))
                break;
    }

    /// <summary>Logs a use once. False while a card of the enemy that overlaps it may still end.</summary>
    bool TryLog(CardUsageHistory use, bool waitsForEnemy)
    {
        if (cardHistory.Exists(logged => logged.Use == use))
            return true;
        var enemy = gameplay.EnemyController.RecentCards;
        var answer = enemy.GetMostOverlappedCard(use);
        if (answer == null && waitsForEnemy && !enemy.DidUseCardAfter(use.EndTime))
            return false;
        cardHistory.Add(new(use, answer, round.Number));
        Events.LogCardUse(this, cardHistory[^1]);
        return true;
    }
}
