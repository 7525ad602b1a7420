namespace Quenvar.Lirra.Dialogs;

/// <summary>Hands the back key to the top dialog, but not while anything moves or loads.</summary>
public sealed class BackKey : MonoSingleton<BackKey>
{
    /// <summary>Lets somebody who leads the player by the hand forbid all steps back.</summary>
    public Func<bool>? IsForbidden { get; set; }

    public bool IsAllowed => IsForbidden?.Invoke() != true;

    protected override void OnWake()
    {
        base.OnWake();
        WhileAlive(Press, on => World.Input.BackPressed += on, off => World.Input.BackPressed -= off);
    }

    /// <summary>Steps back as the key does.</summary>
    public void Press()
    {
        if (!DialogManager.IsTransitionRunning && !LoadingOverlay.IsShowing && DialogManager.Instance.GetTopDialog() is LirraDialog top)
            top.OnBackKey();
    }
}
