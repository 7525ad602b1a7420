namespace Quenvar.Lirra.Dialogs;

/// <summary>A short line that explains why something does not work now.</summary>
public sealed class WarningTextNotification : Component
{
    [Element] Label notificationText = null!;
    Routine? notificationRoutine;

    /// <summary>Seconds that a line stays.</summary>
    public float ShowingTime { get; set; } = 3;

    public bool IsPlayingNotification => notificationRoutine is { IsRunning: true };

    public void ShowNotification(string notificationMessage)
    {
        StopNotification();
        Object.SetLast();
        Visible = true;
        notificationText.Text = notificationMessage;
        notificationRoutine = StartRoutine(ShowForAWhile());
    }

    public void StopNotification()
    {
        notificationRoutine?.Stop();
        Visible = false;
    }

    IEnumerator ShowForAWhile()
    {
        yield return DialogMotion.Play(this, "Notice", true);
        yield return Wait.RealSeconds(ShowingTime);
        yield return DialogMotion.Play(this, "Notice", false);
        Visible = false;
    }
}
