using Quenvar.Lirra.Battle;
using Quenvar.Relay;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The HUD of a battle: both fighters' bars, the timer, the hand of cards and the movement buttons.</summary>
public sealed class BattleDialog : LirraDialog
{
    const float OvertimeMessageDuration = 2;

    [Element] BattleDialogGameMessage gameMessage = null!;
    [Element] TimerPanel timerPanel = null!;
    [Element] PositionPanel positionPanel = null!;
    [Element] FighterWord playerWord = null!;
    [Element] FighterWord opponentWord = null!;
    [Element] HeavyDamage heavyDamage = null!;
    [Element] SceneObject observers = null!;
    [Element] Label observerAmountText = null!;
    [Element] SceneObject tournamentScore = null!;
    [Element] Label tournamentScoreText = null!;
    [Element] SceneObject waiting = null!;
    [Element] Label waitingText = null!;
    BattleLoop loop = null!;
    CanvasGroup visibility = null!;
    MainGameplayManager? listenedBattle;
    BattleReplayDialog? viewerHands;
    Action? leave;
    IRelayClient? observedRelay;

    /// <summary>The fighter on the left is the player's own.</summary>
    [Element] public BattleDialogPlayerPanel PlayerPanel { get; private set; } = null!;
    [Element] public BattleDialogPlayerPanel OpponentPanel { get; private set; } = null!;
    [Element] public CardPanel PlayerCardPanel { get; private set; } = null!;
    [Element] public MovementPanel MovementPanel { get; private set; } = null!;
    [Element] public AutoPlayPanel AutoPlayPanel { get; private set; } = null!;
    [Element] public StaminaBar StaminaBar { get; private set; } = null!;

    MainGameplayManager Gameplay => loop.Gameplay;

    protected override void OnWake()
    {
        base.OnWake();
        loop = BattleLoop.Instance;
        WhileAlive(OnStepped, on => loop.Stepped += on, off => loop.Stepped -= off);
        PlayerCardPanel.Refused += StaminaBar.Refuse;
        observers.SetActive(false);
        tournamentScore.SetActive(false);
        waiting.SetActive(false);
        gameMessage.Visible = false;
        visibility = Object.GetOrAdd<CanvasGroup>();
        visibility.Alpha = 0;
    }

    /// <summary>Begins a round.</summary>
    public void Init(string playerName, string opponentName, bool showTimer = true)
    {
        var (mine, enemy) = (Gameplay.MyController, Gameplay.EnemyController);
        PlayerPanel.Init(mine, playerName);
        OpponentPanel.Init(enemy, opponentName);
        ShowScore();
        if (viewerHands == null)
        {
            StaminaBar.Init(mine);
            PlayerCardPanel.InitCards(mine);
            MovementPanel.Init(mine);
        }
        else
        {
            viewerHands.Init(mine, enemy);
        }
        loop.Mine.Effects.Panels = new(PlayerPanel.StatusEffectIconPanel, playerWord, StaminaBar, heavyDamage);
        loop.Enemy.Effects.Panels = new(OpponentPanel.StatusEffectIconPanel, opponentWord);
        timerPanel.Visible = showTimer;
        // A viewer may switch sides in the middle of a round.
        var timer = Gameplay.TimerStateMachine!;
        ShowOvertime(timer.CurrentState == BattleTimerStateType.Overtime);
        timerPanel.SetText(timer.GetDisplayTime());
        if (listenedBattle != Gameplay)
            Listen(Gameplay);
        if (Gameplay.IsSwitchToSingleBattle)
            OnSwitchToSinglePlayer();
    }

    /// <summary>Listens to all rounds of a fight. A viewer who switches sides gets a new one, and the old one stands still.</summary>
    void Listen(MainGameplayManager battle)
    {
        listenedBattle = battle;
        WhileAlive(StartOvertime, on => battle.OvertimeStarted += on, off => battle.OvertimeStarted -= off);
        WhileAlive(EndOvertime, on => battle.OvertimeEnded += on, off => battle.OvertimeEnded -= off);
        WhileAlive(OnSwitchToSinglePlayer, on => battle.SwitchedToSingleBattle += on, off => battle.SwitchedToSingleBattle -= off);
        WhileAlive(OnRoundEnded, on => battle.RoundEnded += on, off => battle.RoundEnded -= off);
        var (mine, enemy) = (battle.MyController.BattleController, battle.EnemyController.BattleController);
        PlayerPanel.Listen(mine);
        OpponentPanel.Listen(enemy);
        positionPanel.Listen(mine, enemy);
    }

