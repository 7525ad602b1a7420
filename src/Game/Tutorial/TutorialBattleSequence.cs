using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Tutorial;

/// <summary>A step that needs a battle. It starts one if none runs, and again when an error has ended the battle.</summary>
abstract class BattleSequence(TutorialSetType set, TutorialCheckpoint checkpoint) : TutorialSequence(set, checkpoint)
{
    static BattleController Controller => BattleController.Instance;

    public sealed override IEnumerator Play()
    {
        for (var isDone = false; !isDone;)
        {
            if (!Controller.IsRunning)
            {
                // The message about the error must be closed first, and whatever greets the player on the menu.
                yield return WaitUntil(() => World.Current.ActiveScene.Name == GameScenes.MainMenu && Top is null or MainMenuDialog);
                Controller.StartMatchmakingFlow();
            }
            var lesson = Manager.StartRoutine(PlayBattle());
            yield return Wait.While(() => lesson.IsRunning && Controller.IsRunning);
            isDone = !lesson.IsRunning;
            lesson.Stop();
        }
    }

    protected abstract IEnumerator PlayBattle();
}

/// <summary>One round against the teacher. He stands still and the controls are locked until the last step is done.</summary>
/// <param name="round">From 1.</param>
/// <param name="texts">The beginning of the round's text keys.</param>
abstract class TutorialBattleSequence(TutorialCheckpoint checkpoint, int round, string texts)
    : BattleSequence(TutorialSetType.Combat, checkpoint)
{
    /// <summary>The fighters must stay in sight.</summary>
    const float PausedShade = .55f, WalkingShade = .2f;
    const float ButtonPulse = .05f;

    /// <summary>Seconds in which a walking fighter stops, so that no pause freezes him in mid-stride.</summary>
    const float StoppingSeconds = .3f;

    const float FightMessageSeconds = 1;

    string? allowedCard;
    BattleMovementType allowedMovement;

    protected MainGameplayManager Gameplay { get; private set; } = null!;
    protected BattleDialog Hud { get; private set; } = null!;
    protected PlayerController Me => Gameplay.MyController;
    protected PlayerController Teacher => Gameplay.EnemyController;

    /// <summary>Plays the steps of the round, from its start.</summary>
    protected abstract IEnumerator Teach();

    protected sealed override IEnumerator PlayBattle()
    {
        // Each round has a HUD of its own; that of the round before may still be closing.
        yield return Wait.Until(() => DialogManager.Instance.GetDialogByType<BattleDialog>() is { IsActive: true }
            && BattleLoop.Instance.Gameplay.MyController.RoundStatistic.RoundNumber == round);
        Gameplay = BattleLoop.Instance.Gameplay;
        Hud = DialogManager.Instance.GetDialogByType<BattleDialog>()!;
        allowedCard = null;
        allowedMovement = BattleMovementType.None;
        Hud.PlayerCardPanel.IsAllowed = card => card.GameDataID == allowedCard;
        Hud.MovementPanel.IsAllowed = movement =>
            movement == allowedMovement || Gameplay.IsPaused && ButtonOf(movement).Object.IsLifted;
        Teacher.AI!.PauseActions(true);
        Refill(Me);
        Refill(Teacher);
        yield return Wait.Until(() => Gameplay.IsRoundActive);
        try
        {
            yield return Teach();
            // The last step has paused the fight, so the message hides no blow.
            Hud.ShowGameMessage(GameMessageType.TutorialStart);
            yield return Wait.Seconds(FightMessageSeconds);
            Hud.HideGameMessage();
        }
        finally
        {
            Hud.PlayerCardPanel.IsAllowed = null;
            Hud.MovementPanel.IsAllowed = null;
            Teacher.AI.PauseActions(false);
            Gameplay.Resume();
        }
        yield return Wait.While(() => Gameplay.IsRoundActive);
    }

    static void Refill(PlayerController fighter) => fighter.BattleController.SetStamina(
        FPMath.Max(fighter.BattleController.CurrentStamina, Config.TutorialStartStamina));

    Guide Note(string key, params Component[] targets) => new(targets)
    {
        Note = key == "" ? ("", "") : ($"{texts}{key}-title", $"{texts}{key}-message"), Shade = PausedShade, NotePlace = NotePlace.Top,
        KeyHint = targets is [BattleCardHolder card] ? Hud.PlayerCardPanel.KeyHintOf(card) : null,
    };

    /// <summary>Pauses the fight for a note, with a frame around each target.</summary>
    protected IEnumerator Explain(string key, params Component[] targets) => Explain(Note(key, targets));

    protected IEnumerator ExplainPoise(string key, BattleDialogPlayerPanel panel) =>
        Explain(Note(key, panel.PoiseParts) with { SharesFrame = true });

    IEnumerator Explain(Guide note)
    {
        Gameplay.Pause();
        yield return Press<BattleDialog>(_ => note with { HasNext = true });
    }

    MovementButton ButtonOf(BattleMovementType movement) =>
        movement == BattleMovementType.Forward ? Hud.MovementPanel.ForwardButton : Hud.MovementPanel.BackwardButton;

    protected BattleCardHolder FindCard(string cardID) =>
        Hud.PlayerCardPanel.CardHolders.First(holder => holder.Card?.GameDataID == cardID);

    /// <summary>Pauses the fight until the player has pressed a card, and lets it run until that card has begun.</summary>
    protected IEnumerator AskForCard(string key, string cardID)
    {
        Gameplay.Pause();
        Refill(Me);
        allowedCard = cardID;
        var holder = FindCard(cardID);
        while (Me.LatestCard?.GameDataID != cardID)
        {
            Gameplay.Pause();
            yield return Lead(() => Hud.PlayerCardPanel.IsPending(holder), top => top == Hud ? Note(key, holder) : null);
            Gameplay.Resume();
            yield return Wait.While(() => Hud.PlayerCardPanel.IsPending(holder) || Me.PlayerBattleState.NextCard != null);
        }
        allowedCard = null;
    }

    /// <summary>Lets the player walk one way until he is close, or twice as far. The button pulses while he stands.</summary>
    protected IEnumerator AskForWalk(string key, BattleMovementType movement)
    {
        var isForward = movement == BattleMovementType.Forward;
        var button = ButtonOf(movement);
        allowedMovement = movement;
        Gameplay.Resume();
        yield return Lead(HasArrived, top =>
        {
            button.Rect.Scale = new(button.IsHeld ? 1 : 1 + ButtonPulse * MathF.Sin((float)Hud.Clock.UnscaledTime * 7));
            return top == Hud ? Note(key, button) with { Shade = WalkingShade } : null;
        });
        allowedMovement = BattleMovementType.None;
        button.Rect.Scale = Vector2.One;
        yield return Wait.Seconds(StoppingSeconds);
        yield return RunUntil(() => Me.PlayerBattleState.IsIdle);

        bool HasArrived()
        {
            var distance = Gameplay.BattleRange.GetPlayersDistance();
            return isForward ? distance <= BattleRange.BlockRange
                : distance >= BattleRange.BlockRange * 2 || Gameplay.BattleRange.IsBorderReached(Me);
        }
    }

    /// <summary>Lets the teacher walk into range and play a card, and pauses the fight when the card begins.</summary>
    protected IEnumerator ForceAIAttack(string cardID)
    {
        Refill(Teacher);
        Teacher.AI!.ForceAttack(cardID);
        yield return RunUntil(() => Teacher.PlayerBattleState.PrimaryCard?.GameDataID == cardID);
    }

    /// <summary>Runs the fight, and pauses it in the very step that meets a condition, whatever the frame rate.</summary>
    protected IEnumerator RunUntil(Func<bool> holds)
    {
        var fight = Gameplay;
        fight.Resume();
        PauseIfHolds();
        fight.Stepped += PauseIfHolds;
        using (new Subscription(() => fight.Stepped -= PauseIfHolds))
            yield return Wait.Until(() => fight.IsPaused);

        void PauseIfHolds()
        {
            if (holds())
                fight.Pause();
        }
    }

    protected bool AreBothIdle() => Me.PlayerBattleState.IsIdle && Teacher.PlayerBattleState.IsIdle;
}
