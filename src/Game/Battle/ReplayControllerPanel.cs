using Quenvar.Lirra.Match;
using Quenvar.Lirra.Sharing;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The controls of a replay: round, pause, speed, sharing, the watched side, and the ways out.</summary>
public sealed class ReplayControllerPanel : Component
{
    const int MaxSpeed = 3;

    [Element] Button roundButtonLeft = null!;
    [Element] Button roundButtonRight = null!;
    [Element] Button pauseButton = null!;
    [Element] Button speedLoopButton = null!;
    [Element] Button shareButton = null!;
    [Element] Button switchViewButton = null!;
    [Element] Button backButton = null!;
    [Element] Button exitButton = null!;
    [Element] Label roundText = null!;

    /// <summary>Only a match that the player has watched can be seen from both sides.</summary>
    public event Action? SwitchViewButtonClicked;

    static ReplayManager Replay => ReplayManager.Instance;

    protected override void OnWake()
    {
        roundButtonLeft.Clicked += () => Replay.BackwardToPrevRound(true);
        roundButtonRight.Clicked += () => Replay.ForwardToNextRound(true);
        pauseButton.Clicked += () =>
        {
            Replay.TogglePause();
            Refresh();
        };
        speedLoopButton.Clicked += () =>
        {
            Replay.SetSpeed(Replay.Speed % MaxSpeed + 1);
            Refresh();
        };
        shareButton.Clicked += () =>
        {
            Replay.SetPause(true);
            Refresh();
            DialogManager.Show<CameraToScreenshotDialog>();
        };
        switchViewButton.Clicked += () =>
        {
            // The camera and the hands need game time to take their new places.
            Replay.SetPause(false);
            Refresh();
            SwitchViewButtonClicked?.Invoke();
        };
        backButton.Clicked += Replay.BackToReplayDialog;
        exitButton.Clicked += Replay.ExitReplay;
        SetInteractable(false);
    }

    /// <summary>Between rounds only the buttons that leave work.</summary>
    public void SetInteractable(bool status)
    {
        foreach (var button in new[] { roundButtonLeft, roundButtonRight, pauseButton, speedLoopButton, switchViewButton, shareButton })
            button.Interactable = status;
        Refresh();
    }

    public void Refresh()
    {
        roundText.Text = $"{"replay/battle/round-message".Get()} {Replay.CurrentReplayRound + 1}";
        roundButtonLeft.Visible = Replay.CurrentReplayRound > 0;
        roundButtonRight.Visible = !Replay.IsLastRound;
        pauseButton.Symbol = Replay.IsPaused ? "play" : "pause";
        speedLoopButton.Text = $"x{Replay.Speed}";
        switchViewButton.Visible = Replay.IsPlayingObserverReplay;
    }
}