    /// <summary>Shows the connection quality beside the fighters' names, and who is waited for while the fight stands still.</summary>
    public void ShowConnection(ConnectionQualityManager quality, string opponentName)
    {
        Show(default);
        WhileAlive<Action<ConnectionQuality>>(Show,
            on => quality.LocalPlayerConnectionQualityChanged += on, off => quality.LocalPlayerConnectionQualityChanged -= off);
        WhileAlive<Action<ConnectionQuality>>(Show,
            on => quality.RemotePlayerConnectionQualityChanged += on, off => quality.RemotePlayerConnectionQualityChanged -= off);

        void Show(ConnectionQuality _)
        {
            var (mine, theirs) = (quality.LocalPlayerQuality, quality.RemotePlayerQuality);
            PlayerPanel.ConnectionQualityIcon.Show(mine);
            OpponentPanel.ConnectionQualityIcon.Show(theirs);
            var isCutOff = mine == ConnectionQuality.Disconnect;
            waiting.SetActive(!listenedBattle!.IsSwitchToSingleBattle && (isCutOff || theirs == ConnectionQuality.Disconnect));
            waitingText.Text = isCutOff ? "battle/connection/waiting-connection".Get() : "battle/connection/waiting".Format(opponentName);
        }
    }

    void OnRoundEnded(BattleRoundResult mine, BattleRoundResult enemy) => ShowScore();

    /// <summary>A drawn round counts for both.</summary>
    void ShowScore()
    {
        var score = Gameplay.Score;
        var isMaster = Gameplay.MyController.IsMasterClient;
        PlayerPanel.SetRoundCounter(score.GetLosses(!isMaster) + score.Draws);
        OpponentPanel.SetRoundCounter(score.GetLosses(isMaster) + score.Draws);
    }

    /// <summary>The opponent has left, and the computer plays on for him.</summary>
    void OnSwitchToSinglePlayer()
    {
        OpponentPanel.SetDisconnected();
        if (!loop.IsDisconnectShown)
        {
            Warning?.StopNotification();
            ShowWarningNotification("battle/opponent-disconnected".Get());
        }
        loop.IsDisconnectShown = true;
    }

    void OnStepped()
    {
        // The timer stands still before and after a round.
        if (Gameplay.IsRoundActive)
            timerPanel.SetText(Gameplay.TimerStateMachine!.GetDisplayTime());
    }

    protected override void OnFrame()
    {
        // The first frames are drawn before the round is set up and the bars have been updated.
        if (listenedBattle != null)
            visibility.Alpha = 1;
        if (loop.IsPlaying)
            positionPanel.Show(loop.Mine.X, loop.Enemy.X);
        if (observedRelay != null)
            observerAmountText.Text = $"{observedRelay.Actors.Count(actor => actor.IsObserver)}";
    }

    /// <summary>Replaces the player's controls by those of a viewer. Call it after <see cref="Init"/>.</summary>
    /// <param name="leave">What the back key does.</param>
    public T ShowForViewer<T>(Action leave) where T : Component
    {
        this.leave = leave;
        MovementPanel.Visible = PlayerCardPanel.Visible = StaminaBar.Visible = false;
        viewerHands = World.Layouts.Build<BattleReplayDialog>(Object);
        viewerHands.Init(Gameplay.MyController, Gameplay.EnemyController);
        return World.Layouts.Build<T>(Object);
    }

    /// <summary>Shows the player's tournament score.</summary>
    public void Show(TournamentScoringController scoring)
    {
        tournamentScore.SetActive(true);
        ShowPoints(scoring.PlayerTotalScore);
        WhileAlive<Action<int>>(ShowPoints, on => scoring.PlayerScoreChanged += on, off => scoring.PlayerScoreChanged -= off);

        void ShowPoints(int points) => tournamentScoreText.Text = points.ToText();
    }

    /// <summary>Shows the number of spectators.</summary>
    public void ShowObservers(IRelayClient relay)
    {
        observedRelay = relay;
        observers.SetActive(true);
    }

    /// <summary>Announces a round by its number, from 1.</summary>
    public void ShowGameMessageRound(int round)
    {
        InterfaceSounds.Play("RoundStart");
        ShowGameMessage(round == 1 && Gameplay.Setup.IsBossFight ? GameMessageType.BossFight : (GameMessageType)(round - 1));
    }

    public void ShowGameMessage(GameMessageType message) => gameMessage.Show(message);
    public void HideGameMessage() => gameMessage.Hide();

    void StartOvertime()
    {
        InterfaceSounds.Play("UIOvertime");
        ShowOvertime(true);
        ShowGameMessage(GameMessageType.OverTime);
        gameMessage.HideAfter(OvertimeMessageDuration);
    }

    void EndOvertime() => ShowOvertime(false);

    void ShowOvertime(bool isOvertime)
    {
        timerPanel.SetOvertime(isOvertime);
        PlayerPanel.SetOvertime(isOvertime);
        OpponentPanel.SetOvertime(isOvertime);
    }

    /// <summary>The back key does not leave a fight, unless the player only watches it.</summary>
    public override void OnBackButton()
    {
        if (leave == null)
            ShowCannotGoBack();
        else
            leave();
    }
}
